// WordBuildingFoundWordsManager: the panel beside the slots that lists the words built so far.
#pragma once

#include "app/games/word_building/WordBuildingFoundWordsView.h"
#include "engine/scene/Script.h"
#include "engine/ui/Document.h"

class WordBuildingFoundWordsManager : public Script {
public:
    // Puts the words as high as the screen allows, even on phones, since there are animals and other things
    // to tap below. cameraOrthographicSize is the camera's halfHeight.
    void ApplyTabletLayout(float cameraOrthographicSize);
    void Fields(Archive& archive) override;

private:
    void Created() override;

    Ref<Document> mainDocument;
    float tabletOffsetY = 5, tabletMinTopOffsetY = 5; // in units
    float heightInScene = 0;
    Held<WordBuildingFoundWordsView> view;
};
