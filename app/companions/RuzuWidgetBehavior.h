// RuzuWidgetBehavior: lets Ruzu act, on the object of her figure: what she is told, and what comes to her
// mind while nobody wants anything. The cards in her pocket have the colours of what there is to do.
#pragma once

#include "app/companions/SuggestedActivitiesDataService.h"
#include "engine/motion/Figure.h"
#include "engine/scene/Script.h"

ENUM(RuzuLoopAnimation, Peekaboo, Wave, Yes, Laugh, Observe)

class RuzuWidgetBehavior : public Script {
public:
    void SetEnableCircle(bool on) { figure->Set("enableCircle", on); }
    void SetEnableBlink(bool on) { figure->Set("enableBlink", on); }
    void SetEnableCards(bool on) { figure->Set("enableCards", on); }
    void SetCardsInHand(bool on) { figure->Set("cardsInHand", on); }
    // Slots are counted from 1 to 5.
    void SetEnableCard(int slot, bool on);
    void SetCardColor(int slot, Color color);
    // Three to five of them. With fewer or more her pocket is empty.
    void SetCardColorsFromActivities(const std::vector<IndexedSuggestedActivity>& activities);

    void TriggerIdle() { FireTrigger("triggerIdle"); }
    void TriggerInitiateRuzu() { FireTrigger("triggerInitRuzu"); }
    void TriggerInitiateCards() { FireTrigger("triggerInitCards"); }
    void TriggerObserve() { FireTrigger("triggerObserve00"); }
    void TriggerLaugh00() { FireTrigger("triggerLaugh00"); }
    void TriggerLaugh01() { FireTrigger("triggerLaugh01"); }
    void TriggerLaugh03() { TriggerLaugh01(); }
    void TriggerNodYes() { FireTrigger("triggerNodYes"); }
    void TriggerNodNo() { FireTrigger("triggerNodNo"); }
    void TriggerPeekaboo() { FireTrigger("triggerPeekABoo"); }
    void TriggerWave() { FireTrigger("triggerWave00"); }
    void TriggerFall() { FireTrigger("triggerFall"); }
    void TriggerLand() { FireTrigger("triggerLand"); }
    void TriggerJump() { FireTrigger("triggerJump"); }

    // Now and then she does something by herself.
    void SetIdleLoopEnabled(bool on);
    void SetPeekabooEnabled(bool on);
    void SuppressAmbientAnimationsFor(double seconds);
    // Somebody has tapped her. Tells whether she answers.
    bool TryTriggerPanelInteractionAnimation();

    void Fields(Archive& archive) override;

private:
    // Moves in any order, each as often as it is listed.
    struct Bag {
        std::vector<RuzuLoopAnimation> pool, left = {};
    };

    void Created() override;
    void FireTrigger(const char* name);
    void RestartIdleLoop();
    Routine RunIdleLoop();
    void PlayNext(Bag& bag);

    Vector2 idleDelayRangeSeconds{8, 12};
    double panelInteractionDebounceSeconds = 1;

    Ref<Figure> figure;
    Bag idleMoves, answers;
    std::optional<RuzuLoopAnimation> last; // the move before: none comes twice running
    bool isIdleLoopEnabled = false;
    TaskHandle idleLoop;
    double isLockedUntil = 0;
};
