#include "app/canvas_widgets/CoversScreen.h"

COMPONENT(CoversScreen)

void CoversScreen::Cover() const {
    const Object& screen = *GetObject()->GetInParents<Canvas>()->Root()->GetObject();
    const Rect room = CanvasRect::BoundsOf(screen);
    GetObject()->Get<CanvasRect>()->SetSize(room.Size());
    GetObject()->SetPosition({screen.ToWorld()(room.Center()), GetObject()->Position().z});
}
