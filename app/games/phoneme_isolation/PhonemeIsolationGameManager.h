// PhonemeIsolationGameManager: a party where gifts are sorted by a sound in their words. Once three boxes are
// full, they're opened and the next party begins, until the child leaves.
#pragma once

#include "app/canvas_widgets/UICrossTransition.h"
#include "app/game_kit/Colors.h"
#include "app/game_kit/GameVisit.h"
#include "app/games/phoneme_isolation/ConveyorBelt.h"
#include "app/games/phoneme_isolation/Envelope.h"
#include "app/games/phoneme_isolation/PhonemeWords.h"
#include "app/games/phoneme_isolation/PresentationManager.h"
#include "app/games/phoneme_isolation/UIGiftboxScoreboard.h"
#include "app/games/phoneme_isolation/UISelectionCard.h"
#include "app/games/phoneme_isolation/UISoundButton.h"
#include "engine/sound/SoundSource.h"

class PhonemeIsolationGameManager : public Script {
public:
    // --- Used by gifts and boxes ---

    PhonemePosition SoundPosition() const { return phonemePosition; } // where in the words to listen
    Ref<GiftBox> CurrentGiftBox() const { return giftBoxes.empty() ? nullptr : giftBoxes.back(); }
    Ref<PresentationManager> Presentation() const { return presentation; }
    bool IsConveyorBeltMoving() const { return isConveyorBeltMoving; }
    void OnGiftDragged() { handTimer = -HandDelay; } // the next hint takes twice as long
    void OnWrongGiftDraggedToGiftbox();
    void RemoveGift(Ref<Gift> gift); // called when the gift has left the belt
    void OnGiftStored(Ref<Gift> gift);

    void OnNarrationAudioStart();
    void OnNarrationAudioEnd();
    bool IsNarrating() const { return narrations > 0; }

    void Fields(Archive& archive) override;

private:
    static constexpr int ScoreGoal = 3; // boxes
    static constexpr double GreetingDuration = 9, GiftboxDelay = 10, HoverOutDuration = 1, WrongGiftDelay = 2,
                            CelebrationDuration = 6, HandDelay = 10; // seconds
    static constexpr float SpawnFrequencyMultiplier = 5;

    void Started() override;
    void Frame() override;

    void OnSelectionButtonPressed(PhonemePosition position);
    void OpenParty();
    Routine PlayGame();
    void InitializeGame();
    Routine FillGiftBox();
    Ref<GiftBox> InitializeGiftbox();
    Routine HoverOutGame(); // everything used for sorting floats off the screen
    Routine Celebrate();

    void UpdateGifts(); // stops or restarts the gifts with the belt
    void SpawnGift();   // does nothing until the next gift is due
    PhonemeWords::Words WordsOnBelt() const;
    void ShowHint();
    void HandleTestKeys();

    bool IsOnSelectionScreen() const { return selection->IsActiveSelf(); }
    void OnBackButtonPressed();
    void StopGame();
    void ClearGame();

    std::map<PhonemePosition, Ref<UISelectionCard>> selectionCards;
    Ref<Object> selection, game;
    Ref<Object> pieces; // parent of the gifts and boxes
    Ref<CharacterColorCollection> giftBoxColors;
    Ref<Object> giftBoxSpawner, giftBoxAnchor;
    Asset<ObjectTemplate> giftTemplate, giftBoxTemplate;
    std::vector<std::string> characters; // the looks the host can have
    Ref<Figure> host;
    Ref<ConveyorBelt> conveyorBelt;
    Ref<Animator> hand; // shows how to drag a gift
    Ref<Envelope> envelope;
    Ref<UISoundButton> soundButton;
    Ref<UIGiftboxScoreboard> scoreboard;
    Ref<PresentationManager> presentation;
    Ref<Animator> balloons;
    Ref<UICrossTransition> transition;
    Ref<CanvasButton> backButton;
    Ref<SoundSource> backgroundMusic;
    float spawnFrequency = 0; // despite the name, the seconds between gifts, before the multiplier

    GameVisit visit{"party_time"};
    PhonemePosition phonemePosition = PhonemePosition::Beginning;
    PhonemeWords words;
    std::vector<Ref<Gift>> gifts; // on or near the belt
    std::vector<Ref<GiftBox>> giftBoxes;
    int characterIndex = -1; // the host's look in this party; -1 before the first one
    int narrations = 0;      // how many are playing
    bool isConveyorBeltMoving = false;
    double spawnTimer = 0, handTimer = 0;
};

// While one exists, somebody is speaking: the belt stops and the host moves his mouth.
class Narration {
public:
    explicit Narration(Ref<PhonemeIsolationGameManager> ownManager) : manager(ownManager) {
        manager->OnNarrationAudioStart();
    }
    Narration(const Narration&) = delete;
    Narration& operator=(const Narration&) = delete;
    ~Narration() {
        if (manager) manager->OnNarrationAudioEnd();
    }

private:
    Ref<PhonemeIsolationGameManager> manager;
};
