#include "app/map_pages/HeaderView.h"

#include "app/base/DeeplinkParseResult.h"
#include "app/engagement/AnalyticsLocations.h"
#include "app/qvui/ElementExtensions.h"
#include "app/qvui/events/LessonMapEvents.h"
#include "engine/draw/Markup.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"

void HeaderView::RegisterButtonCallbacks() {
    TopElement->Q<Button>("TeacherAdminButton")->Clicked.Add(*this, [] {
        LessonMapEvents::OpeningTeacherAdmin();
    });
    TopElement->Q<Button>("GrownupPortalButton")->Clicked.Add(*this, [] {
        LessonMapEvents::ClickedGrownupPortalButton();
    });
    TopElement->Q<Button>("PlacementAssessmentButton")->Clicked.Add(*this, [] {
        LessonMapEvents::ClickedPlacementAssessmentButton();
    });
    TopElement->Q<Button>("PhysicalBooksButton")->Clicked.Add(*this, [] {
        LessonMapEvents::ClickedPhysicalBooksButton();
    });
    TopElement->Q<Button>("GrownupGuideButton")->Clicked.Add(*this, [] {
        LessonMapEvents::ClickedGrownupGuideButton(/*showGrownupGate*/ true,
                                                   GrownupGuideAnalyticsLocation::Map);
    });
}

void HeaderView::RenderContent(LoginAccountType accountType, const std::string& childsName,
                               bool hasUnreadGrownupGuides) {
    TopElement->Q("Teachers")->SetDisplayed(accountType == LoginAccountType::Teacher);
    TopElement->Q("GrownupPortalButton")->SetDisplayed(accountType == LoginAccountType::Parent);
    TopElement->Q<Label>("StudentName")->SetText(Literal(childsName));
    TopElement->Q("GrownupGuideNotificationIcon")->SetDisplayed(hasUnreadGrownupGuides);
}

void HeaderView::SetPlacementAssessmentButton(bool isShown) {
    TopElement->Q("PlacementAssessmentButton")->SetDisplayed(isShown);
}

void HeaderView::SetPhysicalBooksButton(bool isShown) {
    TopElement->Q("PhysicalBooksButton")->SetDisplayed(isShown);
}

void HeaderView::AnimateIn(bool shouldAnimate) {
    Show();
    SlideTo(0, shouldAnimate);
    slide.SetEase(Ease::OutCubic);
}

void HeaderView::AnimateOut(bool shouldAnimate) {
    SlideTo(SlideDistance, shouldAnimate);
    slide.SetEase(Ease::InCubic).OnComplete([this] { Hide(); });
}

void HeaderView::SlideTo(float height, bool shouldAnimate) {
    const double duration = shouldAnimate ? AnimationDuration : 0;
    slide.Stop();
    slide = UIElementTweenExtensions::TweenTranslate(Top(), {0, height}, duration);
}
