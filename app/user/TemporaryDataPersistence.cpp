#include "app/user/TemporaryDataPersistence.h"

void TemporaryDataPersistence::ResetAll() {
    const bool hasLoggedIn = HasLoggedInWithDeeplinkThisSession;
    *this = {};
    HasLoggedInWithDeeplinkThisSession = hasLoggedIn;
}

void TemporaryDataPersistence::ResetCurrentLessonData() {
    OpenedLessonNumber = -1;
    LessonMode = ::LessonMode::Normal;
}
