#include "older/lessons/UILessonActivity.h"

#include "app/base/LogUtil.h"

COMPONENT(UILessonActivity)

void UILessonActivity::Fields(Archive& archive) { EACH_FIELD(archive, grownupDirectionObj, hintObj); }

void UILessonActivity::Setup(Ref<Object> activityOwner, Ref<LessonActivityInfo> activityInfo) {
    owner = activityOwner;
    info = activityInfo;
    if (grownupDirectionObj) grownupDirectionObj->Setup(info->parentPrompt, info->grownupInstructions);
    if (grownupDirectionObj && info->IsBasicText) grownupDirectionObj->MakeBasicText();
    if (!hintObj) return;
    hintObj->Setup(info->hintPrompt);
    // The page is a column. Its own contents come after the hint, so this moves the hint back to the bottom.
    hintObj->GetObject()->SetSiblingIndex(GetObject()->ChildCount() - 1);
}

static void LogStep(const Script& page, const char* step) {
    LogUtil::Log(page.GetObject()->name + ": " + step + "()", LogContext::LessonContent);
}
void UILessonActivity::MovingOn() { LogStep(*this, "MovingOn"); }
void UILessonActivity::Activate(bool) { LogStep(*this, "Activate"); }
void UILessonActivity::Deactivate() { LogStep(*this, "Deactivate"); }
void UILessonActivity::Cleanup() { LogStep(*this, "Cleanup"); }

void UILessonActivity::SendToPanel(const char* message) const {
    if (owner) owner->Send(message);
}
