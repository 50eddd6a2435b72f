#include "older/game_parts/WordBuildLevelSelect.h"

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "older/game_parts/GameManager.h"

COMPONENT(LevelSelectionCard)
COMPONENT(WordBuildLevelSelect)

void LevelSelectionCard::Fields(Archive& archive) { EACH_FIELD(archive, backgroundImg, mainText, subText); }

const Messages& LevelSelectionCard::Handlers() const {
    static const Messages all{{"OnClick", &LevelSelectionCard::OnClick}};
    return all;
}

void LevelSelectionCard::FillInCard(const std::string& levelNumberStr, Color imgColor,
                                    const std::string& headerText, const std::string& subHeaderText) {
    if (!ParseNumber(levelNumberStr, levelNumber)) Log::Error("'{}' isn't a level number", levelNumberStr);
    backgroundImg->color = imgColor;
    mainText->text = headerText;
    subText->text = subHeaderText;
}

void LevelSelectionCard::OnClick() {
    if (GameManager::HasCurrentInstance()) GameManager::I()->LoadLevel(levelNumber);
}

void WordBuildLevelSelect::Fields(Archive& archive) {
    EACH_FIELD(archive, wordBuildDatabaseName, levelSelectCardTemplate, cardsHolder, colorSequence);
}

static std::string WithoutCommas(std::string letters) {
    std::erase(letters, ',');
    return letters;
}

void WordBuildLevelSelect::Started() {
    const auto database = Resources::Load<WordBuildDatabase>("databases/" + wordBuildDatabaseName);
    if (!database) return;
    for (size_t i = 0; i < database->wordBuilds.size(); ++i) {
        const WordBuildInfo& level = database->wordBuilds[i];
        const auto card = levelSelectCardTemplate->Instantiate(cardsHolder)->Get<LevelSelectionCard>();
        card->FillInCard(level.level, colorSequence.at(i % colorSequence.size()),
                         WithoutCommas(level.anchoredLettersCharactersCSF),
                         WithoutCommas(level.playableLetterCharactersCSF));
    }
}
