#include "older/portal/OutlineControls.h"
#include "engine/ui/InlineStyle.h"
#include "tests/engine/ui/PageTest.h"

using OutlineControlsTest = PageTest;

TEST_F(OutlineControlsTest, TapsAreTheButtonsAndNotTheirPictures) {
    using namespace QVUI::Controls;
    for (const Ref<Element>& button : {Ref<Element>(page->Add<CircleOutlineButton>().Get()),
                                       Ref<Element>(page->Add<ProfileButton>().Get())}) {
        Frames(1);
        EXPECT_EQ(panel->ElementAt(button->PanelBox().Center()), button);
    }
    auto icon = page->Add<CircleOutlineIcon>();
    EXPECT_GT(Color(icon->Style().backgroundColor).a, 0) << "ringed until somebody says otherwise";
}
