#include "older/activities/UILessonActivityComprehensionFindWord.h"

#include "older/lessons/LessonActivities.h"

COMPONENT(UILessonActivityComprehensionFindWord)

void UILessonActivityComprehensionFindWord::Fields(Archive& archive) {
    UILessonActivity::Fields(archive);
    EACH_FIELD(archive, text, textCard, wordsAndPicture, picture, board);
}

void UILessonActivityComprehensionFindWord::Setup(Ref<Object> activityOwner,
                                                  Ref<LessonActivityInfo> activityInfo) {
    UILessonActivity::Setup(activityOwner, activityInfo);
    const auto& info = Info<LessonActivityComprehensionFind>();
    const bool isSearchAtHome = info.Words.empty();
    textCard->SetActive(isSearchAtHome);
    wordsAndPicture->SetActive(!isSearchAtHome);
    if (isSearchAtHome) return text.Fill(Replace(info.Text, " / ", "\n"));

    picture->sprite = info.Picture;
    std::vector<SortingBoard::Card> words;
    for (const std::string& word : info.Words) words.push_back({.word = word});
    board->Begin(/*places*/ 1, words);
    board->Solved.Add(*this, [this, word = info.WordToFindClip()] {
        After(0.7, [this, word] { board->Say(word); }); // first, the board's chime has to end
    });
}
