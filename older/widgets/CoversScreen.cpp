#include "older/widgets/CoversScreen.h"

COMPONENT(CoversScreen)

void CoversScreen::Cover() const {
    const Object& canvas = *GetObject()->GetInParents<Canvas>()->Root()->GetObject();
    const Rect canvasBounds = CanvasRect::BoundsOf(canvas);
    const Vector3 canvasScale = canvas.Scale(), parentScale = GetObject()->Parent()->Scale();
    GetObject()->Get<CanvasRect>()->SetSize(canvasBounds.Size());
    GetObject()->localScale = {canvasScale.x / parentScale.x, canvasScale.y / parentScale.y, 1};
    GetObject()->SetPosition({canvas.ToWorld()(canvasBounds.Center()), GetObject()->Position().z});
}
