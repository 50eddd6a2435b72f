// The gallery: a page with every part used on pages. The `play` step 'gallery' opens it.

#include "app/base/ChildDataHelpers.h"
#include "app/curriculum/LessonDataManager.h"
#include "app/grownups/GrownupGateSpawner.h"
#include "app/qvui/ButtonExtensions.h"
#include "app/qvui/DeviceOrientationUtility.h"
#include "app/qvui/Dialog.h"
#include "app/qvui/PageView.h"
#include "app/qvui/ParticleFullscreenCameraHelper.h"
#include "app/qvui/RainbowTransitionView.h"
#include "app/qvui/SheetModalView.h"
#include "app/qvui/SlideUnlock.h"
#include "app/qvui/TappableView.h"
#include "app/qvui/TeacherPin.h"
#include "app/qvui/Toaster.h"
#include "app/qvui/UIController.h"
#include "app/qvui/events/LoginEvents.h"
#include "engine/draw/ParticleSystem.h"
#include "engine/ui/InlineStyle.h"
#include "engine/ui/Label.h"
#include "engine/ui/ListView.h"
#include "engine/ui/StyleRule.h"
#include "tests/gallery/Exhibit.h"

#include <fmt/core.h>

namespace {

struct Card : TappableView {
    using TappableView::TappableView;
    void OnTapped(const PointerUp&) override { TopElement->Q<Label>()->SetText("Thank you!"); }
};

// The text of the button that opens each dialog, and the dialog's contents.
const std::pair<const char*, DialogDataModel> dialogs[] = {
    {"Break",
     {.Title = "Is Maximilian ready to keep going?",
      .MessageText = "Next up is a book and some questions, which take focus! If Maximilian needs a break, "
                     "no problem.\n\nYou can pause now and come back another time or day. Your progress is "
                     "saved!",
      .FirstButtonText = "Keep going with lesson",
      .FirstButtonType = DialogButtonType::Outline,
      .SecondButtonText = "Take a break",
      .SecondButtonType = DialogButtonType::OutlineError,
      .ShouldCloseAfterResponse = true}},
    {"Oops",
     {.Character = DialogCharacter::None,
      .Title = "Oops!",
      .MessageText = "We're not sure what went wrong. Please try again later.",
      .TitleType = DialogTitleType::Error,
      .FirstButtonText = "Delete profile",
      .FirstButtonType = DialogButtonType::OutlineError,
      .SecondButtonText = "Go back",
      .SecondButtonType = DialogButtonType::TextLink,
      .ShouldCloseAfterResponse = true,
      .NonDismissable = true}},
    {"Early",
     {.Variant = DialogVariant::Curriculum,
      .Character = DialogCharacter::Dad,
      .Title = "Unlock Lesson 120 early?",
      .MessageText = "Research shows that it's more effective to wait at least a day before doing another "
                     "lesson.\nInstead, doing reinforcement activities between lessons helps your child "
                     "solidify their new knowledge while keeping them engaged in different ways.",
      .FirstButtonText = "Unlock now",
      .FirstButtonIconType = DialogButtonIconType::Unlock,
      .SecondButtonText = "Show activities instead",
      .SecondButtonIconType = DialogButtonIconType::SuggestedActivities,
      .ShouldCloseAfterResponse = true}},
    {"Guides",
     {.Variant = DialogVariant::Curriculum,
      .Title = "Before you begin this lesson!",
      .MessageText = "You have an unread Grownup Guide for this lesson that is designed to set you and "
                     "Maximilian up for success.",
      .FirstButtonText = "Skip preparation",
      .FirstButtonType = DialogButtonType::Outline,
      .SecondButtonText = "3 Unread Guides",
      .SecondButtonType = DialogButtonType::Detailed,
      .ShouldCloseAfterResponse = true,
      .CurriculumCtaSubtitle = "Recommended (12 mins)"}},
    {"Graduation",
     {.Variant = DialogVariant::Fullscreen,
      .Character = DialogCharacter::Zez,
      .Title = "Maximilian has graduated from co-read books!",
      .Subtitle = "You can still help",
      .MessageText = "He will now be reading all the words on his own. It's still important for you to help "
                     "your child sound out words as needed.",
      .FirstButtonText = "OK, got it!",
      .FirstButtonIconType = DialogButtonIconType::Play,
      .ShouldCloseAfterResponse = true}},
    {"Milestone",
     {.Variant = DialogVariant::Milestone,
      .Title = "Reading whole words",
      .Subtitle = "Lesson 25",
      .MessageText = "Mia can read short words on her own. She knows thirteen letters by their "
                     "sounds.",
      .ShouldCloseAfterResponse = true,
      .AvatarIndex = 7,
      .IsMilestoneCompleted = true}},
    {"News",
     {.Variant = DialogVariant::CurriculumUpdate,
      .ShouldCloseAfterResponse = true,
      .MigratedLessonNumber = 84}},
    {"Drawer",
     {.Variant = DialogVariant::Drawer,
      .Character = DialogCharacter::Mom,
      .Title = "Who is reading?",
      .FirstButtonText = "Mia reads",
      .FirstButtonSubtitle = "You help with the long words.",
      .FirstButtonType = DialogButtonType::Detailed,
      .SecondButtonText = "You read",
      .SecondButtonSubtitle = "Mia looks at the pictures.",
      .SecondButtonType = DialogButtonType::Detailed,
      .ShouldCloseAfterResponse = true}},
};

class GalleryPage : public UIController {
public:
    using UIController::UIController;

private:
    void InstantiateViews() override;
    void PaintColors();
    void GatherFamily();
    void ArrangeParts();
    void FillLists();
    void Celebrate();
    void OfferGates();
    void On(const std::string& button, std::function<void()> action) {
        RootElement->Q<Button>(button)->Clicked.Add(*this, std::move(action));
    }
    Task<> PassThroughRainbow() {
        co_await rainbow->EngageRainbowTakeover(QvColor::Blue);
        co_await Delay(1000);
        co_await rainbow->DisengageRainbowTakeover();
    }

