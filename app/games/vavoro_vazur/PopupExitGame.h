// PopupExitGame: asks, in pictures, whether to leave the game. If the answer is yes, it sends its owner
// ExitGameMsg.
#pragma once

#include "engine/scene/Script.h"
#include "engine/sound/SoundClip.h"

class PopupExitGame : public Script {
public:
    void Show(Ref<Object> owner);
    void OnCloseButtonClicked();
    void OnExitButtonClicked();

    const Messages& Handlers() const override;
    void Fields(Archive& archive) override;

private:
    void Play(const Asset<SoundClip>& clip);

    Ref<Object> popup; // the visible part
    Asset<SoundClip> appearClip, closeClip;
    Ref<Object> popupOwner;
};
