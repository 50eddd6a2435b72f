// FullscreenBookModal: a page of a book to read line by line. The current line is in the middle, above its
// slider. When the child reaches the end, the next line follows.
#pragma once

#include "engine/canvas/CanvasButton.h"
#include "engine/canvas/CanvasLayout.h"
#include "older/books/Page.h"
#include "older/books/SliderTextLine.h"
#include "older/lessons/Tooltip.h"
#include "older/lessons/UILessonTaskActivityGrownupDirection.h"

class UIButtonPulse;

class FullscreenBookModal : public Script, public PointerHandler, public DragHandler {
public:
    Event<> onClosed;

    void Init(const Page& page);
    void OpenModal();
    void CloseModal();

    const Messages& Handlers() const override;
    void Fields(Archive& archive) override;

private:
    static constexpr double ScrollTime = 0.5;
    static constexpr float DefaultLineHeight = 390; // at SliderTextLine::DefaultFontSize
    static constexpr float FocusedLineY = 90;       // above the middle, to make room for the line's slider

    // --- Lines ---

    void LateFrame() override;
    void SpawnSliderLines(const std::string& text);
    // The length of the longest line in this text and on all pages since the modal was opened.
    int GetLargestStringLength(const std::string& text);
    const Ref<SliderTextLine>& FocusedLine() const { return lines.at(size_t(focusedLineIndex)); }
    void SetFocusedLine(int line);
    void UpdateLinePosition(double scrollTime); // scrolls to the focused line, and then enables its slider
    void AttemptLineClick(int line);            // moves one line towards the tapped one
    void OnUpButtonClicked() { SetFocusedLine(focusedLineIndex - 1); }
    void OnDownButtonClicked() { SetFocusedLine(focusedLineIndex + 1); }
    void UpdateButtonStates();
    void OnFocusedSliderUpdate();
    void SpawnTooltipOnSlider(const std::string& text);
    void HideTooltip();

    // --- Fingers ---

    bool IsOnFocusedLine(const WorldPointer& pointer) const;
    void PointerDown(const WorldPointer& pointer) override;
    void DragBegan(const WorldPointer& pointer) override;
    void Dragged(const WorldPointer& pointer) override;
    void DragEnded(const WorldPointer& pointer) override;

    Asset<ObjectTemplate> lineTemplate;
    Ref<CanvasGroup> modalPanel, interactivePanel;
    Ref<CanvasColumn> sliderLinesParent;
    Ref<CanvasImage> backgroundImage;
    Ref<UILessonTaskActivityGrownupDirection> grownupScript;
    Ref<UILessonTaskActivityHint> grownupHint;
    Ref<CanvasButton> upButton, downButton, completeButton;

    std::vector<Ref<SliderTextLine>> lines;
    int focusedLineIndex = 0;
    int largestStringLength = 0; // of a line, in characters; reset when the modal closes
    bool isMovingLine = false;
    bool isDragged = false; // whether the current line's slider is being dragged
    Ref<Tooltip> tooltip;
};
