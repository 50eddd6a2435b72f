#include "app/map_pages/GameFullscreenView.h"

#include "app/qvui/ElementExtensions.h"
#include "app/qvui/events/GameLevelSelectEvents.h"
#include "app/qvui/events/LessonMapEvents.h"
#include "app/qvui/events/MapTabEvents.h"
#include "engine/ui/Button.h"
#include "engine/ui/InlineStyle.h"
#include "engine/ui/Label.h"

using Motion = UIElementTweenExtensions;

static constexpr double SlideInDuration = 0.5;
static constexpr float LockOverlayOpacity = 0.75f;

void GameFullscreenView::SetVisualElements() {
    circleWipe = Make<CircleWipeView>(TopElement->Q("GameScreenCover"), /*hideOnAwake*/ true);
    rewardContainer = Make<RewardContainerView>(TopElement->Q("RewardContainer"));
    levelSelect = Make<LevelSelectView>(TopElement->Q("PageGameLevelSelect"), /*hideOnAwake*/ true);
}

void GameFullscreenView::RegisterButtonCallbacks() {
    TopElement->Q("GameFullscreenContent")->Q<Button>("BackButton")->Clicked.Add(*this, [] {
        MapTabEvents::GameFullscreenBackPressed();
    });
    TopElement->Q<Button>("PlayButton")->Clicked.Add(*this, [this] {
        MapTabEvents::PlayButtonClicked(shownGameKey);
    });
    for (auto* back : {&MapTabEvents::GameFullscreenBackPressed, &GameLevelSelectEvents::BackButtonPressed})
        back->Add(*this, [this] {
            if (!IsTransitioning()) CloseFullscreen();
        });
}

void GameFullscreenView::ShowGameFullscreen(const GameListing& listing, const MinigameDataObjectSO& game,
                                            const GameRewardState& rewards, const LessonLock& lock,
                                            Vector2 tapPosition) {
    if (IsTransitioning()) return;
    shownGameKey = listing.viewDataKey;
    TopElement->Q<Label>("GameName")->SetText(game.title);
    TopElement->Q<Label>("GameDescription")->SetText(game.description);
    TopElement->Q("LockOverlay")->Style().backgroundColor =
        listing.backgroundColor.WithAlpha(LockOverlayOpacity);
    TopElement->Q<Label>("GameUnlocksAtLabel")->SetText(lock.Line());
    TopElement->SetClass("game-full--locked", lock.IsLocked);
    rewardContainer->SetRewardState(shownGameKey, rewards);
    card = nullptr; // takes the previous card off the page
    card = GameCardView::Instantiate(game.minigameType, TopElement->Q("AnimationTarget"));
    Open(listing, tapPosition, [this] {
        TopElement->Q("GameFullscreenContent")->SetDisplayed(true);
        card->Show();
        PlaySlideInAnimations();
    });
}

void GameFullscreenView::ShowGameLevelSelect(const GameListing& listing, const MinigameDataObjectSO& game,
                                             const std::vector<GameLevelInfo>& levels, Vector2 tapPosition) {
    if (IsTransitioning()) return;
    levelSelect->BuildCharacterAnimationView(game.minigameType);
    levelSelect->SetHeaderData(game.title);
    levelSelect->SetLevels(levels);
    Open(listing, tapPosition, [this, next = GameLevelInfo::GetLowestUncompletedIndex(levels)] {
        levelSelect->Show();
        levelSelect->CenterOnLevel(next);
    });
}

void GameFullscreenView::Open(const GameListing& listing, Vector2 tapPosition,
                              std::function<void()> showContent) {
    cover = Make<MapCover>();
    Show();
    TopElement->Q("GameFullscreenContent")->SetDisplayed(false);
    levelSelect->Hide();
    auto fillPage = [this, showContent = std::move(showContent), color = listing.backgroundColor] {
        TopElement->Style().backgroundColor = color;
        showContent();
    };
    circleWipe->PlayCircleWipe(tapPosition, listing.backgroundColor, fillPage);
}

void GameFullscreenView::PlaySlideInAnimations() {
    auto slide = [this](const char* part, Vector2 from) {
        auto element = TopElement->Q(part);
        element->Style().translate = from;
        Motion::TweenTranslate(element, {}, SlideInDuration).SetEase(Ease::OutCubic);
    };
    slide("AnimationTarget", {-100, 0});
    slide("GameInfo", {0, 80});
    slide("BackButton", {-100, 0});
    rewardContainer->PlaySlideInAnimation();
}

void GameFullscreenView::CloseFullscreen() {
    if (IsHidden()) return;
    circleWipe->Hide();
    card = nullptr;
    levelSelect->Hide();
    Hide();
    TopElement->Style().backgroundColor.Unset();
    LessonMapEvents::ClosingGamePortal();
    cover = nullptr;
}
