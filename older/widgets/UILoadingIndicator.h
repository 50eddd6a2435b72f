// UILoadingIndicator: covers a card while its films are on their way. A ring shows how far the slowest one
// is.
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
    void PulseIcon(); // grows along its curve and shrinks again
    void NotifyDownloadInProgress() { ShowDownloadingBanner(); }
    void ShowDownloadingBanner(); // for a moment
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
    float pulseTime = 0; // on the curve
    Vector3 restScale;
};
