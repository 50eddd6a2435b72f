#include "older/map/UIBooksSelection.h"

#include "app/engagement/AnalyticsManager.h"
#include "app/grownups/GrownupGateSpawner.h"
#include "app/user/TemporaryDataPersistence.h"
#include "engine/base/WhileAlive.h"

COMPONENT(UIBooksSelection)

const Messages& UIBooksSelection::Handlers() const {
    static const Messages all(UIContentShelves::Handlers(),
                              {{"BookRequestedMsg", &UIBooksSelection::BookRequestedMsg},
                               {"OnBookClicked", &UIBooksSelection::OnBookClicked}});
    return all;
}

void UIBooksSelection::FillShelves() {
    for (auto& [lesson, book] : LessonDataManager::I()->BooksCurriculum()->All<BookDataObjectSO>()) {
        bookButtons.push_back(Add()->Get<UIBooksSelectionButton>());
        bookButtons.back()->Init(GetObject(), book, lesson);
    }
}

void UIBooksSelection::RefreshLocks() {
    for (auto& button : bookButtons) button->UpdateLockedState();
}

void UIBooksSelection::BookRequestedMsg(Ref<UIBooksSelectionButton> button) {
    const LessonLock lock = button->Lock();
    if (!lock.IsLocked) return OnBookClicked(button->Book());
    const auto open = WhileAlive(*this, [this, book = button->Book()] { OnBookClicked(book); });
    GrownupGateSpawner::I().SpawnGrownupGateWithBookPreview(open, GrownupGateAnalyticsDestination::BookUnlock,
                                                            lock.UnlockLessonNumber - 1, button->Book());
}

void UIBooksSelection::OnBookClicked(Asset<BookDataObjectSO> book) {
    using enum AnalyticsManager::BookAvailability;
    const auto button = std::ranges::find(bookButtons, book, &UIBooksSelectionButton::Book);
    const bool isLocked = button != bookButtons.end() && (*button)->Lock().IsLocked;
    const auto location = TemporaryData().OpenedFrom(BookLocation::Library);
    AnalyticsManager::I().BookOpen({isLocked ? Locked : Unlocked, book->title(), location});
    if (panelOwner) panelOwner->Send("BookReadRequestedMsg", book);
}
