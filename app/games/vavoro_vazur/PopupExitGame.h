// PopupExitGame: asks whether to leave the game, in pictures. Its owner hears ExitGameMsg.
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

    Ref<Object> popup; // what is shown
    Asset<SoundClip> appearClip, closeClip;
    Ref<Object> popupOwner;
};
