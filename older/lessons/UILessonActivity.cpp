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
    // Below everything that the page adds to its template.
    hintObj->GetObject()->SetSiblingIndex(GetObject()->ChildCount() - 1);
}

static void Note(const Script& page, const char* step) {
    LogUtil::Log(page.GetObject()->name + ": " + step + "()", LogContext::LessonContent);
}
void UILessonActivity::MovingOn() { Note(*this, "MovingOn"); }
void UILessonActivity::Activate(bool) { Note(*this, "Activate"); }
void UILessonActivity::Deactivate() { Note(*this, "Deactivate"); }
void UILessonActivity::Cleanup() { Note(*this, "Cleanup"); }

void UILessonActivity::Tell(const char* message) const {
    if (owner) owner->Send(message);
}
