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
    for (auto& [line, text] :
         {std::pair(headingText, heading), {messageText, message}, {detailsText, details}}) {
        UIHelpers::Show(line, !text.empty());
        if (line) line->text = text;
    }
}

Task<bool> AlertModal::ShowPrompt() {
    GetObject()->SetActive(true);
    if (answer.IsOver()) answer = {};
    co_return co_await answer.Result();
}

// Closes first, since the caller may open it again when it gets the answer.
void AlertModal::Answer(bool yes) {
    const Promise<bool> asked = std::exchange(answer, {});
    if (hideOnResponse) Hide();
    asked.Complete(yes);
}
