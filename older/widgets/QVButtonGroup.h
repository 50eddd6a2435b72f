// QVButtonGroup: selects the last button that was tapped, among those on its object and below it.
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
