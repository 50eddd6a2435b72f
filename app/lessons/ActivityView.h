// ActivityView: a page of a task. It fills its layout from the author's record and reports when it's
// complete, which unlocks the next page.
//
//     class ActivityBigTextView : public TypedActivityView<ActivityDataBigText> {
//         using TypedActivityView::TypedActivityView;
//         void OnDataUpdated() override { … Data().words … }
//     };
//     ACTIVITY_VIEW(ActivityBigTextView, GraphemeDisplay)   // in its source
//
// app/activities/README.md explains how to write one.
#pragma once

#include "app/curriculum/ActivityData.h"
#include "app/media/TooltipData.h"
#include "app/qvui/UIView.h"
#include "engine/draw/Picture.h"

class GrownupInstructionsView;

// Without a record, this is an empty page with nothing to do.
class ActivityView : public UIView {
public:
    explicit ActivityView(Held<Element> page) : UIView(std::move(page)) {}

    // Usually called by the page itself, when the child has done everything on it. It then stays complete.
    void MarkComplete();

    // --- Called by the code that shows the task ---

    void SetActivityData(Asset<ActivityData> record, Held<GrownupInstructionsView> instructions);
    // Called when the child moves forward to this page, but not back. Overrides have to call this version,
    // which shows the tooltips after the transition.
    virtual void TriggerEvents(double transitionSeconds);
    bool IsComplete() const { return isComplete; }

    // For activities that turn their own pages (HandlesOwnPagination). They raise
    // LessonEvents::MultiPageActivityChangedPage for each page, and MultiPageActivityReachedLastPage when
    // Next is pressed on the last one. If such an activity couldn't be built, Next skips it.
    virtual void HandleNextButtonPressed();
    virtual void HandlePreviousButtonPressed();

    // Receives texts that the grown-up hasn't seen yet, for the type of tooltip given in the record.
    virtual void AddTooltips(TooltipType, const std::vector<std::string>&) {}

protected:
    virtual bool Accepts(const ActivityData&) const { return false; }
    virtual void OnDataUpdated() {} // builds the page

    // The id for a new film or slide show. The page's view and the player that it requests from the lesson
    // both have this id: LessonEvents::RequestInstantiateVideoPlayer(id)
    static int NewPlayerId();
    // While this is on, Next and Previous do nothing, so that the page can finish a movement. If the task is
    // closed in the meantime, the lesson turns it off itself.
    static void SetNavigationBlocked(bool on);
    // Adds a tooltip for the next time the page comes into view.
    void AddTooltip(const std::string& text, Ref<Element> target, TooltipCorner corner);
    // Whether there are enough texts for a type of tooltip. If not, the author made a mistake.
    static bool HasTexts(TooltipType type, const std::vector<std::string>& texts, size_t needed);

    // Lays out the page at this height and at least this width, in its own points. From now on, the page is
    // scaled to fit between the bars, even if the device is rotated.
    void ScaleToFit(float minWidth, float height);
    // Throws if the picture is missing, because the page can't be solved without it.
    static Asset<Picture> LoadPicture(const std::string& path);

    Asset<ActivityData> Record;
    Held<GrownupInstructionsView> GrownupInstructions; // the bars around the page, for tooltips to point at
    bool ShowTooltipsSimultaneously = false;

private:
    void MarkTooltipsComplete();

    std::vector<TooltipData> tooltips;
    bool areTooltipsShown = false;
    bool isComplete = false;
};

// A page for records of type T, or of a type derived from it. Pages with more in common share their own Base.
template <class T, class Base = ActivityView> class TypedActivityView : public Base {
public:
    using Base::Base;

protected:
    T& Data() const { return static_cast<T&>(*this->Record); }

private:
    bool Accepts(const ActivityData& record) const final { return dynamic_cast<const T*>(&record); }
};