    Held<Card> card;
    std::vector<Held<PageView>> pages;
    Held<SheetModalView> sheet;
    Held<Dialog> dialog;
    Held<Toaster> toaster;
    Held<RainbowTransitionView> rainbow;
    Held<SlideUnlock> slideUnlock;
    Held<TeacherPin> pin;
};

void GalleryPage::InstantiateViews() {
    card = Make<Card>(RootElement->Q("Card"));
    for (const std::string name :
         {"Colors", "Family", "Buttons", "Answers", "Fields", "Lists", "Unlock", "Pin"}) {
        PageView* page = pages.emplace_back(Make<PageView>(RootElement->Q(name + "Page"), true)).Get();
        On(name, [page] { page->Show(); });
        On(name + "Back", [page] { page->HideAsync().Forget(); });
    }
    slideUnlock = Make<SlideUnlock>(RootElement->Q("SlideUnlock"));
    slideUnlock->OnSlideUnlockComplete.Add(*this, [this] {
        toaster->Show({.Message = "Unlocked"});
        slideUnlock->ResetSlider();
    });
    sheet = Make<SheetModalView>(RootElement->Q("MustacheSheet"), true);
    dialog = Make<Dialog>(RootElement->Q("Dialog"));
    toaster = Make<Toaster>(RootElement->Q("Toaster"));
    rainbow = Make<RainbowTransitionView>(RootElement->Q("RainbowTakeover"), true);
    pin = Make<TeacherPin>(RootElement->Q("PinPage"));
    On("Pin", [this] { pin->ResetAndFocus(); });
    LoginEvents::TeacherPinEntered.Add(*this, [this](const std::string& digits) {
        if (digits == "123456")
            pin->SetSuccessful();
        else
            pin->SetInvalid();
    });

    for (auto& [button, model] : dialogs) On(button, [this, &model] { dialog->Open(model).Forget(); });
    On("Saved", [this] { toaster->Show({.Message = "Saved"}); });
    On("Offline", [this] {
        toaster->Show({.Message = "There is no network. What Mia has read is kept on this device.",
                       .Variant = ToasterVariant::Error,
                       .IsDismissible = true});
    });
    On("Books", [this] {
        toaster->Show({.Message = "There are new books.", .IsBanner = true, .BannerButtonText = "Look"});
    });
    OfferGates();
    On("Rainbow", [this] { PassThroughRainbow().Forget(); });
    On("Party", [this] { Celebrate(); });
    On("Sheet", [this] { sheet->Show(); });
    On("SheetClose", [this] { sheet->HideAsync().Forget(); });
    PaintColors();
    GatherFamily();
    ArrangeParts();
    FillLists();
}

// Gives each swatch the color it's named after.
void GalleryPage::PaintColors() {
    for (auto& hue : RootElement->QAll({}, "gallery__hue")) hue->Style().width = Length::Percent(19);
    for (auto& swatch : RootElement->QAll({}, "gallery__color")) {
        StyleSheet named(
            fmt::format("@import \"Palette.css\"; Label {{ background-color: var(--{}); }}", swatch->Name()),
            "Styles/Gallery.css");
        Color color = named.Match(*swatch).Style({})->backgroundColor;
        auto style = swatch->Style();
        style.backgroundColor = color;
        style.color = color.r + 2 * color.g + color.b < 2 ? Color::White() : Color{0.13f, 0.09f, 0.31f, 1};
        style.paddingLeft = 10, style.paddingRight = 0;
        style.paddingTop = 12, style.paddingBottom = 12;
        style.marginBottom = 6;
    }
}

void GalleryPage::GatherFamily() {
    auto add = [this](const char* row, const Asset<Picture>& picture, float percent, float ratio) {
        auto someone = RootElement->Q(row)->Add<Element>();
        auto style = someone->Style();
        style.backgroundImage = picture;
        style.width = Length::Percent(percent);
        style.aspectRatio = ratio;
        style.flexShrink = 0;
        style.marginBottom = 12;
    };
    for (const char* name : {"Mom", "Dad", "Min", "Duv", "Zez"})
        add("People", Resources::Load<Picture>(std::string("Characters/") + name), 18, 0.769f);
    for (int i = 0; i < 12; ++i) add("Animals", ChildDataHelpers::GetAvatar(i), 15, 1);
}

void GalleryPage::ArrangeParts() {
    for (auto& row : RootElement->QAll({}, "gallery__spread")) {
        row->Style().flexWrap = FlexWrap::Wrap;
        row->Style().justifyContent = FlexAlign::SpaceBetween;
    }
    for (auto& row : RootElement->QAll({}, "gallery__row")) {
        row->Style().flexWrap = FlexWrap::Wrap;
        row->Style().alignItems = FlexAlign::Center;
        for (auto& part : row->Children()) part->Style().marginRight = 16, part->Style().marginTop = 16;
    }
    for (auto [name, avatar] : {std::pair("Fox", 0), {"Snail", 4}, {"Lion", 11}})
        RootElement->Q(name)->Style().backgroundImage = ChildDataHelpers::GetAvatar(avatar);
    for (auto& field : RootElement->QAll({}, "gallery__field")) field->Style().width = 280;
    ButtonExtensions::EnableLoopingAnimation(RootElement->Q<Button>("Sending"));
    ButtonExtensions::EnablePulseAnimation(RootElement->Q("Start"), 2, true);
}

void GalleryPage::FillLists() {
    for (int i = 0; i < 12; ++i) {
        auto face = RootElement->Q<ScrollView>("Friends")->Content()->Add<Element>();
        face->AddClass("avatar");
        face->AddClass("shrink-0");
        face->Style().marginRight = 16;
        face->Style().backgroundImage = ChildDataHelpers::GetAvatar(i);
    }
    auto lessons = RootElement->Q<ListView>("Lessons");
    lessons->SetRows([] { return Make<Label>(); },
                     [](Element& row, size_t index) {
                         static_cast<Label&>(row).SetText(fmt::format("Lesson {}", index + 1));
                     });
    lessons->SetCount(120);
}

void GalleryPage::Celebrate() {
    auto party = Exhibit::Load<ObjectTemplate>("tests/gallery/Party.xml")->Instantiate();
    auto confetti = party->GetBelow<ParticleSystem>();
    confetti->Effect() = *Exhibit::Load<ParticleEffect>("tests/gallery/Confetti.xml");
    confetti->Play();
    auto camera = party->Get<ParticleFullscreenCameraHelper>();
    auto show = [this, camera] {
        RootElement->Q("Confetti")->Style().backgroundImage = Sprite(camera->GetRenderTexture(true));
    };
    show();
    DeviceOrientationUtility::OnOrientationChange.Add(*camera, show);
}

void GalleryPage::OfferGates() {
    auto tell = [this] { toaster->Show({.Message = "Passed"}); };
    auto& gates = GrownupGateSpawner::I();
    using Destination = GrownupGateAnalyticsDestination;
    On("Gate", [=, &gates] { gates.SpawnGrownupGate(tell, Destination::GrownupPanelOpen, false); });
    On("SimpleGate", [=, &gates] { gates.SpawnSimpleGrownupGate(tell, Destination::GrownupPanelOpen); });
    On("LessonGate", [=, &gates] {
        gates.SpawnGrownupGateWithLessonPreview(tell, Destination::LessonOpen,
                                                LessonDataManager::I()->LessonSequence()->GetLesson(20));
    });
    On("BookGate", [=, &gates] {
        auto [lesson, book] = LessonDataManager::I()->BooksCurriculum()->All<BookDataObjectSO>()[3];
        gates.SpawnGrownupGateWithBookPreview(tell, Destination::BookUnlock, lesson, book);
    });
    On("FogGate", [=, &gates] {
        gates.SpawnGrownupGateWithFogOfWarPreview(tell, Destination::FogOfWarDismiss,
                                                  Resources::Load<Picture>("UI/Textures/badge"));
    });
}

} // namespace

static std::string OpenGallery(App&, PlayWords&) {
    Exhibit::ShowPage<GalleryPage>("tests/gallery/Gallery.xml");
    return "";
}

static const PlaySteps steps{
    {"gallery", "- shows the parts that pages are made of, in place of the scene", &OpenGallery},
};
