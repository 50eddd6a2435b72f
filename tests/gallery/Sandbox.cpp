// A carousel with the shared parts of pages, to try out by hand. The `play` step 'sandbox' opens it.

#include "app/films/VideoPlayerManager.h"
#include "app/media/VideoPlayerView.h"
#include "app/onboarding/FtueCarouselViewBase.h"
#include "app/onboarding/FtueChildModel.h"
#include "app/onboarding/FtueChrome.h"
#include "app/onboarding/FtuePageMultipleChoice.h"
#include "app/qvui/DeviceOrientationUtility.h"
#include "app/qvui/Dialog.h"
#include "app/qvui/ParticleFullscreenCameraHelper.h"
#include "app/qvui/RainbowTransitionView.h"
#include "app/qvui/Toaster.h"
#include "app/qvui/UIController.h"
#include "engine/draw/ParticleSystem.h"
#include "engine/ui/InlineStyle.h"
#include "tests/gallery/Exhibit.h"

namespace {

struct QvuiSandboxEvents {
    static inline Event<> NextButtonClicked, BackButtonClicked;
    static inline Event<const DialogDataModel&> DialogRequested;
    static inline Event<const ToasterDataModel&> ToasterRequested;
    static inline Event<QvColor> RainbowTakeoverRequested;
};

class QvuiSandboxTopBar : public UIView {
public:
    using UIView::UIView;
    void SetBackButtonVisible(bool on) { TopElement->Q("ButtonBack")->SetDisplayed(on); }
    void SetNextButtonVisible(bool on) { TopElement->Q("ButtonNext")->SetDisplayed(on); }

protected:
    void RegisterButtonCallbacks() override {
        TopElement->Q<Button>("ButtonNext")->Clicked.Add(*this, [] {
            QvuiSandboxEvents::NextButtonClicked();
        });
        TopElement->Q<Button>("ButtonBack")->Clicked.Add(*this, [] {
            QvuiSandboxEvents::BackButtonClicked();
        });
    }
};

DialogDataModel Example(DialogVariant variant, DialogCharacter character, const char* title,
                        const char* more = "") {
    return {.Variant = variant,
            .Character = character,
            .Title = title,
            .Subtitle = "Subtitle example",
            .MessageText = std::string("Here's an example message text.") + more,
            .FirstButtonText = "OK, got it!",
            .ShouldCloseAfterResponse = true};
}

constexpr FtueButton<int> Dialogs[] = {{0, "NormalDialogButton"},
                                       {1, "FullscreenDialogButton"},
                                       {2, "Fullscreen2DialogButton"},
                                       {3, "CurriculumDialogButton"},
                                       {4, "MilestoneDialogButton"}};

class QvuiSandboxPageDialog : public FtuePageMultipleChoice<Dialogs> {
    using FtuePageMultipleChoice::FtuePageMultipleChoice;
    void ProcessButtonData(int answer) override {
        using enum DialogVariant;
        DialogDataModel models[] = {
            Example(Basic, DialogCharacter::Mom, "Normal dialog example"),
            Example(Fullscreen, DialogCharacter::Dad, "Fullscreen dialog example"),
            Example(Fullscreen, DialogCharacter::Duv, "Fullscreen dialog example"),
            Example(Curriculum, DialogCharacter::Min, "Curriculum dialog example",
                    " Suggested activities icon."),
            Example(Milestone, DialogCharacter::Zez, "Milestone dialog example", " Avatar index of 0.")};
        models[3].FirstButtonIconType = DialogButtonIconType::SuggestedActivities;
        models[4].FirstButtonText.clear();
        models[4].AvatarIndex = 0;
        QvuiSandboxEvents::DialogRequested(models[answer]);
    }
};

const std::vector<FtueButton<ToasterDataModel>> Toasts = [] {
    std::vector<FtueButton<ToasterDataModel>> all;
    const char* names[] = {"ToasterButton",      "ToasterBannerButton",      "ToasterDismissibleButton",
                           "ToasterButtonError", "ToasterBannerButtonError", "ToasterDismissibleButtonError"};
    for (int i = 0; i < 6; ++i)
        all.push_back({{.Message = "Example toaster message",
                        .Variant = i < 3 ? ToasterVariant::Default : ToasterVariant::Error,
                        .IsDismissible = i % 3 == 2,
                        .IsBanner = i % 3 == 1,
                        .BannerButtonText = i % 3 == 1 ? "Button text" : ""},
                       names[i]});
    return all;
}();

class QvuiSandboxPageToaster : public FtuePageMultipleChoice<Toasts> {
    using FtuePageMultipleChoice::FtuePageMultipleChoice;
    void ProcessButtonData(ToasterDataModel toast) override { QvuiSandboxEvents::ToasterRequested(toast); }
};

constexpr FtueButton<QvColor> Colors[] = {
    {QvColor::White, "TakeoverWhite"}, {QvColor::Red, "TakeoverRed"},   {QvColor::Yellow, "TakeoverYellow"},
    {QvColor::Green, "TakeoverGreen"}, {QvColor::Blue, "TakeoverBlue"}, {QvColor::Purple, "TakeoverPurple"},
    {QvColor::Coal, "TakeoverCoal"}};

class QvuiSandboxPageRainbowTakeover : public FtuePageMultipleChoice<Colors> {
    using FtuePageMultipleChoice::FtuePageMultipleChoice;
    void ProcessButtonData(QvColor color) override { QvuiSandboxEvents::RainbowTakeoverRequested(color); }
};

class QvuiSandboxPageVideo : public CarouselItemFtue {
public:
    using CarouselItemFtue::CarouselItemFtue;
    void SetThumbnailTexture(const Asset<Picture>& picture) { playerView->SetThumbnail(picture); }

protected:
    void SetVisualElements() override {
        const auto place = TopElement->Q("VideoPlayer");
        place->Style().width = 300;
        place->Style().aspectRatio = 1.6f;
        playerView = Make<VideoPlayerView>(place);
        playerView->SetHasSkipButton(true);
    }

private:
    Held<VideoPlayerView> playerView;
};

class QvuiSandboxCarousel : public FtueCarouselViewBase {
public:
    using FtueCarouselViewBase::FtueCarouselViewBase;
    void SetThumbnailTexture(const Asset<Picture>& picture) { videoPage->SetThumbnailTexture(picture); }

protected:
    void BuildCarouselItems() override {
        for (const char* name :
             {"SlideText", "SlideButtons", "SlideAvatar", "SlideTextEntry", "SlideTestimonial"})
            AddSlide(name, name);
        AddSlide<QvuiSandboxPageDialog>("SlideDialog", "SlideDialog");
        AddSlide<QvuiSandboxPageToaster>("SlideToaster", "SlideToaster");
        AddSlide<QvuiSandboxPageRainbowTakeover>("SlideRainbowTakeover", "SlideRainbowTakeover");
        videoPage = AddSlide<QvuiSandboxPageVideo>("SlideVideo", "SlideVideo");
    }

private:
    Ref<QvuiSandboxPageVideo> videoPage;
};

class QvuiSandboxController : public UIController {
public:
    using UIController::UIController;
    void SetThumbnailTexture(const Asset<Picture>& picture) { carousel->SetThumbnailTexture(picture); }
    void SetFullscreenRenderTextures(const std::shared_ptr<RenderTexture>& texture) {
        starParticles->SetRenderTexture(texture);
    }

private:
    void InstantiateViews() override;
    void CalculateButtonVisibility() {
        topBar->SetBackButtonVisible(carousel->CurrentSlideIndex() > 0);
        topBar->SetNextButtonVisible(carousel->HasMoreSlides());
    }
    Task<> EngageRainbowTakeover(QvColor color) {
        co_await rainbowTransitionView->EngageRainbowTakeover(color);
        co_await Delay(1000);
        co_await rainbowTransitionView->DisengageRainbowTakeover();
    }

