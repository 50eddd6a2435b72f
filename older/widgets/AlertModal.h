// AlertModal: asks a question that is answered with yes or no.
#pragma once

#include "engine/canvas/CanvasText.h"
#include "engine/scene/Script.h"

class AlertModal : public Script {
public:
    // A line without a text takes no room.
    void SetText(const std::string& heading, const std::string& message, const std::string& details);
    // The answer, or no if the modal goes away without one. Two who ask at a time get the same answer.
    Task<bool> ShowPrompt();

    void OnYesClick() { Answer(true); }
    void OnNoClick() { Answer(false); }
    void Hide() { GetObject()->SetActive(false); }

    const Messages& Handlers() const override;
    void Fields(Archive& archive) override;

private:
    void Disabled() override { answer.Complete(false); }
    void Answer(bool yes);
    void OpenPrompt() { ShowPrompt().Forget(); }

    Ref<CanvasText> headingText, messageText, detailsText;
    bool hideOnResponse = true;
    Promise<bool> answer;
};
