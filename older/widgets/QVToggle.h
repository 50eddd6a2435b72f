// QVToggle: an option that can be turned on or off, independently of others in its QVToggleGroup.
#pragma once

#include "older/widgets/QVButton.h"

class QVToggle : public Script, public IQVButton {
public:
    bool IsActive = false;
    Ref<CanvasButton> Button() const { return GetObject()->Get<CanvasButton>(); }
    Ref<CanvasText> Text() const { return GetObject()->GetBelow<CanvasText>(); }

    void SetButtonEnabled() override { Button()->interactable = true; }
    void SetButtonDisabled() override { Button()->interactable = false; }
    void SetButtonSelected() override { Set(true); }
    void SetButtonDeselected() override { Set(false); }

    void Fields(Archive& archive) override;

private:
    void Created() override { Text()->color = defaultTextColor; }
    void Set(bool on);

    std::string buttonID;
    Ref<CanvasImage> toggleImage;
    Color defaultTextColor, activeTextColor;
    Sprite defaultToggleBackground, activeToggleBackground;
    bool playToggleSound = true;
};

class QVToggleGroup : public Script {
public:
    void ToggleClicked(const Ref<QVToggle>& toggle);
    std::vector<int> GetSelectedIDs() const; // 1 for each toggle that's on, otherwise 0, in tree order

private:
    void Started() override;
};
