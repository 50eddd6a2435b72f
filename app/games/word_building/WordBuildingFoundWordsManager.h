// WordBuildingFoundWordsManager: the panel beside the slots that lists what was built.
#pragma once

#include "app/games/word_building/WordBuildingFoundWordsView.h"
#include "engine/scene/Script.h"
#include "engine/ui/Document.h"

class WordBuildingFoundWordsManager : public Script {
public:
    // The words hang as high as the screen allows, on phones, too: animals and things to tap stand below.
    void ApplyTabletLayout(float cameraOrthographicSize);
    void Fields(Archive& archive) override;

private:
    void Created() override;

    Ref<Document> mainDocument;
    float tabletOffsetY = 5, tabletMinTopOffsetY = 5; // in units
    float heightInScene = 0;
    Held<WordBuildingFoundWordsView> view;
};
