// Round pictures with a ring, and buttons with them for children's profiles. They don't need a style sheet:
//
//     <QVUI.Controls.CircleOutlineButton icon-sprite="Characters/Min" index="2" border-enabled="true"/>
#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/InlineStyle.h"
#include "engine/ui/Label.h"

namespace QVUI::Controls {

// The ring is drawn outside the picture's layout box.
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
    int Index = -1; // set by the page, which numbers the pictures

    void Fields(Archive& archive) override;
};

// A child's picture above the name. The current child has a ring and a check mark.
class ProfileButton : public Button {
public:
    void SetChildName(const std::string& name) { childLabel->SetText(name); }
    void SetChildAvatar(const Sprite& avatar) { circleOutlineIcon->SetIconSprite(avatar); }
    void SetIsActive(bool on);
    void SetBypassLeftMargin(bool on) { Style().marginLeft = on ? 0 : 24; } // on for the first in a row

    std::string ChildId, ChildGender; // for the page; the button doesn't use them

    void Fields(Archive& archive) override;

protected:
    void Initialize() override;

private:
    Ref<CircleOutlineIcon> circleOutlineIcon;
    Ref<Element> checkmark;
    Ref<Label> childLabel;
};

} // namespace QVUI::Controls
