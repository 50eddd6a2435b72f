#include "app/qvui/AvatarChoiceView.h"

#include "app/base/ChildDataHelpers.h"
#include "engine/draw/Picture.h"
#include "engine/ui/Button.h"
#include "engine/ui/InlineStyle.h"

void AvatarChoiceView::SetVisualElements() {
    for (int i = 0; i < AvatarCount; ++i) {
        auto avatar = TopElement->Add<Button>();
        avatar->SetName("Avatar" + std::to_string(i));
        avatar->AddClass("avatar");
        avatar->Style().backgroundImage = ChildDataHelpers::GetAvatar(i);
        avatar->Clicked.Add(*this, [this, i] { Tapped(i); });
        avatars.push_back(avatar);
    }
}

void AvatarChoiceView::SetValue(int avatarNumber) {
    value = avatarNumber;
    for (int i = 0; i < AvatarCount; ++i)
        avatars[size_t(i)]->SetClass(StyleClassConsts::AvatarSelected, i == avatarNumber);
}
