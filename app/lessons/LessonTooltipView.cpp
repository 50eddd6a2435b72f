#include "app/lessons/LessonTooltipView.h"

#include "app/qvui/ElementExtensions.h"
#include "app/qvui/events/LessonEvents.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/ui/Button.h"
#include "engine/ui/InlineStyle.h"
#include "engine/ui/Label.h"
#include "engine/ui/LayoutTemplate.h"
#include "engine/ui/Panel.h"

// In points.
static constexpr float Padding = 11, BorderRadius = 8; // distance to the target; corner radius
static constexpr float TooltipTailWidth = 32, TooltipTailWidthPunctuation = 18;
static constexpr float MinWidthDoubleTail = 245; // in a narrower bubble, the button would cover the text
static constexpr float AnimationOffset = 40;     // how far the bubble moves as it appears
static constexpr float FirstMarkLeft = -10;      // as in the style sheet, for bubbles with two tails
static constexpr float PunctuationAdditionalDoubleWidth = 14;
static constexpr float PunctuationTopScreenThreshold = 32; // closer to the top, bubbles have to be less tall
static constexpr float DefaultPunctuationFontSize = 24;
static constexpr float MarkSpotSize = 34; // width and height, as in the style sheet

static constexpr const char* ButtonRight = "lesson__tooltip--button-right";

Held<LessonTooltipView> LessonTooltipView::Instantiate() {
    auto root = Resources::Load<LayoutTemplate>("Layouts/Components/Tooltip")->Instantiate();
    root->SetName("TooltipTemplate");
    root->AddClass(StyleClassConsts::Fullscreen);
    return Make<LessonTooltipView>(root, /*hideOnAwake*/ true);
}

// Centers the mark in its label, no matter where the font draws it.
static void CenterMark(const Label& label, TextLaidOut& event) {
    // The quads are relative to the text, not to the label.
    const Vector2 labelCenter = label.Box().Size() * 0.5f - event.position;
    for (auto& quad : event.quads) {
        const Vector2 markCenter = (quad[0] + quad[2]) * 0.5f;
        for (Vector2& corner : quad) corner = corner + labelCenter - markCenter;
    }
}

void LessonTooltipView::RegisterButtonCallbacks() {
    TopElement->Q<Button>("TooltipConfirmButton")->Clicked.Add(*this, [this] { DismissCurrentTooltip(); });
    LessonEvents::DismissCurrentTooltip.Add(*this, [this] { DismissCurrentTooltip(); });
    // Rotating the device moves the target.
    TopElement->On<GeometryChanged>(*this, [this](GeometryChanged&) {
        if (!IsHidden() && bubble->Resolved().opacity > 0) PlaceBubbleAfter(/*seconds*/ 0);
    });
    for (const char* name : {"TooltipPunctuationLabel", "TooltipPunctuationLabelTwo"}) {
        auto label = TopElement->Q<Label>(name);
        label->On<TextLaidOut>(*this, [label](TextLaidOut& event) { CenterMark(*label, event); });
    }
}

// --- Sequence ---

void LessonTooltipView::ShowTooltips(std::vector<TooltipData> tooltips, float delaySeconds) {
    if (tooltips.empty()) return Log::Warning("Tooltip data is empty or null.");
    tooltipData = std::move(tooltips);
    currentTooltipIndex = 0;
    RenderNextTooltip(delaySeconds);
}

void LessonTooltipView::DismissCurrentTooltip() {
    if (IsHidden()) return;
    ++currentTooltipIndex;
    if (currentTooltipIndex < tooltipData.size())
        RenderNextTooltip(/*delaySeconds*/ 0);
    else
        Close();
}

void LessonTooltipView::ForceCloseTooltip() {
    if (!IsHidden()) Close();
}

void LessonTooltipView::Close() {
    placement.Cancel();
    Hide();
    LessonEvents::AllTooltipsViewed();
}

// --- Appearance ---

static std::string CornerClass(const TooltipData& tooltip) {
    switch (tooltip.Corner) {
    case TooltipCorner::TopLeft:
        return "top-left";
    case TooltipCorner::TopRight:
        return "top-right";
    case TooltipCorner::BottomLeft:
    case TooltipCorner::PunctuationBottomLeft:
        return "bottom-left";
    case TooltipCorner::BottomRight:
    case TooltipCorner::PunctuationBottomRight:
        return "bottom-right";
    case TooltipCorner::BottomDouble:
    case TooltipCorner::PunctuationBottomDouble:
        return tooltip.ExactWidth < MinWidthDoubleTail ? "bottom-double--thin" : "bottom-double--wide";
    default:
        return "";
    }
}

