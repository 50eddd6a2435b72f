#include "older/lessons/UIPostLessonSuggestedTaskCard.h"

#include "app/curriculum/LessonDataManager.h"
#include "engine/base/Log.h"
#include "older/widgets/ChildNamePopulator.h"

COMPONENT(UIPostLessonSuggestedTaskCard)
COMPONENT(UIPostLessonSuggestedBookTaskCard)
COMPONENT(UILessonSuggestedTask)

const Messages& UIPostLessonSuggestedTaskCard::Handlers() const {
    static const Messages all{{"OnStartButtonClicked", &UIPostLessonSuggestedTaskCard::OnStartButtonClicked}};
    return all;
}

void UIPostLessonSuggestedTaskCard::Fields(Archive& archive) {
    EACH_FIELD(archive, picture, cardText, gameToStart);
}

void UIPostLessonSuggestedTaskCard::Show(int itemNumber, const std::string& suggestionText) {
    cardText->text = suggestionText;
    ChildNamePopulator::PopulateText(cardText);
    GetObject()->SetActive(true);
    ShowItem(itemNumber);
}

// If the table doesn't contain this number, logs an error and returns null.
template <class T> static std::shared_ptr<T> Find(const Asset<UnlockCurriculumSo>& table, int number) {
    return std::dynamic_pointer_cast<T>(table->GetRewardById(number).Shared());
}

void UIPostLessonSuggestedTaskCard::ShowItem(int number) {
    if (!gameToStart.empty()) return;
    const auto game = Find<MinigameDataObjectSO>(LessonDataManager::I()->MinigamesCurriculum(), number);
    if (!game) return;
    picture->sprite = Sprite(Resources::Load<Picture>(game->gameIconSprite).Shared());
    gameToStart = (game->isPrintable ? "printable_" : "") + game->analyticsTitle;
}

void UIPostLessonSuggestedTaskCard::OnStartButtonClicked() {
    GetObject()->Send("SuggestedTaskCardStartMsg", gameToStart, Object::Reach::Ancestors);
}

void UIPostLessonSuggestedBookTaskCard::Fields(Archive& archive) {
    UIPostLessonSuggestedTaskCard::Fields(archive);
    EACH_FIELD(archive, bookTitle);
}

void UIPostLessonSuggestedBookTaskCard::ShowItem(int number) {
    if (number <= 0) return;
    const auto book = Find<BookDataObjectSO>(LessonDataManager::I()->BooksCurriculum(), number);
    if (!book) return;
    bookNumber = number;
    bookTitle->text = book->title();
    const auto cover = Resources::Load<Picture>(book->GetCoverSpriteResourcePath());
    if (!cover) Log::Error("Failed to load cover of book {}", number);
    picture->sprite = Sprite(cover.Shared());
}

void UIPostLessonSuggestedBookTaskCard::OnStartButtonClicked() {
    GetObject()->Send("SuggestedTaskBookCardMsg", bookNumber, Object::Reach::Ancestors);
}

const Messages& UILessonSuggestedTask::Handlers() const {
    static const Messages all{{"OnClicked", &UILessonSuggestedTask::OnClicked}};
    return all;
}

void UILessonSuggestedTask::Show(Ref<Object> panelOwner, const std::string&) {
    owner = panelOwner;
    GetObject()->SetActive(true);
}

void UILessonSuggestedTask::OnClicked() {
    if (owner) owner->Send("", false);
}
