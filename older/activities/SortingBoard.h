// SortingBoard: cards to drag to their places. Once all places are filled, misplaced cards glide home.
#pragma once

#include "engine/draw/ParticleSystem.h"
#include "engine/scene/ObjectTemplate.h"
#include "engine/sound/SoundSource.h"
#include "older/activities/UISortingDropTarget.h"
#include "older/activities/UISortingObject.h"

class SortingBoard : public Script {
public:
    struct Card {
        Sprite picture;
        std::string word;
    };
    Event<> Solved;

    // The first card belongs in the first place, and so on. There can be more cards than places.
    void Begin(int places, const std::vector<Card>& cards);
    void OnUndoButtonClicked(); // sends all cards home
    void Say(const std::string& clip);

    // --- Called by its cards ---

    Ref<UISortingDropTarget> FreePlaceAt(Vector2 worldPoint) const; // null if there is none
    void CardPlaced();
    void CardRemoved() { check.Stop(); }

    const Messages& Handlers() const override;
    void Fields(Archive& archive) override;

private:
    static constexpr float Spacing = 60;

    void Created() override;
    void LateFrame() override;
    Routine ReleaseWrongCards();

    Asset<ObjectTemplate> dropTargetTemplate, sortingTemplate;
    Ref<Object> dropTargetObjsContainer, sortingObjectsContainer; // rows of places, and of the cards' homes
    Ref<Object> sortingObjectsCanvas;                             // holds the cards, on top of both
    Vector2 cardShape{1, 1};                                      // width and height
    Asset<SoundClip> correctSequenceClip, inCorrectSequenceClip;
    Ref<ParticleSystem> correctSequenceEffect;

    std::vector<Ref<UISortingDropTarget>> dropTargetObjects;
    std::vector<Ref<UISortingObject>> sortingObjects;
    TaskHandle check; // sends misplaced cards home
};
