// Pages for writing letters.
#pragma once

#include "older/activities/LettersToWrite.h"
#include "older/lessons/UILessonActivity.h"

class UILessonActivityTracingAndWriting : public UILessonActivity {
public:
    void Setup(Ref<Object> activityOwner, Ref<LessonActivityInfo> activityInfo) override;
    void Activate(bool isAlreadyCompleted) override;
    void Deactivate() override;
    void Cleanup() override;
    bool DidFinish() const override { return letters->IsDone(); }

    void Fields(Archive& archive) override;

protected:
    virtual LettersToWrite::Exercise Exercise() const;
    virtual void OnClosed() { SendToPanel("ResetFullscreenTakeover"); }

private:
    void Created() override;

    Ref<LettersToWrite> letters;
};

// Letters to write without tracing them first. The child can continue once the sheet has been opened.
class UILessonActivityWriting : public UILessonActivityTracingAndWriting {
public:
    void Setup(Ref<Object> activityOwner, Ref<LessonActivityInfo> activityInfo) override;

private:
    LettersToWrite::Exercise Exercise() const override;
    void OnClosed() override;
};
