// StickerLetter: a slot in the sticker book, and the word stuck there. It says its word when tapped.
#pragma once

#include "app/game_kit/TapPause.h"
#include "engine/canvas/CanvasImage.h"
#include "engine/scene/Script.h"

class StickerLetter : public Script {
public:
    void SetSticker(const std::string& shownWord);
    bool IsOccupied() const { return !word.empty(); }
    void OnStickerLetterClicked();
    void Complete() { tapPause = {}; } // lets the sticker be tapped again at once
    void Bounce();

    const Messages& Handlers() const override;
    void Fields(Archive& archive) override;

private:
    static constexpr float BusyTime = 1; // seconds until it can be tapped again

    void IngoreUserInputMsg(bool on) { ignoreInput = on; }

    Ref<CanvasImage> stickerObj;
    std::string word;
    bool ignoreInput = false;
    TapPause tapPause;
};
