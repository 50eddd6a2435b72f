#include "app/games/vavoro_vazur/PopupExitGame.h"

#include "engine/sound/SoundSource.h"

COMPONENT(PopupExitGame)

void PopupExitGame::Fields(Archive& archive) { EACH_FIELD(archive, popup, appearClip, closeClip); }

const Messages& PopupExitGame::Handlers() const {
    static const Messages all{{"OnCloseButtonClicked", &PopupExitGame::OnCloseButtonClicked},
                              {"OnExitButtonClicked", &PopupExitGame::OnExitButtonClicked}};
    return all;
}

void PopupExitGame::Play(const Asset<SoundClip>& clip) { GetObject()->Get<SoundSource>()->PlayOnce(clip); }

void PopupExitGame::Show(Ref<Object> owner) {
    popupOwner = owner;
    Play(appearClip);
    popup->SetActive(true);
}

void PopupExitGame::OnCloseButtonClicked() {
    Play(closeClip);
    popup->SetActive(false);
}

void PopupExitGame::OnExitButtonClicked() {
    if (popupOwner) popupOwner->Send("ExitGameMsg", 0);
    OnCloseButtonClicked();
}
