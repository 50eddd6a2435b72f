// UILessonActivity: a page of a task. Each kind of page has a view of its own, which derives from this class
// and stands at the root of the page's template, UI/LessonActivity_KIND.
//
// A page that the child shall not leave yet sends "DisableGotoNextActivityMsg" to its owner, the task panel,
// and "EnableGotoNextActivityMsg" once it is done. LessonTaskController lists all that the panel answers.
#pragma once

#include "older/lessons/LessonActivityInfo.h"
#include "older/lessons/UILessonTaskActivityGrownupDirection.h"

class UILessonActivity : public Script {
public:
    // Once, as soon as its template's copy is there.
    virtual void Setup(Ref<Object> activityOwner, Ref<LessonActivityInfo> activityInfo);
    virtual void MovingOn();                        // a button leads away from it
    virtual void Activate(bool isAlreadyCompleted); // it comes into view
    virtual void Deactivate();                      // another page is in view
    virtual void Cleanup();                         // its task is done

    // For pages that show something by themselves, which the child shall not skip without a question.
    virtual bool DidFinish() const { return false; }
    virtual void Pause() {}
    virtual void Resume() {}

    void Fields(Archive& archive) override;

protected:
    void Tell(const char* message) const; // the panel
    // The page as its author wrote it: Info<LessonActivityVideo>()
    template <class T> const T& Info() const { return dynamic_cast<const T&>(*info); }

    Ref<UILessonTaskActivityGrownupDirection> grownupDirectionObj;
    Ref<UILessonTaskActivityHint> hintObj;

private:
    Ref<Object> owner;
    Ref<LessonActivityInfo> info;
};
