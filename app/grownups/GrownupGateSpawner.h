// GrownupGateSpawner: puts the gate before what only a grown-up may open, over whatever scene is there:
//
//     GrownupGateSpawner::I().SpawnGrownupGate([this] { OpenSettings(); },
//                                              GrownupGateAnalyticsDestination::GrownupPanelOpen, false);
//
// The callback runs after a pass and at no other time. A new gate takes the place of an open one.
#pragma once

#include "app/grownups/GrownupGateManager.h"
#include "engine/base/Singletons.h"

class GrownupGateSpawner : public Kept {
public:
    using Callback = GrownupGateManager::Callback;
    using Destination = GrownupGateAnalyticsDestination;

    static GrownupGateSpawner& I() { return Single<GrownupGateSpawner>(); }

    // Early callbacks run as the gate begins to close, all others once it has closed.
    void SpawnGrownupGate(Callback gateSuccessCallback, Destination destination, bool fireCallbackEarly);
    void SpawnSimpleGrownupGate(Callback gateSuccessCallback, Destination destination);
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
    // Early, so that the map shows itself behind the sheet.
    void SpawnGrownupGateWithFogOfWarPreview(Callback gateSuccessCallback, Destination destination,
                                             Asset<Picture> previewSprite);

    Task<bool> InstantiateGrownupGateInScene(); // whether there is a new gate
    void DestroyGrownupGate();
    Ref<GrownupGateManager> Gate() const { return gate; } // none if none is open

protected:
    void Initialize() override;

private:
    Task<> Spawn(std::function<void(GrownupGateManager&)> show);

    Ref<GrownupGateManager> gate;
};
