// Light on a mark in a book's text, with what it means, while all around lies in the dark.
#pragma once

#include "engine/canvas/CanvasButton.h"
#include "older/lessons/LessonActivities.h"
#include "older/lessons/UILessonTaskActivityGrownupDirection.h"

// The panel. Its button tells the owner with "PunctuationSpotlightDeactivatedMsg".
class UIBookPunctuationSpotlight : public Script {
public:
    // Around a place of the world.
    void Setup(Ref<Object> owner, const PunctuationSpotlightData& data, Vector3 charPosition,
               float spotlightWidth);
    void Deactivate() { GetObject()->SetActive(false); }

    const Messages& Handlers() const override;
    void Fields(Archive& archive) override;

private:
    static constexpr float SpotlightPadding = 140;
    static constexpr double CompleteTime = 0.5; // until its button comes

    void Created() override;
    void OnCompleteButtonClicked();

    Ref<UILessonTaskActivityGrownupDirection> grownupDirections;
    Ref<CanvasButton> completeButtonObj;
    Ref<CanvasRect> spotlightPanel;
    Ref<CanvasText> tooltipText;
    Ref<Object> owner;
};

// Shows the panel when a page comes that it hasn't explained yet.
class UIBookPunctuationSpotlightHandler : public Script {
public:
    Event<> OnDismiss;

    void ShowSpotlight() { ShowObjects(true); }
    void SetSeenState(bool seen) { alreadySeen = seen; }
    bool IsInactiveSpotlight() const { return !punctuationSpotlight; } // it has nothing to show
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
    std::vector<Ref<Object>> objsToShow, objsToHide; // while it explains
    bool alreadySeen = false;
};
