// AvatarProfileSlot: an avatar to choose, with the name and lesson of the child who is using it.
#pragma once

#include "engine/canvas/CanvasButton.h"
#include "engine/canvas/CanvasText.h"
#include "engine/draw/Picture.h"

class AvatarProfileSlot : public Script {
public:
    void SetAvatar(const Asset<Picture>& avatar) { childsAvatar->sprite = Sprite(avatar.Shared()); }
    void SetChild(const std::string& name, const std::string& lesson);
    void Select(bool selected); // shows a ring and a check mark
    Ref<CanvasButton> SlotButton() const { return GetObject()->Get<CanvasButton>(); }

    void Fields(Archive& archive) override;

private:
    Ref<CanvasText> childsName, childsLesson;
    Ref<CanvasImage> childsAvatar;
    Ref<Object> selectRing, selectCheckMark;
};
