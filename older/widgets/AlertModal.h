// AlertModal: asks a yes-or-no question.
#pragma once

#include "engine/canvas/CanvasText.h"
#include "engine/scene/Script.h"

class AlertModal : public Script {
public:
    // Empty lines don't take up any space.
    void SetText(const std::string& heading, const std::string& message, const std::string& details);
    // Returns the answer, or no if the modal closes without one. Callers who ask at the same time get the
    // same answer.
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
