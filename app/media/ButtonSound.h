// ButtonSound: a small button within text that shows a sound's letters and plays the sound.
#pragma once

#include "app/media/GraphemeData.h"
#include "app/media/SoundFileType.h"
#include "app/qvui/UIView.h"

class ButtonSound : public UIView {
public:
    using UIView::UIView;
    static Held<ButtonSound> Instantiate(bool hideOnAwake = false);

    // `dropDown` hides the outline, for buttons outside a text box. Throws if the sound has no letters.
    void SetButtonStyles(SoundFileType type, bool hideBackground = false, bool dropDown = false);
    // Shows these letters instead of the sound's usual ones.
    void ShowLetters(const std::vector<GraphemeData>& letters);

protected:
    void RegisterButtonCallbacks() override;

private:
    SoundFileType soundFileType = SoundFileType::None;
};
