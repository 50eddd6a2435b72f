#include "older/books/FullscreenBookModal.h"

#include "app/base/PrefsUtil.h"
#include "app/user/UserManager.h"
#include "engine/base/Text.h"
#include "engine/motion/ObjectTweens.h"
#include "older/lessons/TooltipsManager.h"
#include "older/widgets/UIButtonPulse.h"

COMPONENT(FullscreenBookModal)

const Messages& FullscreenBookModal::Handlers() const {
    static const Messages all{{"OnUpButtonClicked", &FullscreenBookModal::OnUpButtonClicked},
                              {"OnDownButtonClicked", &FullscreenBookModal::OnDownButtonClicked},
                              {"CloseModal", &FullscreenBookModal::CloseModal}};
    return all;
}

void FullscreenBookModal::Fields(Archive& archive) {
    EACH_FIELD(archive, lineTemplate, modalPanel, interactivePanel, sliderLinesParent, backgroundImage,
               grownupScript, grownupHint, upButton, downButton, completeButton);
}

// --- A page ---

void FullscreenBookModal::Init(const Page& page) {
    interactivePanel->alpha = 0;
    ObjectTweens::Fade(interactivePanel, 1, 0.4).SetOwner(*this);
    backgroundImage->color = page.PageColor;
    grownupScript->Setup(page.grownupScript);
    grownupHint->Setup(page.grownupHint);
    SpawnSliderLines(page.RawChildText);

    if (page.sliderTooltipText.empty() || Users().IsTeacher() ||
        PrefsUtil::HasFullscreenBookModalSliderTipBeenSeen())
        return;
    PrefsUtil::RecordFullscreenBookModalSliderTipSeen();
    SpawnTooltipOnSlider(page.sliderTooltipText);
}

int FullscreenBookModal::GetLargestStringLength(const std::string& text) {
    for (std::string_view line : Split(text, '/'))
        largestStringLength = std::max(largestStringLength, GraphemeTextData(std::string(line)).Length());
    return largestStringLength;
}

void FullscreenBookModal::SpawnSliderLines(const std::string& text) {
    sliderLinesParent->GetObject()->DestroyChildren();
    lines.clear();
    const int longest = GetLargestStringLength(text);
    for (std::string_view part : Split(text, '/')) {
        const auto line = lineTemplate->Instantiate(sliderLinesParent->GetObject())->Get<SliderTextLine>();
        line->Init(std::string(part), longest, backgroundImage->color);
        line->Tapped.Add(*this, [this, number = int(lines.size())] { AttemptLineClick(number); });
        line->SliderMoved.Add(*this, [this] { OnFocusedSliderUpdate(); });
        line->ReadToEnd.Add(*this, [this] { OnDownButtonClicked(); });
        lines.push_back(line);
    }
    sliderLinesParent->spacing =
        DefaultLineHeight * lines.front()->FontSize() / SliderTextLine::DefaultFontSize;
    focusedLineIndex = 0;
    UpdateButtonStates();
    UpdateLinePosition(0);
}

// Lines fade out before they would be cut off.
void FullscreenBookModal::LateFrame() {
    constexpr float FadeLength = 20, Margin = 40;
    const float edge = CanvasRect::BoundsOf(*GetObject()).height / 2 - Margin;
    const float listY = sliderLinesParent->GetObject()->localPosition.y; // changes as the lines scroll
    for (auto& line : lines) {
        const float distanceToMiddle = std::abs(listY + line->GetObject()->localPosition.y);
        const float distanceToEdge = edge - distanceToMiddle - line->CardHeight() / 2;
        line->GetObject()->Get<CanvasGroup>()->alpha = std::clamp(distanceToEdge / FadeLength, 0.f, 1.f);
    }
}

void FullscreenBookModal::SpawnTooltipOnSlider(const std::string& text) {
    const TooltipInfo info{.position = {{0, -60}, {0.5f, 0}, {0.5f, 0}},
                           .parentName = "Slider",
                           .tooltipText = text,
                           .orientation = TooltipOrientation::UpsideDownLeft};
    tooltip = TooltipsManager::I()->SpawnTooltipOnParent(info, FocusedLine()->SliderTooltipAnchor());
}

void FullscreenBookModal::HideTooltip() {
    const Ref<Tooltip> shownTooltip = std::exchange(tooltip, {});
    if (shownTooltip) shownTooltip->Hide(0.3f);
}

// --- Moving between lines ---

void FullscreenBookModal::SetFocusedLine(int line) {
    if (isMovingLine || line < 0 || line >= int(lines.size())) return;
    FocusedLine()->SetSliderEnabled(false);
    focusedLineIndex = line;
    UpdateButtonStates();
    UpdateLinePosition(ScrollTime);
}

