// LessonButton: shows the child's current lesson, and leads to it from the map.

#include "app/grownups/AboutChild.h"
#include "app/shell/LoadingScreenManager.h"
#include "app/user/TemporaryDataPersistence.h"
#include "app/user/UserManager.h"
#include "engine/canvas/CanvasText.h"

class LessonButton : public Script {
public:
    void OnClicked();
    const Messages& Handlers() const override {
        static const Messages all{{"OnClicked", &LessonButton::OnClicked}};
        return all;
    }

private:
    void Created() override {
        UserManager::ChildChanged.Add(*this, [this] { ShowLesson(); });
        UserManager::UserUpdated.Add(*this, [this] { ShowLesson(); });
        ShowLesson();
    }
    void ShowLesson();
};
COMPONENT(LessonButton)

void LessonButton::ShowLesson() {
    if (Child()) GetObject()->GetBelow<CanvasText>()->text = AboutChild::Lesson(*Child());
}

void LessonButton::OnClicked() {
    Child()->SetLastOpenedLessonIndex(Child()->CurrentLessonIndex());
    TemporaryData().PreviewLessonId = -1;
    LoadingScreenManager::I()->OpenScene(SceneIndex::OlderLessons, LoadingScreenVariant::Blank);
}
