#include "older/profiles/AvatarProfileSlot.h"

COMPONENT(AvatarProfileSlot)

void AvatarProfileSlot::Fields(Archive& archive) {
    EACH_FIELD(archive, childsName, childsLesson, childsAvatar, selectRing, selectCheckMark);
}

void AvatarProfileSlot::SetChild(const std::string& name, const std::string& lesson) {
    childsName->text = name;
    childsLesson->text = lesson;
}

void AvatarProfileSlot::Select(bool selected) {
    selectRing->SetActive(selected);
    selectCheckMark->SetActive(selected);
}
