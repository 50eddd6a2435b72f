// LessonPreviewModalView: the card that opens when a stone is tapped. It describes the lesson and can start
// it.
#pragma once

#include "app/map_pages/LessonPreviewData.h"
#include "app/map_pages/MapCover.h"
#include "app/qvui/SlideUnlock.h"

class Button;

class LessonPreviewModalView : public UIView {
public:
    static constexpr double AnimationDuration = 0.35; // in seconds

    using UIView::UIView;

    void ShowWithLesson(LessonPreviewData data);
    void Show() override;
    void Hide() override;

protected:
    void SetVisualElements() override;
    void RegisterButtonCallbacks() override;

private:
    void Fill();
    void FillButton(const std::string& name, const LessonPreviewData::Look& look);
    void SetClasses(const Ref<Element>& element, const std::string& classes, bool on);
    void Close();
    Task<> LeaveFor(std::function<void()> tell); // waits for the card to go; ignores later taps

    Ref<Element> previewModal;
    Held<SlideUnlock> slideUnlock;
    std::optional<LessonPreviewData> lessonData;
    std::vector<std::pair<Ref<Element>, std::string>> givenClasses;
    bool buttonsDisabled = true;
    Tween animation;
    Held<MapCover> cover;
};
