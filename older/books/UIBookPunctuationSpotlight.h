// Explains a punctuation mark in a book, with a spotlight on the mark while everything around it is dark.
#pragma once

#include "engine/canvas/CanvasButton.h"
#include "older/lessons/LessonActivities.h"
#include "older/lessons/UILessonTaskActivityGrownupDirection.h"

// The panel with the explanation. Its button sends "PunctuationSpotlightDeactivatedMsg" to the owner.
class UIBookPunctuationSpotlight : public Script {
public:
    // Lights up an area around a point in the world.
    void Setup(Ref<Object> owner, const PunctuationSpotlightData& data, Vector3 charPosition,
               float spotlightWidth);
    void Deactivate() { GetObject()->SetActive(false); }

    const Messages& Handlers() const override;
    void Fields(Archive& archive) override;

private:
    static constexpr float SpotlightPadding = 140;
    static constexpr double CompleteTime = 0.5; // seconds until the button appears

    void Created() override;
    void OnCompleteButtonClicked();

    Ref<UILessonTaskActivityGrownupDirection> grownupDirections;
    Ref<CanvasButton> completeButtonObj;
    Ref<CanvasRect> spotlightPanel;
    Ref<CanvasText> tooltipText;
    Ref<Object> owner;
};

// Shows the panel when a page has opened, unless the panel has already been seen. SetSeenState(false) lets
// the panel explain another mark.
class UIBookPunctuationSpotlightHandler : public Script {
public:
    Event<> OnDismiss;

    void ShowSpotlight() { ShowObjects(true); }
    void SetSeenState(bool seen) { alreadySeen = seen; }
    bool IsInactiveSpotlight() const { return !punctuationSpotlight; } // whether there's no panel to show
    const Ref<UIBookPunctuationSpotlight>& Panel() const { return punctuationSpotlight; }

    const Messages& Handlers() const override;
    void Fields(Archive& archive) override;

private:
    void ActivateBookPageMsg() {
        if (alreadySeen)
            Dismiss();
        else
            ShowSpotlight();
    }
    void Dismiss();
    void ShowObjects(bool isExplaining);

    Ref<UIBookPunctuationSpotlight> punctuationSpotlight;
    std::vector<Ref<Object>> objsToShow, objsToHide; // while the panel is open
    bool alreadySeen = false;
};
