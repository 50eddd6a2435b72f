#include "app/qvui/Dialog.h"
#include "app/qvui/PageView.h"
#include "app/qvui/RainbowTransitionView.h"
#include "app/qvui/SheetModalView.h"
#include "app/qvui/Toaster.h"
#include "engine/ui/LayoutTemplate.h"
#include "tests/engine/ui/PageTest.h"

#include <tuple>

// A page with a button, covered by everything that can slide or fade in, as in the app.
class TransitionsTest : public PageTest {
protected:
    TransitionsTest() {
        UseBuiltContent();
        Display::Resize({667, 375});
        panel->SetSettings(Resources::Load<PanelSettings>("UI/PhoneLandscape"));
        Build();
    }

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
        rainbow = Make<RainbowTransitionView>(AddTemplate("RainbowTakeover")->Q("RainbowTakeover"));
        isOn = {};
        // The old views are gone, so they won't notify anyone.
        for (Ending& ending : endings) ending.isDue &= ending.times > 0;
    }

    // The opener of a dialog or message is notified once when it ends, unless another message replaces it.
    struct Ending {
        int times = 0;
        bool isDue = true;
    };
    std::function<void()> ExpectEnding() {
        endings.emplace_back();
        return [this, index = endings.size() - 1] { ++endings[index].times; };
    }
    void OpenDialog() {
        auto closed = ExpectEnding();
        isOn.dialog = true;
        auto answer = [this] {
            EXPECT_TRUE(std::exchange(isOn.dialog, false)) << "answered twice";
            ++answers;
        };
        DialogDataModel model{.Variant = Random::Range(0, 2) ? DialogVariant::Basic : DialogVariant::Drawer,
                              .Title = "Shall we?",
                              .FirstButtonText = "Yes",
                              .FirstButtonPressedHandler = answer,
                              .ShouldCloseAfterResponse = true,
                              .CloseButtonPressedHandler = answer,
                              .AfterCloseCallback = [closed](DialogCloseSource) { closed(); }};
        dialog->Open(model).Forget();
    }
    void ShowMessage() {
        if (isOn.toaster) endings[lastMessage].isDue = false;
        isOn.toaster = true;
        lastMessage = endings.size();
        auto closed = ExpectEnding();
        toaster->Show({.Message = "Saved", .OnClosedCallback = [this, closed] {
                           isOn.toaster = false;
                           closed();
                       }});
    }
    void CloseAll() {
        sheet->HideAsync().Forget();
        fullPage->HideAsync().Forget();
        rainbow->DisengageRainbowTakeover().Forget();
        toaster->Hide();
        dialog->Close().Forget();
        isOn = {};
    }
    void Finger(PointerPhase phase, Vector2 position, int finger = 0) {
        Pointers::Handle(finger, phase, panel->ToScreen(position));
    }
    void Tap(Vector2 position) {
        for (auto phase : {PointerPhase::Down, PointerPhase::Up, PointerPhase::Gone}) Finger(phase, position);
    }
    Vector2 Answer() { return dialog->Top()->Q("ButtonOne")->PanelBox().Center(); }

    void ExpectAsWanted() {
        for (auto& [view, active, on] :
             {std::tuple<UIView*, const char*, bool>{sheet.Get(), "sheet--active", isOn.sheet},
              {fullPage.Get(), "qvui-page--active", isOn.fullPage},
              {dialog.Get(), "dialog--active", isOn.dialog}}) {
            EXPECT_EQ(view->IsHidden(), !on) << active;
            EXPECT_EQ(bool(page->Q({}, active)), on) << active;
        }
        EXPECT_EQ(bool(page->Q({}, "toaster--active")), isOn.toaster);
        EXPECT_EQ(bool(page->Q({}, "rainbow-takeover--active")), isOn.rainbow);
    }

    Held<SheetModalView> sheet;
    Held<PageView> fullPage;
    Held<Dialog> dialog;
    Held<Toaster> toaster;
    Held<RainbowTransitionView> rainbow;
    struct {
        bool sheet, fullPage, dialog, toaster, rainbow;
    } isOn = {}; // the latest requests
    std::vector<Ending> endings;
    size_t lastMessage = 0;
    int tapsBelow = 0, answers = 0;
};

TEST_F(TransitionsTest, TheLastRequestWinsWhateverComesBefore) {
    const std::function<void()> actions[] = {
        [&] { sheet->Show(), isOn.sheet = true; },
        [&] { sheet->HideAsync().Forget(), isOn.sheet = false; },
        [&] { sheet->Hide(), isOn.sheet = false; },
        [&] { fullPage->Show(), isOn.fullPage = true; },
        [&] { fullPage->HideAsync().Forget(), isOn.fullPage = false; },
        [&] { fullPage->Hide(), isOn.fullPage = false; },
        [&] { rainbow->EngageRainbowTakeover(QvColor::Red).Forget(), isOn.rainbow = true; },
        [&] { rainbow->DisengageRainbowTakeover().Forget(), isOn.rainbow = false; },
        [&] { OpenDialog(); },
        [&] { OpenDialog(); },
        [&] { dialog->Close().Forget(), isOn.dialog = false; },
        [&] { ShowMessage(); },
        [&] { toaster->Hide(); },
        [&] { Tap(Answer()), Tap(Answer()); },
        [&] { Tap({5, 370}); },
        [&] { Finger(PointerPhase::Down, Answer(), 1); },
        [&] { Finger(PointerPhase::Up, Answer(), 1); },
        [&] { Display::Resize({Display::Size().y, Display::Size().x}); },
        [&] { Build(); },
    };
    Frames(1);
    Tap(panel->Size() * 0.3f);
    EXPECT_EQ(tapsBelow, 1) << "something covers a new page";
    for (int round = 0; round < 800 && !HasFailure(); ++round) {
        SCOPED_TRACE(round);
        for (int i = 0; i < 12; ++i) {
            actions[Random::Range(0, int(std::size(actions)))]();
            Frames(Random::Range(0, 4) * Random::Range(0, 12));
        }
        Seconds(1.2);
        ExpectAsWanted();
        CloseAll();
        Finger(PointerPhase::Gone, {}, 1);
        Seconds(1.2);
        ExpectAsWanted();
        const int before = tapsBelow;
        Tap(panel->Size() * 0.3f);
        EXPECT_EQ(tapsBelow, before + 1) << "something covers the page";
        for (const Ending& ending : endings) EXPECT_EQ(ending.times, ending.isDue);
        endings.clear();
    }
    EXPECT_GT(answers, 0);
    EXPECT_THAT(log, testing::IsEmpty());
}

TEST_F(TransitionsTest, AFingerDoesNotAnswerAQuestionThatCameUnderIt) {
    std::string answers;
    const auto ask = [&](const char* title, const char* message) {
        dialog
            ->Open({.Title = title,
                    .MessageText = message,
                    .FirstButtonText = "Add email",
                    .FirstButtonPressedHandler = [&] { answers += "add "; },
                    .SecondButtonText = "Log out",
                    .SecondButtonPressedHandler = [&] { answers += "leave "; },
                    .ShouldCloseAfterResponse = true})
            .Forget();
    };
    ask("Log out?", "There would be no way back.\n\nA name is still being saved.");
    Seconds(1);
    const Vector2 place = Answer();
    Finger(PointerPhase::Down, place);
    ask("No network connection", ""); // replaces the message
    Frames(2);
    Finger(PointerPhase::Up, place);
    Tap(Answer());
    EXPECT_EQ(answers, "");
    Seconds(1);
    Tap(Answer());
    EXPECT_EQ(answers, "add ");
}
