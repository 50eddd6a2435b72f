#include "older/widgets/AlertModal.h"

#include "older/widgets/UIHelpers.h"

COMPONENT(AlertModal)

const Messages& AlertModal::Handlers() const {
    static const Messages all{{"ShowPrompt", &AlertModal::OpenPrompt},
                              {"OnYesClick", &AlertModal::OnYesClick},
                              {"OnNoClick", &AlertModal::OnNoClick}};
    return all;
}

void AlertModal::Fields(Archive& archive) {
    EACH_FIELD(archive, headingText, messageText, detailsText, hideOnResponse);
}

void AlertModal::SetText(const std::string& heading, const std::string& message, const std::string& details) {
    UIHelpers::ShowText(headingText, heading);
    UIHelpers::ShowText(messageText, message);
    UIHelpers::ShowText(detailsText, details);
}

Task<bool> AlertModal::ShowPrompt() {
    GetObject()->SetActive(true);
    if (answer.IsOver()) answer = {};
    co_return co_await answer.Result();
}

// Closes the modal first, since the caller may open it again on getting the answer.
void AlertModal::Answer(bool yes) {
    // Hiding the modal answers no, so the caller's promise is taken out first.
    const Promise<bool> pending = std::exchange(answer, {});
    if (hideOnResponse) Hide();
    pending.Complete(yes);
}
