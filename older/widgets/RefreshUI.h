// RefreshUI: updates the layout of part of a canvas, hidden by a short fade.
#pragma once

#include "engine/canvas/CanvasGroup.h"
#include "engine/scene/Script.h"

class RefreshUI : public Script {
public:
    void GetUpdateUI();

    const Messages& Handlers() const override;
    void Fields(Archive& archive) override;

private:
    static constexpr float PaleAlpha = 0.1f;
    static constexpr double FadeSeconds = 0.1;

    void Started() override { GetUpdateUI(); }

    std::vector<Ref<Object>> toggleObj;
    Ref<CanvasGroup> fadeObj; // optional
};
