// UITemplatesManager: a page that shows what buttons look like. The last one is disabled.
#pragma once

#include "older/widgets/QVButton.h"

class UITemplatesManager : public Script {
public:
    void ButtonPressed(const Ref<QVButton>& button);
    void Fields(Archive& archive) override { EACH_FIELD(archive, buttonGroup); }

private:
    void Started() override;

    std::vector<Ref<QVButton>> buttonGroup;
};
