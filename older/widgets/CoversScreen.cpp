#include "older/widgets/CoversScreen.h"

COMPONENT(CoversScreen)

void CoversScreen::Cover() const {
    const Object& screen = *GetObject()->GetInParents<Canvas>()->Root()->GetObject();
    const Rect room = CanvasRect::BoundsOf(screen);
    const Vector3 around = GetObject()->Parent()->Scale(), whole = screen.Scale();
    GetObject()->Get<CanvasRect>()->SetSize(room.Size());
    GetObject()->localScale = {whole.x / around.x, whole.y / around.y, 1};
    GetObject()->SetPosition({screen.ToWorld()(room.Center()), GetObject()->Position().z});
}