    const FtueChildModel nobody;
    Held<QvuiSandboxTopBar> topBar;
    Held<QvuiSandboxCarousel> carousel;
    Held<FtueFullscreenParticleView> starParticles;
    Held<Dialog> dialog;
    Held<Toaster> toaster;
    Held<RainbowTransitionView> rainbowTransitionView;
};

void QvuiSandboxController::InstantiateViews() {
    topBar = Make<QvuiSandboxTopBar>(RootElement->Q("TopAppBar"));
    carousel = Make<QvuiSandboxCarousel>(RootElement->Q("Carousel"), nobody);
    starParticles = Make<FtueFullscreenParticleView>(RootElement->Q("StarParticles"));
    dialog = Make<Dialog>(RootElement->Q("Dialog"));
    toaster = Make<Toaster>(RootElement->Q("Toaster"));
    rainbowTransitionView = Make<RainbowTransitionView>(RootElement->Q("RainbowTakeover"));
    CalculateButtonVisibility();

    QvuiSandboxEvents::NextButtonClicked.Add(*this, [this] {
        carousel->ShowNextSlide();
        CalculateButtonVisibility();
    });
    QvuiSandboxEvents::BackButtonClicked.Add(*this, [this] {
        carousel->ShowPreviousSlide();
        CalculateButtonVisibility();
    });
    QvuiSandboxEvents::DialogRequested.Add(
        *this, [this](const DialogDataModel& model) { dialog->Open(model).Forget(); });
    QvuiSandboxEvents::ToasterRequested.Add(*this,
                                            [this](const ToasterDataModel& model) { toaster->Show(model); });
    QvuiSandboxEvents::RainbowTakeoverRequested.Add(
        *this, [this](QvColor color) { EngageRainbowTakeover(color).Forget(); });
}

class QvuiSandboxManager : public Script {
    void Created() override {
        auto document = GetObject()->Get<Document>();
        document->SetLayout(Exhibit::Load<LayoutTemplate>("tests/gallery/Sandbox.xml"));
        ThemeManager::KeepFittedToScreen(document);
        sandboxController = Make<QvuiSandboxController>(document->Root());

        auto world = Exhibit::Load<ObjectTemplate>("tests/gallery/Party.xml")->Instantiate();
        world->Find("Star")->SetActive(false); // otherwise it would be behind the texts
        auto confetti = world->GetBelow<ParticleSystem>();
        confetti->Effect() = *Exhibit::Load<ParticleEffect>("tests/gallery/Confetti.xml");
        confetti->Play();
        stars = world->Get<ParticleFullscreenCameraHelper>();
        AdjustForOrientation();
        DeviceOrientationUtility::OnOrientationChange.Add(*this, [this] { AdjustForOrientation(); });
    }
    void Started() override {
        auto player = Resources::Load<ObjectTemplate>("Lessons/VideoPlayer")->Instantiate();
        player->Get<VideoPlayerManager>()->SetupVideo(Resources::Load<VideoClip>("Videos/AbcSong"));
        sandboxController->SetThumbnailTexture(Resources::Load<Picture>("Videos/Thumbnails/AbcSong"));
    }
    void AdjustForOrientation() {
        sandboxController->SetFullscreenRenderTextures(stars->GetRenderTexture(true));
    }

    Held<QvuiSandboxController> sandboxController;
    Ref<ParticleFullscreenCameraHelper> stars;
};

std::string OpenSandbox(App&, PlayWords&) {
    ClearScene();
    auto object = Object::New("Sandbox");
    object->Add<Document>();
    object->Add<QvuiSandboxManager>();
    RunFor(0.1);
    return "";
}

const PlaySteps steps{
    {"sandbox", "- shows a carousel to try parts of pages by hand, in place of the scene", &OpenSandbox},
};

} // namespace
