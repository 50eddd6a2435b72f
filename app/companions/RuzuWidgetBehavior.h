// RuzuWidgetBehavior: plays Ruzu's animations, both on request and when she's idle. It belongs on the object
// with her figure. The cards in her pocket have the colors of the activities.
#pragma once

#include "app/companions/SuggestedActivitiesDataService.h"
#include "engine/motion/Figure.h"
#include "engine/scene/Script.h"

ENUM(RuzuLoopAnimation, Peekaboo, Wave, Yes, Laugh, Observe)

class RuzuWidgetBehavior : public Script {
public:
    void SetEnableCircle(bool on) { figure->SetSwitch("enableCircle", on); } // the disc behind Ruzu
    void SetEnableBlink(bool on) { figure->SetSwitch("enableBlink", on); }
    void SetEnableCards(bool on) { figure->SetSwitch("enableCards", on); } // if off, hides all cards
    void SetCardsInHand(bool on) { figure->SetSwitch("cardsInHand", on); } // instead of in her pocket
    // For a single card. Slots are numbered from 1 to 5.
    void SetEnableCard(int slot, bool on);
    void SetCardColor(int slot, Color color);
    // Takes three to five activities. With fewer or more, her pocket is empty.
    void SetCardColorsFromActivities(const std::vector<IndexedSuggestedActivity>& activities);

    void TriggerIdle() { FireTrigger("triggerIdle"); }
    void TriggerInitiateRuzu() { FireTrigger("triggerInitRuzu"); }   // Ruzu arrives
    void TriggerInitiateCards() { FireTrigger("triggerInitCards"); } // cards come out of her pocket
    void TriggerObserve() { FireTrigger("triggerObserve00"); }
    void TriggerLaugh00() { FireTrigger("triggerLaugh00"); }
    void TriggerLaugh01() { FireTrigger("triggerLaugh01"); }
    void TriggerLaugh03() { TriggerLaugh01(); } // has no animation of its own
    void TriggerNodYes() { FireTrigger("triggerNodYes"); }
    void TriggerNodNo() { FireTrigger("triggerNodNo"); }
    void TriggerPeekaboo() { FireTrigger("triggerPeekABoo"); }
    void TriggerWave() { FireTrigger("triggerWave00"); }
    void TriggerFall() { FireTrigger("triggerFall"); }
    void TriggerLand() { FireTrigger("triggerLand"); }
    void TriggerJump() { FireTrigger("triggerJump"); }

    // Plays an idle animation every now and then.
    void SetIdleLoopEnabled(bool on);
    void SetPeekabooEnabled(bool on);                  // as one of the idle animations
    void SuppressAmbientAnimationsFor(double seconds); // idle animations and responses to taps
    // Call this for a tap on Ruzu. Returns whether she responds.
    bool TryTriggerPanelInteractionAnimation();

    void Fields(Archive& archive) override;

private:
    // A pool of animations, played in random order, over and over. One that's in the pool twice is played
    // twice as often.
    struct ShuffledAnimations {
        std::vector<RuzuLoopAnimation> pool, remaining = {};
    };

    void Created() override;
    void FireTrigger(const char* name);
    void RestartIdleLoop();
    Routine RunIdleLoop();
    void PlayNext(ShuffledAnimations& animations);
    void Refill(ShuffledAnimations& animations) const;

    Vector2 idleDelayRangeSeconds{8, 12};
    double panelInteractionDebounceSeconds = 1;

    Ref<Figure> figure;
    ShuffledAnimations idleAnimations, responses;
    std::optional<RuzuLoopAnimation> previousAnimation; // a reshuffled pool never begins with it
    bool isIdleLoopEnabled = false;
    TaskHandle idleLoop;
    double suppressedUntil = 0;
};
