#include "older/activities/UILessonActivityModeled.h"

#include "engine/base/Clock.h"
#include "engine/sound/SoundSource.h"
#include "older/lessons/UILessonTaskActivitySystemModeling.h"

const Messages& UILessonActivityModeled::Handlers() const {
    using Page = UILessonActivityModeled;
    static const Messages all{{"StartSystemModelingMsg", &Page::StartSystemModelingMsg},
                              {"RedoSystemModelingMsg", &Page::RedoSystemModelingMsg},
                              {"InterstitialShowingMsg", &Page::GoBackToStart}};
    return all;
}

void UILessonActivityModeled::Fields(Archive& archive) {
    UILessonActivity::Fields(archive);
    EACH_FIELD(archive, systemModeling, sheet, audioSource);
}

void UILessonActivityModeled::Setup(Ref<Object> activityOwner, Ref<LessonActivityInfo> activityInfo) {
    // The controls for the demonstration go below the page's own contents. Only the hint is further down.
    systemModeling->GetObject()->SetSiblingIndex(GetObject()->ChildCount() - 1);
    UILessonActivity::Setup(activityOwner, activityInfo);
    sheet->SetSiblingIndex(0); // behind everything else
    sheet->SetActive(IsSystemModeled());
}

void UILessonActivityModeled::Activate(bool isAlreadyCompleted) {
    UILessonActivity::Activate(isAlreadyCompleted);
    if (!IsSystemModeled()) return;
    systemModeling->Setup(GetObject(), Length());
    if (HoldsBack() && !isAlreadyCompleted && !DidFinish()) SendToPanel("DisableGotoNextActivityMsg");
}

void UILessonActivityModeled::MovingOn() {
    UILessonActivity::MovingOn();
    GoBackToStart();
}
void UILessonActivityModeled::Deactivate() {
    UILessonActivity::Deactivate();
    GoBackToStart();
}
void UILessonActivityModeled::GoBackToStart() {
    if (IsSystemModeled()) systemModeling->OnRedoButtonClicked();
}

// --- The demonstration ---

static double LengthOf(const Asset<SoundClip>& clip) { return clip ? clip->Length() : 0; }

float UILessonActivityModeled::Length() {
    double length = 0;
    for (const ModelingStep& step : Steps())
        length += LengthOf(Resources::Load<SoundClip>(step.clip)) + PauseBetweenSteps;
    return float(length);
}

void UILessonActivityModeled::StartSystemModelingMsg() { demonstration = Start(Demonstrate()); }

Routine UILessonActivityModeled::Demonstrate() {
    const ModelingSteps steps = Steps();
    for (const ModelingStep& step : steps) {
        const auto clip = Resources::Load<SoundClip>(step.clip);
        if (step.meanwhile) step.meanwhile(float(LengthOf(clip)));
        audioSource->clip = clip;
        audioSource->Play();
        double secondsLeft = LengthOf(clip) + PauseBetweenSteps;
        while (secondsLeft > 0) {
            co_await NextFrame();
            if (!isPaused) secondsLeft -= Clock::FrameLength();
        }
    }
    SendToPanel("EnableGotoNextActivityMsg");
    systemModeling->Finished();
}

void UILessonActivityModeled::RedoSystemModelingMsg() {
    demonstration.Stop();
    audioSource->Stop();
    Tweens::Stop(TweenId(UILessonTaskActivitySystemModeling::DemonstrationTweens));
    isPaused = false;
    ShowStart();
}

bool UILessonActivityModeled::DidFinish() const { return systemModeling->FinishedOnce(); }

// --- Pausing for questions ---

void UILessonActivityModeled::Pause() {
    isPaused = true;
    wasSpeaking = audioSource->IsPlaying();
    audioSource->Pause();
    Tweens::Pause(UILessonTaskActivitySystemModeling::DemonstrationTweens);
}

void UILessonActivityModeled::Resume() {
    if (!isPaused) return;
    isPaused = false;
    if (wasSpeaking) audioSource->Play();
    Tweens::Resume(UILessonTaskActivitySystemModeling::DemonstrationTweens);
}