void FullscreenBookModal::UpdateLinePosition(double seconds) {
    isMovingLine = true;
    const auto list = sliderLinesParent->GetObject();
    list->Get<CanvasRect>()->LayOutNow();
    const float targetY = FocusedLineY - FocusedLine()->GetObject()->localPosition.y;
    Tweens::To([list] { return list->localPosition.y; },
               [list](float value) { list->localPosition.y = value; }, targetY, seconds)
        .SetEase(Ease::OutBack)
        .SetOwner(*this)
        .OnComplete([this] {
            isMovingLine = false;
            FocusedLine()->SetSliderEnabled(true);
        });
}

void FullscreenBookModal::AttemptLineClick(int line) {
    if (line > focusedLineIndex)
        SetFocusedLine(focusedLineIndex + 1);
    else if (line < focusedLineIndex)
        SetFocusedLine(focusedLineIndex - 1);
}

void FullscreenBookModal::UpdateButtonStates() {
    const bool isLast = focusedLineIndex == int(lines.size()) - 1;
    upButton->GetObject()->SetActive(lines.size() > 1);
    upButton->interactable = focusedLineIndex > 0;
    downButton->GetObject()->SetActive(!isLast);
    completeButton->GetObject()->SetActive(isLast);
}

// The button to continue pulses once the finger has reached the end.
void FullscreenBookModal::OnFocusedSliderUpdate() {
    const bool isLast = focusedLineIndex == int(lines.size()) - 1;
    const auto pulse = (isLast ? completeButton : downButton)->GetObject()->Get<UIButtonPulse>();
    if (!FocusedLine()->AtLastGrapheme()) return pulse->CancelPulse();
    if (pulse->IsTweening()) return;
    const int iterations = isLast ? 2 : 1;
    const float pulseTime = isLast ? 0.3f : 0.37f;
    pulse->Pulse(iterations, pulseTime);
}

// --- Opening and closing ---

void FullscreenBookModal::OpenModal() {
    GetObject()->SetActive(true);
    interactivePanel->interactable = true;
    const auto panel = modalPanel->GetObject();
    panel->localScale = {1, 1, 1};
    modalPanel->alpha = 0;
    Sequence()
        .Then(ObjectTweens::Fade(modalPanel, 1, 0.1))
        .With(ObjectTweens::Scale(panel, {1.05f, 1.05f, 1}, 0.1))
        .Then(ObjectTweens::Scale(panel, {1, 1, 1}, 0.3))
        .SetOwner(*this);
}

void FullscreenBookModal::CloseModal() {
    HideTooltip();
    interactivePanel->interactable = false;
    Sequence()
        .Then(ObjectTweens::Fade(interactivePanel, 0, 0.1))
        .Then(ObjectTweens::Fade(modalPanel, 0, 0.3))
        .With(ObjectTweens::Scale(modalPanel->GetObject(), {0.8f, 0.8f, 1}, 0.3))
        .SetOwner(*this)
        .OnComplete([this] {
            largestStringLength = 0;
            GetObject()->SetActive(false);
            onClosed();
        });
}

// --- Fingers ---

// A finger doesn't have to hit the line exactly.
bool FullscreenBookModal::IsOnFocusedLine(const WorldPointer& pointer) const {
    if (isMovingLine) return false;
    constexpr float SideMargin = 250, BottomMargin = 220;
    const auto line = FocusedLine()->GetObject();
    const Vector2 position = line->ToLocal(pointer.world);
    const float halfWidth = line->Get<CanvasRect>()->Size().x / 2;
    const float fontSize = FocusedLine()->FontSize();
    const bool isWithinWidth = std::abs(position.x) < halfWidth + SideMargin;
    const bool isWithinHeight = position.y < fontSize && position.y > -fontSize - BottomMargin;
    return isWithinWidth && isWithinHeight;
}

void FullscreenBookModal::PointerDown(const WorldPointer& pointer) {
    if (!IsOnFocusedLine(pointer)) return;
    HideTooltip();
    FocusedLine()->OnPointerDown(pointer);
}

void FullscreenBookModal::DragBegan(const WorldPointer& pointer) { isDragged = IsOnFocusedLine(pointer); }

void FullscreenBookModal::Dragged(const WorldPointer& pointer) {
    if (isDragged && !isMovingLine) FocusedLine()->OnPointerDown(pointer);
}

void FullscreenBookModal::DragEnded(const WorldPointer&) {
    const bool wasDragged = isDragged;
    isDragged = false;
    if (wasDragged && !isMovingLine) FocusedLine()->OnDragEnd();
}
