#include "older/widgets/UILoadingIndicator.h"

#include "older/widgets/UIHelpers.h"

COMPONENT(UILoadingIndicator)

const Messages& UILoadingIndicator::Handlers() const {
    static const Messages all{{"OnOkButtonClicked", &UILoadingIndicator::OnOkButtonClicked}};
    return all;
}

void UILoadingIndicator::Fields(Archive& archive) {
    EACH_FIELD(archive, panelObj, characterObj, alreadyDownloadingObj, radialIndicator, pulseCurve);
}

void UILoadingIndicator::Show(Downloads ofCard) {
    GetObject()->SetActive(true);
    HideDownloadingBanner();
    panelObj->SetActive(true);
    characterObj->SetActive(true);
    UpdateIndicator(0);
    PulseIcon();
    downloads = std::move(ofCard);
}

void UILoadingIndicator::Hide() {
    HideDownloadingBanner();
    panelObj->SetActive(false);
    characterObj->SetActive(false);
    downloads.clear();
    GetObject()->SetActive(false);
}

void UILoadingIndicator::Frame() {
    if (!downloads.empty()) {
        int lowestProgress = 100;
        for (auto& download : downloads) lowestProgress = std::min(lowestProgress, download->currentProgress);
        UpdateIndicator(lowestProgress);
    }
    Pulse();
}

void UILoadingIndicator::UpdateIndicator(int percent) {
    if (radialIndicator) radialIndicator->fill = float(percent) / 100;
}

void UILoadingIndicator::PulseIcon() {
    if (scaling == Scaling::None) pulseTime = 0;
    scaling = Scaling::Up;
}

void UILoadingIndicator::Pulse() {
    if (scaling == Scaling::None) return;
    pulseTime += float(Clock::FrameLength()) * (scaling == Scaling::Up ? 1 : -1);
    pulseTime = std::clamp(pulseTime, 0.f, pulseCurve.LastTime());
    GetObject()->localScale = restScale * (1 + pulseCurve(pulseTime));
    if (pulseTime == pulseCurve.LastTime()) scaling = Scaling::Down;
    if (pulseTime == 0) scaling = Scaling::None;
}

void UILoadingIndicator::ShowDownloadingBanner() {
    HideDownloadingBanner();
    UIHelpers::Show(alreadyDownloadingObj, true);
    banner = After(BannerSeconds, [this] { HideDownloadingBanner(); });
}

void UILoadingIndicator::HideDownloadingBanner() {
    banner.Stop();
    UIHelpers::Show(alreadyDownloadingObj, false);
}
