// Steps that play the word building game by dragging letters like a child.

#include "app/games/word_building/WordBuildGameManager.h"
#include "app/shell/LoadingScreenManager.h"
#include "app/user/TemporaryDataPersistence.h"
#include "engine/scene/Scenes.h"
#include "tools/play/Finger.h"
#include "tools/play/Steps.h"

#include <fmt/core.h>

namespace {

using TileState = WordBuildLetterTile::TileState;

Ref<WordBuildGameManager> FindGame() {
    if (auto game = Scenes::Find<WordBuildGameManager>()) return game;
    throw PlayError("this isn't the game in which words are built");
}

bool IsWon() { return bool(Finger::Find("ContinueButton")); }

void WaitForTurn(const Ref<WordBuildGameManager>& game) {
    WaitUntil([&] { return game->AcceptsInput() || IsWon(); }, "the letters can't be moved");
}

void Drag(char letter, const Ref<WordBuildSlot>& slot) {
    // Uses a copy of the list, since the game may replace its tiles while one is being dragged.
    for (auto tile : std::vector(Scenes::Find<WordBuildTileManager>()->Tiles()))
        if (tile->Letter() == letter && tile->State() != TileState::Slotted) {
            WaitUntil([&] { return tile->State() == TileState::Bobbing; }, "the letter doesn't come to rest");
            Finger::Draw({Finger::WorldToScreen(tile->GetObject()->Position()),
                          Finger::WorldToScreen(slot->AnchorPosition())});
            return RunFor(0.5); // until the tile has snapped into place
        }
    throw PlayError(fmt::format("there is no letter '{}'", letter));
}

void Build(const std::string& word) {
    for (auto& slot : Scenes::Find<WordBuildSlotManager>()->Slots()) {
        const char letter = word.at(size_t(slot->SlotIndex()));
        if (slot->GetLetter() != letter) Drag(letter, slot);
    }
}

// Starts from wherever the game is: at the end of a level, or on the page with all levels.
Ref<WordBuildGameManager> ReachLevel() {
    const auto game = FindGame();
    for (const char* button : {"ContinueButton", "Card"})
        if (auto next = Finger::Find(button)) {
            Finger::Tap(Finger::CenterOf(next));
            RunFor(1);
        }
    WaitForTurn(game);
    return game;
}

std::string BuildWord(App&, PlayWords& words) {
    ReachLevel();
    Build(words.Word("a word"));
    return "";
}

std::string BuildWords(App&, PlayWords&) {
    const auto game = ReachLevel();
    std::string built;
    while (!IsWon()) {
        if (game->RemainingWords().empty()) throw PlayError("all words are there, but the level isn't won");
        const std::string word = game->RemainingWords().front();
        Build(word);
        if (std::ranges::count(game->RemainingWords(), word)) throw PlayError("'" + word + "' doesn't count");
        built += word + ' ';
        WaitForTurn(game);
    }
    return built;
}

std::string OpenLevel(App&, PlayWords& words) {
    TemporaryData().SelectedGameLevelIndex = int(words.Number("a level, from 1")) - 1;
    LoadingScreenManager::I()->LoadWithRainbowTransition(SceneIndex::WordBuilding, QvColor::Blue).Forget();
    Settle();
    return "";
}

const PlaySteps steps{
    {"word-level", "NUMBER - opens a level of the game in which words are built", &OpenLevel},
    {"build-word", "WORD - drags its letters into place, whether it is right or not", &BuildWord},
    {"build-words", "- builds words until the level is won, and prints them", &BuildWords},
};

} // namespace
