#include "app/map_pages/AllLessonsCompleteManager.h"

#include "app/qvui/ThemeManager.h"
#include "app/user/UserManager.h"
#include "engine/sound/SoundClip.h"

COMPONENT(AllLessonsCompleteManager)

static constexpr double ToasterShowDelay = 3500; // in milliseconds

void AllLessonsCompleteManager::Fields(Archive& archive) {
    EACH_FIELD(archive, mainDocument, allLessonsCompleteMusic);
}

void AllLessonsCompleteManager::Created() {
    ThemeManager::KeepFittedToScreen(mainDocument);
    view = Make<AllLessonsCompleteView>(mainDocument->Root()->Q("LessonsComplete"));
    view->SetToasterMode(Users().IsTeacher());
}

Task<> AllLessonsCompleteManager::PlayAllLessonsCompleteSequence() {
    auto isOver = [this] { return view->IsHidden(); };
    co_await Wait{.milliseconds = ToasterShowDelay, .until = isOver};
    view->ShowToaster();
    co_await Until(isOver);
}
