// WordBuildLevelSelect: shows a colored LevelSelectionCard for each level in a database of words to build.
#pragma once

#include "engine/canvas/CanvasImage.h"
#include "engine/canvas/CanvasText.h"
#include "engine/scene/Script.h"
#include "older/game_parts/ContentDatabases.h"

class LevelSelectionCard : public Script {
public:
    void FillInCard(const std::string& levelNumberStr, Color imgColor, const std::string& headerText,
                    const std::string& subHeaderText);
    void OnClick(); // notifies the GameManager

    const Messages& Handlers() const override;
    void Fields(Archive& archive) override;

private:
    Ref<CanvasImage> backgroundImg;
    Ref<CanvasText> mainText, subText;
    int levelNumber = 0;
};

class WordBuildLevelSelect : public Script {
public:
    void Fields(Archive& archive) override;

private:
    void Started() override;

    std::string wordBuildDatabaseName; // a file in databases/
    Asset<ObjectTemplate> levelSelectCardTemplate;
    Ref<Object> cardsHolder;
    std::vector<Color> colorSequence;
};
