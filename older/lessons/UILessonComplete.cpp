#include "older/lessons/UILessonComplete.h"

#include "app/base/HelpersAndExtensions.h"
#include "app/curriculum/LessonDataManager.h"
#include "app/user/UserManager.h"
#include "engine/sound/SoundSource.h"
#include "older/widgets/UIHelpers.h"

#include <fmt/core.h>

COMPONENT(UILessonComplete)

const Messages& UILessonComplete::Handlers() const {
    static const Messages all{{"OnContinueButtonClicked", &UILessonComplete::OnContinueButtonClicked}};
    return all;
}

void UILessonComplete::Fields(Archive& archive) {
    static const FieldNames names(
        "childAvatar, childAvatarHolder, badgeChild, badgeGrownup, completeEffect, badgeNumber, title, "
        "subtitle, titleVariants, completeClip");
    archive.Each(names, m_childAvatar, m_childAvatarHolder, m_badgeChild, m_badgeGrownup, m_completeEffect,
                 m_badgeNumber, m_title, m_subtitle, m_titleVariants, completeClip);
}

void UILessonComplete::Show(Ref<Object> owner, const Lesson& lesson) {
    m_owner = owner;
    m_badgeGrownup->SetActive(lesson.IsOnboarding());
    m_badgeChild->SetActive(!lesson.IsOnboarding());
    if (lesson.IsOnboarding())
        CongratulateGrownup(lesson);
    else
        CongratulateChild(lesson);
    GetObject()->SetActive(true);
    GetObject()->Get<SoundSource>()->PlayOnce(completeClip);
}

void UILessonComplete::CongratulateGrownup(const Lesson& lesson) {
    const bool isFirst = LessonDataManager::I()->LessonSequence()->GetIndexOfLesson(lesson) == 0;
    m_title->text = "Grownup training complete!";
    m_subtitle->text = isFirst ? "You're ready for lesson 1" : "You're ready for the next lesson";
}

void UILessonComplete::CongratulateChild(const Lesson& lesson) {
    const auto lessons = LessonDataManager::I()->LessonSequence();
    const int index = lessons->GetIndexOfLesson(lesson);
    const std::string number = lessons->ConvertLessonIndexToReadableString(index);
    const ChildHandle child = Users().CurrentChild();
    const std::string& name = child->childsName;
    const bool hasName = !name.empty() && name != ChildModel::DefaultChildName;
    m_childAvatar->sprite = Sprite(child->GetAvatar().Shared());
    m_childAvatarHolder->SetActive(hasName);
    m_badgeNumber->text = number;
    const std::string ending = hasName ? ", " + Literal(name) + "!" : "!";
    m_title->text = CollectionExtensions::GetRandomEntry(m_titleVariants) + ending;
    m_subtitle->text = "Lesson " + number + " complete";
    if (!lessons->IsLastLesson(index)) return;
    // After the last lesson, the texts are about the whole program instead.
    m_title->text = (hasName ? Literal(name) : "Your child") + " is a reading rockstar!";
    m_subtitle->text = fmt::format("All {} lessons complete", lessons->LessonCount());
    UIHelpers::Show(m_completeEffect, true);
}

void UILessonComplete::OnContinueButtonClicked() {
    Hide();
    if (m_owner) m_owner->Send("LessonCompletePresentationCompleteMsg");
}
