// UIGameContentDescriptor: describes what a lesson adds to a game. Looks like a gift until that lesson is
// done.
#pragma once

#include "app/curriculum/LessonRewards.h"
#include "engine/canvas/CanvasImage.h"
#include "engine/canvas/CanvasText.h"
#include "engine/scene/Script.h"

#include <array>

class UIGameContentDescriptor : public Script {
public:
    static constexpr const char *LessonPrefix = "Lesson ", *AlwaysUnlocked = "From the start";

    // lessonIndex refers to the default sequence.
    void Init(int lessonIndex, const std::string& description,
              MinigameDataObjectSO::ContentUnlockGiftColor giftColor);

    void Fields(Archive& archive) override;

private:
    Ref<CanvasImage> lockedObj; // the gift
    Ref<Object> unlockedObj;
    Ref<CanvasText> gameTitle, descriptionText;
    std::array<Color, 3> giftColors;
};
