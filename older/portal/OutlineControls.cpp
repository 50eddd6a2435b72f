#include "older/portal/OutlineControls.h"

#include "engine/draw/Picture.h"
#include "engine/ui/LayoutTemplate.h"

namespace QVUI::Controls {

static const Color ink{34 / 255.f, 23 / 255.f, 80 / 255.f};

static void SetAll(auto value, auto... properties) { ((properties = value), ...); }
static void SetCircle(const Ref<Element>& element, int diameter) {
    auto style = element->Style();
    SetAll(Length(float(diameter)), style.width, style.height);
    SetAll(Length(float(diameter / 2)), style.borderTopLeftRadius, style.borderTopRightRadius,
           style.borderBottomLeftRadius, style.borderBottomRightRadius);
}

template <class Base> void CircleOutline<Base>::Initialize() {
    Base::Initialize();
    auto style = this->Style();
    SetAll(Length(0), style.paddingLeft, style.paddingTop, style.paddingRight, style.paddingBottom);
    style.justifyContent = FlexAlign::Center;
    style.flexShrink = 0;
    icon = this->template Add<Element>();
    icon->SetName("Icon");
    icon->Style().alignSelf = FlexAlign::Center;
    icon->Style().flexShrink = 0;
    icon->SetTakesHits(false); // taps go to the control itself
    const bool isButton = std::is_same_v<Base, Button>;
    SetBorderEnabled(!isButton);
    Fit();
}

template <class Base> void CircleOutline<Base>::Fields(Archive& archive) {
    Base::Fields(archive);
    Set(archive, "icon-sprite", this, &CircleOutline::SetIconSprite);
    Set(archive, "border-enabled", this, &CircleOutline::SetBorderEnabled);
    Set(archive, "size", this, &CircleOutline::SetSize);
    Set(archive, "border-width", this, &CircleOutline::SetBorderWidth);
}

template <class Base> void CircleOutline<Base>::SetBorderEnabled(bool on) {
    auto style = this->Style();
    SetAll(on ? ink : Color::Clear(), style.backgroundColor, style.borderLeftColor, style.borderTopColor,
           style.borderRightColor, style.borderBottomColor);
}
template <class Base> void CircleOutline<Base>::SetSize(int points) {
    size = points;
    Fit();
}
template <class Base> void CircleOutline<Base>::SetBorderWidth(int points) {
    borderWidth = std::max(0, points);
    Fit();
}

template <class Base> void CircleOutline<Base>::Fit() {
    auto style = this->Style();
    SetAll(float(borderWidth), style.borderLeftWidth, style.borderTopWidth, style.borderRightWidth,
           style.borderBottomWidth);
    // Negative margins keep the ring out of the layout.
    SetAll(Length(-float(borderWidth)), style.marginLeft, style.marginTop, style.marginRight,
           style.marginBottom);
    SetCircle(this, size + 2 * borderWidth);
    SetCircle(icon, size);
}

template class CircleOutline<Element>;
template class CircleOutline<Button>;

void CircleOutlineButton::Fields(Archive& archive) {
    CircleOutline::Fields(archive);
    archive("index", Index);
}

void ProfileButton::Initialize() {
    Button::Initialize();
    auto style = Style();
    SetAll(Length(0), style.paddingLeft, style.paddingTop, style.paddingRight, style.paddingBottom);
    style.alignItems = FlexAlign::Center;
    SetBypassLeftMargin(false); // keeps a distance from the button on its left

    circleOutlineIcon = Add<CircleOutlineIcon>();
    circleOutlineIcon->SetName("Avatar");
    checkmark = circleOutlineIcon->Icon()->Add<Element>();
    auto mark = checkmark->Style();
    mark.position = PositionStyle::Absolute;
    SetAll(Length(28), mark.width, mark.height);
    mark.right = -5;
    mark.top = -6;
    mark.backgroundImage = Resources::Load<Picture>("UI/Textures/checkmark");

    childLabel = Add<Label>("{childName}");
    childLabel->SetName("ChildName");
    childLabel->AddClass("small");
    auto text = childLabel->Style();
    text.fontWeight = FontWeight::Bold;
    text.color = ink;
    text.marginTop = 4;
    for (auto& part : Children()) part->SetTakesHitsInTree(false);
}

void ProfileButton::Fields(Archive& archive) {
    Button::Fields(archive);
    Set(archive, "child-name", this, &ProfileButton::SetChildName);
    Set(archive, "child-avatar", this, &ProfileButton::SetChildAvatar);
    Set(archive, "is-active", this, &ProfileButton::SetIsActive);
    Set(archive, "bypass-left-margin", this, &ProfileButton::SetBypassLeftMargin);
}

void ProfileButton::SetIsActive(bool on) {
    circleOutlineIcon->SetBorderEnabled(on);
    checkmark->SetDisplayed(on);
}

} // namespace QVUI::Controls

CONTROL(QVUI::Controls::CircleOutlineIcon)
CONTROL(QVUI::Controls::CircleOutlineButton)
CONTROL(QVUI::Controls::ProfileButton)
