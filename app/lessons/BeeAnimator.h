// BeeAnimator: two bees that cross the ground of the guides for grown-ups, a child and its dad.
#pragma once

#include "engine/scene/Script.h"
#include "engine/ui/Document.h"

class BeeAnimator : public Script {
public:
    void StartBees(); // they take off after a while
    void StopBees();

    void Fields(Archive& archive) override { EACH_FIELD(archive, uiDocument); }

private:
    void Created() override { StopBees(); }
    void Disabled() override { StopBees(); }
    void Frame() override;
    void Place(const std::string& bee, float x, float seconds) const;
    void Fly();

    Ref<Document> uiDocument;
    TaskHandle takeOff;
    bool isAnimating = false;
    float elapsedTime = 0; // in the air
};
