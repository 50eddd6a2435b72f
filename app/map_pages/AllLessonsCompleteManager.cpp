#include "app/map_pages/AllLessonsCompleteManager.h"

#include "app/qvui/ThemeManager.h"
#include "app/user/UserManager.h"
#include "engine/base/Text.h"
#include "engine/sound/SoundClip.h"

COMPONENT(AllLessonsCompleteManager)

static constexpr double ToasterShowDelay = 3500; // in milliseconds

void AllLessonsCompleteManager::Fields(Archive& archive) {
    archive("mainDocument", mainDocument);
    archive("allLessonsCompleteMusic", allLessonsCompleteMusic);
}

void AllLessonsCompleteManager::Created() {
    ThemeManager::Follow(mainDocument);
    view = Make<AllLessonsCompleteView>(mainDocument->Root()->Q("LessonsComplete"));
    auto child = UserManager::Instance().CurrentChild();
    const std::string name = child ? std::string(Trim(child->childsName)) : "";
    view->SpellName(name.empty() ? "Congrats" : name);
}

Task<> AllLessonsCompleteManager::PlayAllLessonsCompleteSequence() {
    auto isOver = [this] { return view->IsHidden(); };
    co_await Wait{.milliseconds = ToasterShowDelay, .until = isOver};
    view->ShowToaster();
    co_await Until(isOver);
}
