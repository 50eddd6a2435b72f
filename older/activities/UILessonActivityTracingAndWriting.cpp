#include "older/activities/UILessonActivityTracingAndWriting.h"

#include "older/lessons/LessonActivities.h"

COMPONENT(UILessonActivityTracingAndWriting)
COMPONENT(UILessonActivityWriting)

void UILessonActivityTracingAndWriting::Fields(Archive& archive) {
    UILessonActivity::Fields(archive);
    EACH_FIELD(archive, letters);
}

void UILessonActivityTracingAndWriting::Created() {
    letters->Opened.Add(*this, [this] { SendToPanel("ActivityNeedsFullscreenMsg"); });
    letters->Closed.Add(*this, [this] { OnClosed(); });
    letters->Done.Add(*this, [this] { SendToPanel("EnableGotoNextActivityMsg"); });
}

void UILessonActivityTracingAndWriting::Setup(Ref<Object> activityOwner,
                                              Ref<LessonActivityInfo> activityInfo) {
    UILessonActivity::Setup(activityOwner, activityInfo);
    letters->Setup(Exercise());
}

LettersToWrite::Exercise UILessonActivityTracingAndWriting::Exercise() const {
    const auto& info = Info<LessonActivityTracing>();
    return {.letters = info.GetLetterTracingTemplateSet(),
            .isWord = info.IsWord,
            .tracePrompt = info.TracePrompt,
            .traceHint = info.TraceHint,
            .writePrompt = info.FreehandParentPrompt,
            .writeHint = info.FreehandHintPrompt};
}

void UILessonActivityTracingAndWriting::Activate(bool isAlreadyCompleted) {
    UILessonActivity::Activate(isAlreadyCompleted);
    if (isAlreadyCompleted) letters->MarkDone();
    if (!letters->IsDone()) SendToPanel("DisableGotoNextActivityMsg");
}

void UILessonActivityTracingAndWriting::Deactivate() {
    UILessonActivity::Deactivate();
    letters->Close();
}

void UILessonActivityTracingAndWriting::Cleanup() {
    UILessonActivity::Cleanup();
    letters->Close();
}

void UILessonActivityWriting::Setup(Ref<Object> activityOwner, Ref<LessonActivityInfo> activityInfo) {
    UILessonActivityTracingAndWriting::Setup(activityOwner, activityInfo);
    grownupDirectionObj->Setup(Info<LessonActivityWriting>().IntroText);
}

void UILessonActivityWriting::OnClosed() {
    UILessonActivityTracingAndWriting::OnClosed();
    SendToPanel("EnableGotoNextActivityMsg");
}

LettersToWrite::Exercise UILessonActivityWriting::Exercise() const {
    const auto& info = Info<LessonActivityWriting>();
    return {.letters = info.LettersToTrace,
            .isTraced = false,
            .writePrompt = info.parentPrompt,
            .writeHint = info.hintPrompt};
}
