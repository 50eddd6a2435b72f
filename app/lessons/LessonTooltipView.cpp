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
static constexpr float MinWidthDoubleTail = 245; // if it's any narrower, the button covers the text
static constexpr float AnimationOffset = 40;
static constexpr float SecondMarkOffset = -10; // relative to the first mark in the style sheet
static constexpr float PunctuationAdditionalDoubleWidth = 14, PunctuationTopScreenThreshold = 32;
static constexpr float DefaultPunctuationFontSize = 24;
static constexpr float MarkSpot = 34; // width and height, as in the style sheet

static constexpr const char* ButtonRight = "lesson__tooltip--button-right";

Held<LessonTooltipView> LessonTooltipView::Instantiate() {
    auto root = Resources::Load<LayoutTemplate>("Layouts/Components/Tooltip")->Instantiate();
    root->SetName("TooltipTemplate");
    root->AddClass(StyleClassConsts::Fullscreen);
    return Make<LessonTooltipView>(root, true);
}

void LessonTooltipView::RegisterButtonCallbacks() {
    TopElement->Q<Button>("TooltipConfirmButton")->Clicked.Add(*this, [this] { DismissCurrentTooltip(); });
    LessonEvents::DismissCurrentTooltip.Add(*this, [this] { DismissCurrentTooltip(); });
    // Rotating the device moves the target.
    TopElement->On<GeometryChanged>(*this, [this](GeometryChanged&) {
        if (!IsHidden() && bubble->Resolved().opacity > 0) PlaceIn(0);
    });
    // Centers each mark in its label, no matter where the font draws it.
    for (const char* name : {"TooltipPunctuationLabel", "TooltipPunctuationLabelTwo"}) {
        auto label = TopElement->Q<Label>(name);
        label->On<TextLaidOut>(*this, [label](TextLaidOut& event) {
            for (auto& quad : event.quads) {
                const Vector2 middle = (quad[0] + quad[2]) * 0.5f;
                for (Vector2& corner : quad)
                    corner = corner + label->Box().Size() * 0.5f - middle - event.place;
            }
        });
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
    if (++currentTooltipIndex < tooltipData.size())
        RenderNextTooltip(0);
    else
        Close();
}

void LessonTooltipView::ForceCloseTooltip() {
    if (!IsHidden()) Close();
}

void LessonTooltipView::Close() {
    placing.Pause();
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
    if (text.empty() || !tooltip.Target) return DismissCurrentTooltip();
    TopElement->Q<Label>("TooltipLabel")->SetText(text);
    Shape(tooltip);

    Tweens::Stop(*bubble);
    bubble->Style().opacity = 0;
    Show();
    PlaceIn(delaySeconds);
}

void LessonTooltipView::Shape(const TooltipData& tooltip) {
    ShowPunctuation(tooltip);
    SetWidth(tooltip);
    for (const std::string& name : bubble->Classes())
        if (name.starts_with("lesson__tooltip--")) bubble->RemoveClass(name);
    bubble->SetClass("lesson__tooltip--punctuation", tooltip.IsPunctuationTooltip());
    if (const std::string corner = CornerClass(tooltip); !corner.empty())
        bubble->AddClass("lesson__tooltip--" + corner);
}

void LessonTooltipView::ShowPunctuation(const TooltipData& tooltip) {
    TopElement->Q("TooltipScrim")->SetClass("lesson__tooltip-scrim--visible", tooltip.IsPunctuationTooltip());
    for (const char* name : {"TooltipPunctuationLabel", "TooltipPunctuationLabelTwo"}) {
        auto label = TopElement->Q<Label>(name);
        const std::string mark = tooltip.IsPunctuationTooltip() ? tooltip.PunctuationCharacter : "";
        const float size =
            tooltip.PunctuationFontSize < 1 ? DefaultPunctuationFontSize : float(tooltip.PunctuationFontSize);
        // No wider than the mark, so that the letter before it stays readable.
        const float width = label->MeasureText(mark, size).x;
        auto style = label->Style();
        style.fontSize = size;
        style.width = width;
        style.marginLeft = (MarkSpot - width) / 2;
        // In the first books, tall marks are larger than MarkSpot.
        const bool isHigh = mark == "!" || mark == "?";
        const float height = isHigh ? std::max(MarkSpot, size * 1.1f) : MarkSpot;
        style.height = height;
        label->SetOffset({0, (MarkSpot - height) / 2, 0});
        label->SetText(mark);
    }
}

// A bubble with two pointers is as wide as the distance between them.
void LessonTooltipView::SetWidth(const TooltipData& tooltip) {
    const float exact = tooltip.ExactWidth;
    const bool isDoubleMark = tooltip.Corner == TooltipCorner::PunctuationBottomDouble;
    auto style = bubble->Style();
    auto secondTail = TopElement->Q("TooltipTailTwo")->Style();
    style.width.Unset();
    style.minWidth.Unset();
    style.maxWidth.Unset();
    secondTail.left.Unset();
    TopElement->Q("TooltipPunctuationLabelTwo")->Style().left = exact + SecondMarkOffset;
    if (exact >= MinWidthDoubleTail) {
        style.width = exact + (isDoubleMark ? PunctuationAdditionalDoubleWidth : 0);
        style.maxWidth = Length();
    } else if (exact >= 0) {
        style.minWidth = exact + BorderRadius;
        secondTail.left = exact - (isDoubleMark ? TooltipTailWidthPunctuation : TooltipTailWidth);
    }
}

// --- Position ---

void LessonTooltipView::PlaceIn(double seconds) {
    bubble->Style().left = 0; // first gives the text the full width
    placing.Pause();
    placing = bubble->Schedule(*this, [this] { PositionAndAnimateTooltip(); }, seconds * 1000);
}

void LessonTooltipView::PositionAndAnimateTooltip() {
    const TooltipData& tooltip = tooltipData[currentTooltipIndex];
    const Ref<Element> parent = bubble->Parent();
    if (!tooltip.Target || !tooltip.Target->GetPanel()) return DismissCurrentTooltip();
    const Vector2 size = bubble->Box().Size();
    // Book pages have their own panels, so this converts between them via screen coordinates.
    const Vector2 onScreen = tooltip.Target->GetPanel()->ToScreen(tooltip.Target->PanelBox().Center());
    const Vector2 target = parent->FromPanel(parent->GetPanel()->FromScreen(onScreen));
    const Vector2 room = parent->Box().Size() - size;
    const Vector2 wanted = CalculatePosition(tooltip.Corner, target, size);
    const Vector2 end = {std::clamp(wanted.x, 0.f, std::max(0.f, room.x)),
                         std::clamp(wanted.y - tooltip.Rise, 0.f, std::max(0.f, room.y))};
    // The bubble's mark stays on top of the page's, even if the bubble has to move.
    for (const char* mark : {"TooltipPunctuationLabel", "TooltipPunctuationLabelTwo"})
        TopElement->Q(mark)->Style().translate = wanted - end;
    for (auto& tail : bubble->QAll({}, "lesson__tooltip-tail"))
        tail->Style().translate = Vector2{wanted.x - end.x, 0}; // keeps pointing at the target

    if (tooltip.IsPunctuationTooltip() && end.y < PunctuationTopScreenThreshold &&
        !bubble->HasClass(ButtonRight)) { // moves the button to the side to make the bubble less tall
        bubble->Style().width.Unset();
        TopElement->Q("TooltipTailTwo")->Style().left = tooltip.ExactWidth - TooltipTailWidthPunctuation;
        bubble->AddClass(ButtonRight);
        return PlaceIn(0);
    }

    // The bubble moves in towards its target. With a punctuation mark, it appears in place.
    const bool pointsDown =
        CornerClass(tooltip).starts_with("bottom") || tooltip.Corner == TooltipCorner::Bottom;
    float start = pointsDown ? -AnimationOffset : AnimationOffset;
    if (tooltip.IsPunctuationTooltip()) start = 0;
    bubble->Style().left = end.x;
    Tweens::Between(
        end.y + start, end.y, [bubble = bubble](float value) { bubble->Style().top = value; }, 0.4)
        .SetEase(Ease::OutBack)
        .SetOwner(*bubble);
    UIElementTweenExtensions::TweenFade(bubble, 1, 0.3);
    LessonEvents::TooltipIndexShown(int(currentTooltipIndex));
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
    case TooltipCorner::PunctuationBottomLeft:
        return {x + 31, y - h - 1.75f};
    case TooltipCorner::PunctuationBottomRight:
        return {x - w - 29, y - h - 1.75f};
    case TooltipCorner::PunctuationBottomDouble:
        return {x - 7, y - h - 28.75f};
    }
    return {};
}
