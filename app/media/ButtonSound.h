// ButtonSound: a small button in a text that shows the letters of a sound and plays it.
#pragma once

#include "app/media/GraphemeData.h"
#include "app/media/SoundFileType.h"
#include "app/qvui/UIView.h"

class ButtonSound : public UIView {
public:
    using UIView::UIView;
    static Held<ButtonSound> Instantiate(bool hideOnAwake = false);

    // Throws for a sound without letters.
    void SetButtonStyles(SoundFileType type, bool hideBackground = false, bool dropDown = false);
    // In place of those that always show the sound.
    void ShowLetters(const std::vector<GraphemeData>& letters);

protected:
    void RegisterButtonCallbacks() override;

private:
    SoundFileType soundFileType = SoundFileType::None;
};
