// Round pictures with a ring, and children's profiles made of them. They bring their look with them:
//
//     <QVUI.Controls.CircleOutlineButton icon-sprite="Characters/Min" index="2" border-enabled="true"/>
#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/InlineStyle.h"
#include "engine/ui/Label.h"

namespace QVUI::Controls {

// The ring lies outside of the place that the picture takes in the layout.
template <class Base> class CircleOutline : public Base {
public:
    void SetIconSprite(const Sprite& sprite) { icon->Style().backgroundImage = sprite; }
    void SetBorderEnabled(bool on);
    void SetSize(int points);
    void SetBorderWidth(int points);
    Ref<Element> Icon() const { return icon; }

    void Fields(Archive& archive) override;

protected:
    void Initialize() override;

private:
    void Fit();

    Ref<Element> icon;
    int size = 74, borderWidth = 4;
};

class CircleOutlineIcon : public CircleOutline<Element> {};

class CircleOutlineButton : public CircleOutline<Button> {
public:
    int Index = -1; // for the page, which counts them

    void Fields(Archive& archive) override;
};

// A child's picture, ringed and checked unless another child is learning now, over the name.
class ProfileButton : public Button {
public:
    void SetChildName(const std::string& name) { childLabel->SetText(name); }
    void SetChildAvatar(const Sprite& avatar) { circleOutlineIcon->SetIconSprite(avatar); }
    void SetIsActive(bool on);
    void SetBypassLeftMargin(bool on) { Style().marginLeft = on ? 0 : 24; }

    std::string ChildId, ChildGender; // for the page

    void Fields(Archive& archive) override;

protected:
    void Initialize() override;

private:
    Ref<CircleOutlineIcon> circleOutlineIcon;
    Ref<Element> checkmark;
    Ref<Label> childLabel;
};

} // namespace QVUI::Controls
