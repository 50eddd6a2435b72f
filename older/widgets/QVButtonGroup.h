// QVButtonGroup: of the buttons on its object and below it, the one that was tapped last is selected.
#pragma once

#include "older/widgets/QVButton.h"

class QVButtonGroup : public Script {
public:
    void AddButton(const Ref<QVButton>& button);
    void RemoveButton(const Ref<QVButton>& button) { std::erase(buttons, button); }
    void ButtonClicked(const Ref<QVButton>& pressedButton);

private:
    void Started() override;

    std::vector<Ref<QVButton>> buttons;
};
