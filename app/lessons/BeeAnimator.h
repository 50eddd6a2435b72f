// BeeAnimator: two bees, a child and its dad, that fly across the background of the guides for grown-ups.
#pragma once

#include "engine/scene/Script.h"
#include "engine/ui/Document.h"

class BeeAnimator : public Script {
public:
    void StartBees(); // they take off after a delay
    void StopBees();

    void Fields(Archive& archive) override { EACH_FIELD(archive, uiDocument); }

private:
    void Created() override { StopBees(); }
    void Disabled() override { StopBees(); }
    void Frame() override;
    void Fly();
    void PlaceBee(const std::string& bee, float x, float seconds) const;

    Ref<Document> uiDocument;
    TaskHandle takeOff;
    bool isAnimating = false;
    float elapsedTime = 0; // time spent flying
};
