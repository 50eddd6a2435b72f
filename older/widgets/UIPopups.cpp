#include "older/widgets/UIPopups.h"

#include "engine/base/Clock.h"

COMPONENT(UIAlertPopup)
COMPONENT(UIConfirmPopup)

const Messages& UIAlertPopup::Handlers() const {
    static const Messages all{{"OnOkButtonClicked", &UIAlertPopup::OnOkButtonClicked}};
    return all;
}

void UIAlertPopup::Fields(Archive& archive) { EACH_FIELD(archive, alertText, showClip); }

void UIAlertPopup::Show(Ref<Object> newOwner, const std::string& newText, float newTimeout) {
    owner = newOwner;
    timeout = newTimeout;
    if (!originalText) originalText = alertText->text;
    alertText->text = newText.empty() ? *originalText : newText;
    GetObject()->SetActive(true);
}

void UIAlertPopup::Show(Ref<Object> newOwner, float newTimeout) {
    Show(newOwner, {}, newTimeout);
    if (auto source = GetObject()->Get<SoundSource>(); source && showClip) source->PlayOnce(showClip);
}

void UIAlertPopup::Frame() {
    if (timeout <= 0) return;
    timeout -= float(Clock::FrameLength());
    if (timeout < 0) Hide();
}

// Both popups close before they notify their owner, who may open the same popup again.
void UIAlertPopup::Hide() {
    GetObject()->SetActive(false);
    if (owner) owner->Send("AlertPopupClosedMsg", 0);
}

const Messages& UIConfirmPopup::Handlers() const {
    static const Messages all{{"OnOkButtonClicked", &UIConfirmPopup::OnOkButtonClicked},
                              {"OnCancelButtonClicked", &UIConfirmPopup::OnCancelButtonClicked}};
    return all;
}

void UIConfirmPopup::Show(Ref<Object> newOwner, const std::string& newText) {
    owner = newOwner;
    if (!newText.empty()) questionText->text = newText;
    GetObject()->SetActive(true);
}

void UIConfirmPopup::Close(const char* message) {
    Hide();
    if (owner) owner->Send(message, 0);
}
