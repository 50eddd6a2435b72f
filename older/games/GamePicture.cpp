#include "older/games/GamePicture.h"

#include "engine/canvas/CanvasRect.h"
#include "engine/ui/Document.h"

COMPONENT(GamePicture)

void GamePicture::Show(MinigameType game) {
    const auto root = GetObject()->Get<Document>()->Root();
    card = GameCardView::Instantiate(game, root);
    card->Show();
    root->SetTakesHitsInTree(false);
}

void GamePicture::LateFrame() {
    const PanelSettings& settings = *GetObject()->Get<Document>()->Settings();
    const Vector2 parentSize = CanvasRect::BoundsOf(*GetObject()->Parent()).Size();
    const Vector2 pictureSize = settings.referenceSize / settings.pointsPerUnit;
    const float scale = std::max(parentSize.x / pictureSize.x, parentSize.y / pictureSize.y);
    GetObject()->localScale = {scale, scale, 1};
}
