// Popups on a canvas. Each sends a message to the object that opened it, saying how it was closed.
#pragma once

#include "engine/canvas/CanvasText.h"
#include "engine/scene/Script.h"
#include "engine/sound/SoundSource.h"

// Sends "AlertPopupClosedMsg" to its owner.
class UIAlertPopup : public Script {
public:
    // Without a new text, shows the original one. If the timeout is above 0, closes after that many seconds.
    void Show(Ref<Object> newOwner, const std::string& newText, float newTimeout);
    void Show(Ref<Object> newOwner, float newTimeout); // plays a sound
    void OnOkButtonClicked() { Hide(); }
    void Hide();

    const Messages& Handlers() const override;
    void Fields(Archive& archive) override;

private:
    void Frame() override;

    Ref<CanvasText> alertText;
    Asset<SoundClip> showClip;
    Ref<Object> owner;
    float timeout = 0;
    std::optional<std::string> originalText;
};

// Sends "ConfirmPopupConfirmedMsg" or "ConfirmPopupCanceledMsg" to its owner.
class UIConfirmPopup : public Script {
public:
    void Show(Ref<Object> newOwner, const std::string& newText = {});
    void OnOkButtonClicked() { Close("ConfirmPopupConfirmedMsg"); }
    void OnCancelButtonClicked() { Close("ConfirmPopupCanceledMsg"); }
    void Hide() { GetObject()->SetActive(false); }

    const Messages& Handlers() const override;
    void Fields(Archive& archive) override { EACH_FIELD(archive, questionText); }

private:
    void Close(const char* message);

    Ref<CanvasText> questionText;
    Ref<Object> owner;
};
