#include "older/widgets/CanvasRectExtensions.h"
#include "tests/engine/canvas/CanvasPage.h"

using Extensions = CanvasRectExtensions;
using CanvasRectExtensionsTest = CanvasPage;

// In the parent's coordinates, from its lower left corner.
static Rect Place(const Ref<CanvasRect>& rectangle) {
    const Rect own = rectangle->Bounds(), around = CanvasRect::BoundsOf(*rectangle->GetObject()->Parent());
    const Vector2 corner = rectangle->GetObject()->localPosition.Flat() + own.Position() - around.Position();
    return {corner.x, corner.y, own.width, own.height};
}

TEST_F(CanvasRectExtensionsTest, ARectangleStaysWhereItIsWhenItsAnchorsChange) {
    Open(R"(<Object><Canvas referenceSize="400 200"/>
        <Object name="Card" position="10 20"><CanvasRect size="100 50"/></Object>
        <Object name="Wide" position="150 0"><CanvasRect size="200 50"/></Object>
        <Object name="Room"><CanvasRect size="40 40"/></Object></Object>)");
    const auto card = Find("Card")->Get<CanvasRect>(), wide = Find("Wide")->Get<CanvasRect>();
    const Rect place = Place(card);

    Extensions::SetPivotKeepPosition(card, {0, 0});
    EXPECT_EQ(card->GetObject()->localPosition, Vector3(-40, -5));
    EXPECT_EQ(Place(card), place);
    Extensions::SetAnchorsKeepSize(card, {{0, 0}, {1, 1}});
    EXPECT_EQ(Place(card), place);

    Extensions::MoveAnchorsToCorners(card);
    EXPECT_EQ(Place(card), place);
    EXPECT_LT(card->SizeOffset().Length(), 0.001f) << "it is anchored at its corners";
    Extensions::MoveAnchorsToCorners(wide);
    EXPECT_EQ(wide->GetAnchors().max.x, 1) << "half of it sticks out";
    EXPECT_EQ(Place(wide), Rect(250, 75, 200, 50));

    const RectPositionData before = Extensions::GetPositionData(card);
    card->GetObject()->SetParent(Find("Room"));
    card->SetAnchors({{0, 0}, {0, 0}});
    card->SetSize({10, 10});
    Extensions::RestorePositionData(card, before);
    EXPECT_EQ(Place(card), place);
    EXPECT_EQ(card->GetObject()->SiblingIndex(), 0u);
}
