// GrownupGateSpawner: shows the gate before anything that only a grown-up may open, in any scene:
//
//     GrownupGateSpawner::I().SpawnGrownupGate([this] { OpenSettings(); },
//                                              GrownupGateAnalyticsDestination::GrownupPanelOpen, false);
//
// The callback runs only if a grown-up passes. A new gate replaces an open one.
#pragma once

#include "app/grownups/GrownupGateManager.h"
#include "engine/base/Singletons.h"

class GrownupGateSpawner : public Kept {
public:
    using Callback = GrownupGateManager::Callback;
    using Destination = GrownupGateAnalyticsDestination;

    static GrownupGateSpawner& I() { return Single<GrownupGateSpawner>(); }

    // Early callbacks run when the gate starts to close, all others once it has closed.
    void SpawnGrownupGate(Callback gateSuccessCallback, Destination destination, bool fireCallbackEarly);
    // Asks for numbers from 1 to 9 instead of larger ones.
    void SpawnSimpleGrownupGate(Callback gateSuccessCallback, Destination destination);

    // These show what the gate unlocks. unlockLessonIndex is the lesson that would unlock it for the child.
    void SpawnGrownupGateWithLessonPreview(Callback gateSuccessCallback, Destination destination,
                                           Lesson lesson);
    void SpawnGrownupGateWithBookPreview(Callback gateSuccessCallback, Destination destination,
                                         int unlockLessonIndex, Asset<BookDataObjectSO> book);
    void SpawnGrownupGateWithGamePreview(Callback gateSuccessCallback, Destination destination,
                                         int unlockLessonIndex, Asset<Picture> previewSprite,
                                         std::string contentName);
    void SpawnGrownupGateWithVideoPreview(Callback gateSuccessCallback, Destination destination,
                                          int unlockLessonIndex, Asset<Picture> previewSprite,
                                          std::string contentName);
    // Calls back early, so that the map appears behind the sheet.
    void SpawnGrownupGateWithFogOfWarPreview(Callback gateSuccessCallback, Destination destination,
                                             Asset<Picture> previewSprite);

    // Creates the gate for the functions above, and returns whether there is a new one.
    Task<bool> InstantiateGrownupGateInScene();
    void DestroyGrownupGate();
    Ref<GrownupGateManager> Gate() const { return gate; } // null if no gate is open

protected:
    void Initialize() override;

private:
    Task<> Spawn(std::function<void(GrownupGateManager&)> show);

    Ref<GrownupGateManager> gate;
};
