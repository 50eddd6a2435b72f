// ActivityView: a page of a task. It fills its layout from the record that its author wrote, and says when it
// is done, which opens the way to the next one.
//
//     class ActivityBigTextView : public TypedActivityView<ActivityDataBigText> {
//         using TypedActivityView::TypedActivityView;
//         void OnDataUpdated() override { … Data().words … }
//     };
//     ACTIVITY_VIEW(ActivityBigTextView, GraphemeDisplay)   // in its source
//
// app/activities/README.md tells how to write one.
#pragma once

#include "app/curriculum/ActivityData.h"
#include "app/media/TooltipData.h"
#include "app/qvui/UIView.h"
#include "engine/base/Event.h"
#include "engine/draw/Picture.h"

class GrownupInstructionsView;

// Without a record it is an empty page, on which nothing has to be done.
class ActivityView : public UIView {
public:
    explicit ActivityView(Held<Element> page) : UIView(std::move(page)) {}

    // --- Called by whoever shows the task ---

    void SetActivityData(Asset<ActivityData> record, Held<GrownupInstructionsView> instructions);
    // The page is coming into view, or the next of its pages is; tooltips wait until it has arrived.
    virtual void TriggerEvents(double transitionSeconds);
    bool IsComplete() const { return isComplete; }

    // For pages that turn within themselves (HandlesOwnPagination). They tell where they are with
    // LessonEvents::MultiPageActivityChangedPage, and with MultiPageActivityReachedLastPage that Next was
    // pressed on the last one. One that could not be built is left at once.
    virtual void HandleNextButtonPressed();
    virtual void HandlePreviousButtonPressed();

    // Texts that the grown-up has not seen yet, for the kind of tooltip that the record names.
    virtual void AddTooltips(TooltipType, const std::vector<std::string>&) {}

    // The child has done all that the page asks for. The page stays complete, whichever one is in view.
    void MarkComplete();

protected:
    virtual bool Accepts(const ActivityData&) const { return false; }
    virtual void OnDataUpdated() {} // builds the page

    // Asks the lesson for a player of its own, and gives the id that both go by:
    // RequestPlayer(LessonEvents::RequestInstantiateVideoPlayer)
    static int RequestPlayer(const Event<int>& request);
    // One more tooltip for the next time that the page comes into view.
    void AddTooltip(const std::string& text, Ref<Element> target, TooltipCorner corner);
    // Whether there are enough texts for a kind of tooltip. Too few are an error of the author.
    static bool HasTexts(TooltipType type, const std::vector<std::string>& texts, size_t needed);

    // Lays the page out in points of its own, so high and at least so wide, and shows it as large as it fits.
    void ScaleToFit(float leastWidth, float height);
    // Throws if there is none: a page without its pictures can't be solved.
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

// A page whose record is of one kind, or of a kind derived from it. Pages that share more than that have a
// base of their own.
template <class T, class Base = ActivityView> class TypedActivityView : public Base {
public:
    using Base::Base;

protected:
    T& Data() const { return static_cast<T&>(*this->Record); }

private:
    bool Accepts(const ActivityData& record) const final { return dynamic_cast<const T*>(&record); }
};
