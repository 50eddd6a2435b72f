// UILessonActivity: a page of a task. Each kind of page has its own view, which derives from this class and
// is at the root of the template UI/LessonActivity_KIND.
//
// If the child can't continue yet, the page sends "DisableGotoNextActivityMsg" to its owner, the task
// panel, and "EnableGotoNextActivityMsg" once it's done. LessonTaskController lists all such messages.
#pragma once

#include "older/lessons/LessonActivityInfo.h"
#include "older/lessons/UILessonTaskActivityGrownupDirection.h"

class UILessonActivity : public Script {
public:
    // Called once, right after the page was created from its template.
    virtual void Setup(Ref<Object> activityOwner, Ref<LessonActivityInfo> activityInfo);
    virtual void MovingOn();                        // a button is about to turn the page
    virtual void Activate(bool isAlreadyCompleted); // the page comes into view
    virtual void Deactivate();                      // another page has come into view
    virtual void Cleanup();                         // the task is done

    // If the page isn't finished, the panel may ask whether to skip it. The page pauses until somebody
    // answers.
    virtual bool DidFinish() const { return false; }
    virtual void Pause() {}
    virtual void Resume() {}

    void Fields(Archive& archive) override;

protected:
    void SendToPanel(const char* message) const;
    // The page's contents as written by its author: Info<LessonActivityVideo>()
    template <class T> const T& Info() const { return dynamic_cast<const T&>(*info); }

    Ref<UILessonTaskActivityGrownupDirection> grownupDirectionObj;
    Ref<UILessonTaskActivityHint> hintObj;

private:
    Ref<Object> owner;
    Ref<LessonActivityInfo> info;
};
