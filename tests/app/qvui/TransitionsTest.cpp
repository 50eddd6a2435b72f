#include "app/qvui/Dialog.h"
#include "app/qvui/PageView.h"
#include "app/qvui/RainbowTransitionView.h"
#include "app/qvui/SheetModalView.h"
#include "app/qvui/Toaster.h"
#include "engine/ui/LayoutTemplate.h"
#include "tests/engine/ui/PageTest.h"

// A page with a button, and over it everything that comes and goes, as the app shows it.
class TransitionsTest : public PageTest {
protected:
    TransitionsTest() {
        Resources::SetFolder(std::filesystem::read_symlink("/proc/self/exe").parent_path() / "content");
        Display::Resize({667, 375});
        panel->SetSettings(Resources::Load<PanelSettings>("UI/PhoneLandscape"));
        Build();
    }
    ~TransitionsTest() override { Resources::SetFolder("content"); }
    Ref<Element> AddTemplate(const std::string& name) {
        Held<Element> element = Resources::Load<LayoutTemplate>("Layouts/Components/" + name)->Instantiate();
        element->AddClass("fullscreen");
        page->Add(element);
        return element;
    }
    void Build() {
        page->Clear();
        Add<Button>("fullscreen")->Clicked.Add([this] { ++tapsBelow; });
        sheet = Make<SheetModalView>(Add("sheet"), true);
        fullPage = Make<PageView>(Add("page qvui-page"), true);
        toaster = Make<Toaster>(AddTemplate("Toaster"));
        dialog = Make<Dialog>(AddTemplate("Dialog"));
        rainbow = Make<RainbowTransitionView>(AddTemplate("RainbowTakeover")->Q("RainbowTakeover"), true);
    }
    void Tap(Vector2 position) {
        for (auto phase : {PointerPhase::Down, PointerPhase::Up, PointerPhase::Gone})
            Panels::Pointer(0, phase, {position.x, 375 - position.y});
    }

    Held<SheetModalView> sheet;
    Held<PageView> fullPage;
    Held<Dialog> dialog;
    Held<Toaster> toaster;
    Held<RainbowTransitionView> rainbow;
    int tapsBelow = 0;
};

TEST_F(TransitionsTest, NothingStaysHalfOpenWheneverItIsInterrupted) {
    std::vector<int> answers, closings; // of each dialog and message
    auto count = [](std::vector<int>& calls) {
        calls.push_back(0);
        return [&calls, index = calls.size() - 1] { ++calls[index]; };
    };
    const std::function<void()> actions[] = {
        [&] { sheet->Show(); },
        [&] { sheet->HideAsync().Forget(); },
        [&] { fullPage->Show(); },
        [&] { fullPage->HideAsync().Forget(); },
        [&] { rainbow->EngageRainbowTakeover(QvColor::Red).Forget(); },
        [&] { rainbow->DisengageRainbowTakeover().Forget(); },
        [&] {
            DialogDataModel model{.Variant =
                                      Random::Range(0, 2) ? DialogVariant::Basic : DialogVariant::Drawer,
                                  .Title = "Shall we?",
                                  .FirstButtonText = "Yes",
                                  .FirstButtonPressedHandler = count(answers),
                                  .ShouldCloseAfterResponse = true};
            model.AfterCloseCallback = [closed = count(closings)](DialogCloseSource) { closed(); };
            dialog->Open(model).Forget();
        },
        [&] { dialog->Close().Forget(); },
        [&] { toaster->Show({.Message = "Saved", .OnClosedCallback = count(closings)}); },
        [&] { toaster->Hide(); },
        [&] { Tap(dialog->Top()->Q("ButtonOne")->PanelBox().Center()); },
        [&] {
            Tap({5, 370});
        },
        [&] { Build(); },
    };
    for (int round = 0; round < 200; ++round) {
        for (int i = 0; i < 12; ++i) {
            actions[Random::Range(0, int(std::size(actions)))]();
            Frames(Random::Range(0, 30));
        }
        sheet->HideAsync().Forget();
        fullPage->HideAsync().Forget();
        rainbow->DisengageRainbowTakeover().Forget();
        toaster->Hide();
        dialog->Close().Forget();
        Seconds(1.2);
        ASSERT_TRUE(sheet->IsHidden() && fullPage->IsHidden() && dialog->IsHidden()) << "round " << round;
        for (const char* active : {"sheet--active", "qvui-page--active", "dialog--active", "toaster--active",
                                   "rainbow-takeover--active"})
            ASSERT_FALSE(page->Q({}, active)) << active << " in round " << round;
        const int before = tapsBelow;
        Tap({333, 60});
        ASSERT_EQ(tapsBelow, before + 1) << "something covers the page in round " << round;
    }
    EXPECT_THAT(answers, testing::Each(testing::Le(1)));
    EXPECT_THAT(closings, testing::Each(testing::Le(1)));
    EXPECT_THAT(answers, testing::Contains(1));
    EXPECT_THAT(closings, testing::Contains(1));
    EXPECT_THAT(log, testing::IsEmpty());
}