void LessonTooltipView::RenderNextTooltip(float delaySeconds) {
    const TooltipData& tooltip = tooltipData[currentTooltipIndex];
    const std::string text(Trim(tooltip.TooltipText));
    if (text.empty()) Log::Warning("Tooltip text is empty or null.");
    // An unusable tooltip is skipped. If it's the first one, the bubble is still hidden and stays that way,
    // so none of the others appear.
    if (text.empty() || !tooltip.Target) return DismissCurrentTooltip();
    TopElement->Q<Label>("TooltipLabel")->SetText(text);
    ShowPunctuation(tooltip);
    SetWidth(tooltip);
    SetStyleClasses(tooltip);

    Tweens::Stop(*bubble);
    bubble->Style().opacity = 0;
    Show();
    PlaceBubbleAfter(delaySeconds);
}

void LessonTooltipView::SetStyleClasses(const TooltipData& tooltip) {
    for (const std::string& name : bubble->Classes())
        if (name.starts_with("lesson__tooltip--")) bubble->RemoveClass(name);
    bubble->SetClass("lesson__tooltip--punctuation", tooltip.IsPunctuationTooltip());
    const std::string corner = CornerClass(tooltip);
    if (!corner.empty()) bubble->AddClass("lesson__tooltip--" + corner);
}

// Shows a copy of the page's punctuation mark on a light spot, which covers the mark on the page.
static void ShowMark(const Ref<Label>& label, const std::string& mark, float fontSize) {
    // The spot is no wider than the mark, so that the letter before it stays readable.
    const float width = label->MeasureText(mark, fontSize).x;
    // The first books have such large print that a tall mark would stick out of a spot of the usual size.
    const bool isTall = mark == "!" || mark == "?";
    const float height = isTall ? std::max(MarkSpotSize, fontSize * 1.1f) : MarkSpotSize;

    auto style = label->Style();
    style.fontSize = fontSize;
    style.width = width;
    style.height = height;
    style.marginLeft = (MarkSpotSize - width) / 2;
    label->SetOffset({0, (MarkSpotSize - height) / 2, 0});
    label->SetText(mark);
}

void LessonTooltipView::ShowPunctuation(const TooltipData& tooltip) {
    const bool hasMark = tooltip.IsPunctuationTooltip();
    TopElement->Q("TooltipScrim")->SetClass("lesson__tooltip-scrim--visible", hasMark);
    const std::string mark = hasMark ? tooltip.PunctuationCharacter : "";
    const bool hasFontSize = tooltip.PunctuationFontSize > 0;
    const float fontSize = hasFontSize ? float(tooltip.PunctuationFontSize) : DefaultPunctuationFontSize;
    // The second one is for the closing quotation mark. With other marks, the style sheet hides it.
    ShowMark(TopElement->Q<Label>("TooltipPunctuationLabel"), mark, fontSize);
    ShowMark(TopElement->Q<Label>("TooltipPunctuationLabelTwo"), mark, fontSize);
}

void LessonTooltipView::SetWidth(const TooltipData& tooltip) {
    auto style = bubble->Style();
    style.width.Unset();
    style.minWidth.Unset();
    style.maxWidth.Unset();
    TopElement->Q("TooltipTailTwo")->Style().left.Unset();
    const bool hasTwoTails = tooltip.ExactWidth >= 0; // otherwise, the bubble fits its text
    if (hasTwoTails) SetWidthForTwoTails(tooltip);
}

// A bubble with two tails points at two things, and its ExactWidth is the distance between them.
void LessonTooltipView::SetWidthForTwoTails(const TooltipData& tooltip) {
    const float tailDistance = tooltip.ExactWidth;
    auto style = bubble->Style();
    TopElement->Q("TooltipPunctuationLabelTwo")->Style().left = FirstMarkLeft + tailDistance;
    const bool isDoubleMark = tooltip.Corner == TooltipCorner::PunctuationBottomDouble;
    if (tailDistance >= MinWidthDoubleTail) {
        const float additionalWidth = isDoubleMark ? PunctuationAdditionalDoubleWidth : 0;
        style.width = tailDistance + additionalWidth;
        style.maxWidth = Length(); // no limit
    } else {
        // The text may need a wider bubble. Then the second tail isn't at the bubble's right edge.
        const float tailWidth = isDoubleMark ? TooltipTailWidthPunctuation : TooltipTailWidth;
        style.minWidth = tailDistance + BorderRadius;
        TopElement->Q("TooltipTailTwo")->Style().left = tailDistance - tailWidth;
    }
}

// --- Position ---

void LessonTooltipView::PlaceBubbleAfter(double seconds) {
    // If the bubble were laid out further to the right, its text would have less space.
    bubble->Style().left = 0;
    placement.Cancel();
    placement = bubble->Schedule(*this, [this] { PositionAndAnimateTooltip(); }, seconds * 1000);
}

