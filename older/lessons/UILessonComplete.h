// UILessonComplete: what the child and her grown-up read after the last task. Its owner gets
// "LessonCompletePresentationCompleteMsg" when they continue.
#pragma once

#include "app/curriculum/LessonSequenceSO.h"
#include "engine/canvas/CanvasImage.h"
#include "engine/canvas/CanvasText.h"
#include "engine/scene/Script.h"
#include "engine/sound/SoundClip.h"

class UILessonComplete : public Script {
public:
    void Show(Ref<Object> owner, const Lesson& lesson);
    void OnContinueButtonClicked();
    void Hide() { GetObject()->SetActive(false); }

    const Messages& Handlers() const override;
    void Fields(Archive& archive) override;

private:
    void CongratulateGrownup(const Lesson& lesson);
    void CongratulateChild(const Lesson& lesson);

    Ref<CanvasImage> m_childAvatar;
    Ref<Object> m_childAvatarHolder, m_badgeChild, m_badgeGrownup, m_completeEffect;
    Ref<CanvasText> m_badgeNumber, m_title, m_subtitle;
    std::vector<std::string> m_titleVariants;
    Asset<SoundClip> completeClip;
    Ref<Object> m_owner;
};
