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
    void AddClasses(const Ref<Element>& element, const std::string& classes);
    void RemoveAddedClasses();
    void Close();
    void CloseAndRequestLesson(bool isPreview);
    Task<> CloseThen(std::function<void()> action); // waits for the card to go; ignores later taps

    Ref<Element> previewModal;
    Held<SlideUnlock> slideUnlock;
    std::optional<LessonPreviewData> lessonData;
    std::vector<std::pair<Ref<Element>, std::string>> addedClasses; // for this lesson
    bool buttonsDisabled = true;                                    // except while the card is open
    Tween animation;
    Held<MapCover> cover;
};
