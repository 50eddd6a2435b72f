// UILoadingIndicator: covers a card while its films are downloading. A ring shows the progress of the slowest
// one.
#pragma once

#include "app/films/DownloadsManager.h"
#include "engine/canvas/CanvasImage.h"
#include "engine/motion/Curve.h"

class UILoadingIndicator : public Script {
public:
    using Downloads = std::vector<DownloadsManager::SharedDownload>;

    void Show(const DownloadsManager::SharedDownload& download) { Show(Downloads{download}); }
    void Show(Downloads ofCard);
    void Hide();
    void UpdateIndicator(int percent);
    void PulseIcon(); // grows and shrinks again, following its curve
    void NotifyDownloadInProgress() { ShowDownloadingBanner(); }
    void ShowDownloadingBanner(); // briefly
    void HideDownloadingBanner();
    void OnOkButtonClicked() { panelObj->SetActive(false); }

    const Messages& Handlers() const override;
    void Fields(Archive& archive) override;

private:
    static constexpr double BannerSeconds = 1.6;

    void Created() override { restScale = GetObject()->localScale; }
    void Frame() override;
    void Pulse();

    Ref<Object> panelObj, characterObj, alreadyDownloadingObj;
    Ref<CanvasImage> radialIndicator;
    Curve pulseCurve;
    Downloads downloads;
    TaskHandle banner;

    enum class Scaling { None, Up, Down } scaling = Scaling::None;
    float pulseTime = 0; // position on the curve
    Vector3 restScale;
};
