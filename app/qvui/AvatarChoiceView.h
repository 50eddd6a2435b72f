// AvatarChoiceView: all avatars, of which a child has one.
//
//     avatars = Make<AvatarChoiceView>(TopElement->Q("Avatars"));
//     avatars->Tapped.Add(*this, [this](int avatarNumber) { avatars->SetValue(avatarNumber); });
#pragma once

#include "app/qvui/UIView.h"

class AvatarChoiceView : public UIView {
public:
    static constexpr int AvatarCount = 12;

    using UIView::UIView;

    int Value() const { return value; }
    void SetValue(int avatarNumber); // none is marked for a number without a picture
    Event<int> Tapped;               // the page decides whether that counts

protected:
    void SetVisualElements() override;

private:
    std::vector<Ref<Element>> avatars;
    int value = 0;
};
