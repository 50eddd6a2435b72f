// GrownupGateController: the gate's page. If the gate is about the map's fog, a rainbow covers everything
// behind its sheet.
#pragma once

#include "app/curriculum/LessonSequenceSO.h"
#include "app/grownups/GrownupGateView.h"
#include "app/qvui/RainbowTransitionView.h"
#include "app/qvui/UIController.h"

class GrownupGateController : public UIController {
public:
    using UIController::UIController;

    void ShowGrownupGate();
    void ShowSimpleGrownupGate();
    void ShowGrownupGateWithLessonPreview(const Lesson& lesson);
    void ShowGrownupGateWithGrownupLessonPreview(const Lesson& lesson);
    void ShowGrownupGateWithBookPreview(int unlockLessonIndex, const Asset<BookDataObjectSO>& book);
    void ShowGrownupGateWithGamePreview(int unlockLessonIndex, const Asset<Picture>& previewSprite,
                                        const std::string& contentName);
    void ShowGrownupGateWithVideoPreview(int unlockLessonIndex, const Asset<Picture>& previewSprite,
                                         const std::string& contentName);
    void ShowGrownupGateWithFogOfWarPreview(const Asset<Picture>& previewSprite);

protected:
    void InstantiateViews() override;

private:
    Task<> WaitThenEngageRainbowTakeover();
    void RemoveRainbowTransition() { rainbow->DisengageRainbowTakeover().Forget(); }

    Held<GrownupGateView> gate;
    Held<RainbowTransitionView> rainbow;
};
