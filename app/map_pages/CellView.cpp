#include "app/map_pages/CellView.h"

#include "app/qvui/ElementExtensions.h"
#include "engine/ui/InlineStyle.h"
#include "engine/ui/Label.h"
#include "engine/ui/LayoutTemplate.h"

using Motion = UIElementTweenExtensions;

CellView::CellView(const Ref<Element>& shelf, const std::string& layout)
    : TappableView(Resources::Load<LayoutTemplate>("Layouts/Components/MapTabs/" + layout)->AddTo(*shelf)) {}

void CellView::SetLock(const LessonLock& newLock) {
    lock = newLock;
    TopElement->SetClass("cell--locked", lock.IsLocked);
    UpdateLabel();
}

void CellView::SetDownload(std::optional<float> progress) {
    download = progress;
    TopElement->SetClass("cell--downloading", download.has_value());
    TopElement->Q("DownloadProgressBar")->Style().width = Length::Percent(download.value_or(0) * 100);
    UpdateLabel();
}

void CellView::UpdateLabel() {
    TopElement->Q<Label>("UnlocksAtLabel")->SetText(download ? "Downloading..." : lock.Line());
}

void CellView::PlayDownloadCompleteBounce() {
    bounce.Stop();
    bounce = Sequence()
                 .Then(Motion::TweenScale(AnimationTarget(), 0.92f, 0.1))
                 .Then(Motion::TweenScale(AnimationTarget(), 1, 0.35).SetEase({Ease::OutBack, 3}));
}