void LessonTooltipView::PositionAndAnimateTooltip() {
    const TooltipData& tooltip = tooltipData[currentTooltipIndex];
    if (!tooltip.Target || !tooltip.Target->GetPanel()) return DismissCurrentTooltip();
    const Vector2 size = bubble->Box().Size();
    const Vector2 idealPosition = CalculatePosition(tooltip.Corner, CenterOf(*tooltip.Target), size);
    const Vector2 position = KeepOnPage(idealPosition - Vector2{0, tooltip.Rise}, size);
    KeepPointingAtTarget(/*distance*/ idealPosition - position);

    const bool isTooHigh = tooltip.IsPunctuationTooltip() && position.y < PunctuationTopScreenThreshold;
    if (isTooHigh && !bubble->HasClass(ButtonRight)) {
        MoveButtonToSide(tooltip); // makes the bubble less tall, so it has to be laid out and placed again
        return PlaceBubbleAfter(/*seconds*/ 0);
    }
    Appear(tooltip, position);
    LessonEvents::TooltipIndexShown(int(currentTooltipIndex));
}

// Moves the bubble's position as little as possible so that all of the bubble is on the page.
Vector2 LessonTooltipView::KeepOnPage(Vector2 position, Vector2 size) const {
    const Vector2 farthest = bubble->Parent()->Box().Size() - size;
    return {std::clamp(position.x, 0.f, std::max(0.f, farthest.x)),
            std::clamp(position.y, 0.f, std::max(0.f, farthest.y))};
}

// In the coordinates of the bubble's parent. Book pages have their own panels, so this converts between them
// via screen coordinates.
Vector2 LessonTooltipView::CenterOf(const Element& target) const {
    const Ref<Element> parent = bubble->Parent();
    const Vector2 onScreen = target.GetPanel()->ToScreen(target.PanelBox().Center());
    return parent->FromPanel(parent->GetPanel()->FromScreen(onScreen));
}

// If the bubble can't be at its ideal position, its tails and its copies of the page's punctuation marks move
// back by that distance. That keeps the copies on top of the marks on the page.
void LessonTooltipView::KeepPointingAtTarget(Vector2 distance) {
    for (const char* mark : {"TooltipPunctuationLabel", "TooltipPunctuationLabelTwo"})
        TopElement->Q(mark)->Style().translate = distance;
    for (auto& tail : bubble->QAll({}, "lesson__tooltip-tail"))
        tail->Style().translate = Vector2{distance.x, 0};
}

void LessonTooltipView::MoveButtonToSide(const TooltipData& tooltip) {
    bubble->Style().width.Unset();
    TopElement->Q("TooltipTailTwo")->Style().left = tooltip.ExactWidth - TooltipTailWidthPunctuation;
    bubble->AddClass(ButtonRight);
}

// The bubble moves in towards its target. With a punctuation mark, it appears in place.
void LessonTooltipView::Appear(const TooltipData& tooltip, Vector2 position) {
    using enum TooltipCorner;
    const bool pointsDown = tooltip.Corner == Bottom || tooltip.Corner == BottomLeft ||
                            tooltip.Corner == BottomRight || tooltip.Corner == BottomDouble;
    float startOffset = pointsDown ? -AnimationOffset : AnimationOffset;
    if (tooltip.IsPunctuationTooltip()) startOffset = 0;
    bubble->Style().left = position.x;
    Tweens::Between(
        position.y + startOffset, position.y, [bubble = bubble](float y) { bubble->Style().top = y; }, 0.4)
        .SetEase(Ease::OutBack)
        .SetOwner(*bubble);
    UIElementTweenExtensions::TweenFade(bubble, 1, 0.3);
}

Vector2 LessonTooltipView::CalculatePosition(TooltipCorner corner, Vector2 target, Vector2 size) {
    const auto [x, y] = target;
    const auto [w, h] = size;
    switch (corner) {
    case TooltipCorner::TopLeft:
        return {x, y + Padding};
    case TooltipCorner::TopRight:
        return {x - w, y + Padding};
    case TooltipCorner::BottomLeft:
    case TooltipCorner::BottomDouble:
        return {x, y - h - Padding};
    case TooltipCorner::BottomRight:
        return {x - w, y - h - Padding};
    case TooltipCorner::Top:
        return {x - w / 2, y + Padding};
    case TooltipCorner::Bottom:
        return {x - w / 2, y - h - Padding};
    case TooltipCorner::Left:
        return {x + Padding, y - h / 2};
    case TooltipCorner::Right:
        return {x - w - Padding, y - h / 2};
    // The bubble has a copy of the page's punctuation mark next to it. These offsets put the copy on top of
    // the mark on the page.
    case TooltipCorner::PunctuationBottomLeft:
        return {x + 31, y - h - 1.75f};
    case TooltipCorner::PunctuationBottomRight:
        return {x - w - 29, y - h - 1.75f};
    case TooltipCorner::PunctuationBottomDouble:
        return {x - 7, y - h - 28.75f};
    }
    return {};
}
