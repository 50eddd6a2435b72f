// AvatarChoiceView: shows all avatars so that one can be chosen for a child.
//
//     avatars = Make<AvatarChoiceView>(TopElement->Q("Avatars"));
//     avatars->Tapped.Add(*this, [this](int avatarNumber) { avatars->SetValue(avatarNumber); });
#pragma once

#include "app/qvui/UIView.h"

class AvatarChoiceView : public UIView {
public:
    static constexpr int AvatarCount = 12;

    using UIView::UIView;

    int Value() const { return value; } // an avatar's number, from 0; also 0 before any choice
    void SetValue(int avatarNumber);    // marks none if the number has no picture
    Event<int> Tapped;                  // the page decides what to do with the tap

protected:
    void SetVisualElements() override;

private:
    std::vector<Ref<Element>> avatars;
    int value = 0;
};
