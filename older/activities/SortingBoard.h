// SortingBoard: cards that are dragged to their places. When all places are taken, those cards glide home
// again that belong elsewhere.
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

    // The first card belongs to the first place, and so on. There may be more cards than places.
    void Begin(int places, const std::vector<Card>& cards);
    void OnUndoButtonClicked(); // all cards go home
    void Say(const std::string& clip);

    // --- For its cards ---

    Ref<UISortingDropTarget> FreePlaceAt(Vector2 worldPoint) const; // none if there is none
    void SortingObjectLockedIn();
    void SortingObjectUnlockedIn() { check.Stop(); }

    const Messages& Handlers() const override;
    void Fields(Archive& archive) override;

private:
    static constexpr float Spacing = 60;

    void Created() override;
    void LateFrame() override;
    Routine ReleaseWrongCards();

    Asset<ObjectTemplate> dropTargetTemplate, sortingTemplate;
    Ref<Object> dropTargetObjsContainer, sortingObjectsContainer; // rows of places, and of homes
    Ref<Object> sortingObjectsCanvas;                             // the cards, above both
    Vector2 cardShape{1, 1};                                      // width and height
    Asset<SoundClip> correctSequenceClip, inCorrectSequenceClip;
    Ref<ParticleSystem> correctSequenceEffect;

    std::vector<Ref<UISortingDropTarget>> dropTargetObjects;
    std::vector<Ref<UISortingObject>> sortingObjects;
    TaskHandle check;
};
