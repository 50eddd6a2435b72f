#include "app/grownups/GrownupGateSpawner.h"

#include "app/qvui/events/GrownupGateEvents.h"
#include "engine/base/Log.h"
#include "engine/scene/Scenes.h"

static constexpr const char* TemplatePath = "GrownupGate/GrownupGate_QVUI";

void GrownupGateSpawner::Initialize() {
    GrownupGateEvents::ClosedGrownupGate.Add(*this, [this] { DestroyGrownupGate(); });
}

void GrownupGateSpawner::DestroyGrownupGate() {
    if (gate) gate->DestroySelf();
    gate = nullptr;
}

Task<bool> GrownupGateSpawner::InstantiateGrownupGateInScene() {
    DestroyGrownupGate();
    // The old gate's page only leaves the scene at the end of this frame.
    co_await NextFrame();
    if (gate) { // another call was faster
        Log::Error("Grownup gate is already active. Cannot instantiate another grownup gate.");
        co_return false;
    }
    auto page = Resources::Load<ObjectTemplate>(TemplatePath);
    if (!page) {
        Log::Error("The grownup gate cannot be created: there is no template '{}'", TemplatePath);
        co_return false;
    }
    gate = page->Instantiate()->Get<GrownupGateManager>();
    co_return true;
}

Task<> GrownupGateSpawner::Spawn(std::function<void(GrownupGateManager&)> show) {
    if (co_await InstantiateGrownupGateInScene()) show(*gate);
}

void GrownupGateSpawner::SpawnGrownupGate(Callback gateSuccessCallback, Destination destination,
                                          bool fireCallbackEarly) {
    Spawn([=](GrownupGateManager& newGate) {
        newGate.Show(gateSuccessCallback, destination, fireCallbackEarly);
    }).Forget();
}

void GrownupGateSpawner::SpawnSimpleGrownupGate(Callback gateSuccessCallback, Destination destination) {
    Spawn([=](GrownupGateManager& newGate) {
        newGate.ShowSimple(gateSuccessCallback, destination);
    }).Forget();
}

void GrownupGateSpawner::SpawnGrownupGateWithLessonPreview(Callback gateSuccessCallback,
                                                           Destination destination, Lesson lesson) {
    Spawn([=](GrownupGateManager& newGate) {
        if (lesson.IsOnboarding())
            newGate.ShowWithGrownupLessonPreview(gateSuccessCallback, destination, lesson);
        else
            newGate.ShowWithLessonPreview(gateSuccessCallback, destination, lesson);
    }).Forget();
}

void GrownupGateSpawner::SpawnGrownupGateWithBookPreview(Callback gateSuccessCallback,
                                                         Destination destination, int unlockLessonIndex,
                                                         Asset<BookDataObjectSO> book) {
    Spawn([=](GrownupGateManager& newGate) {
        newGate.ShowWithBookPreview(gateSuccessCallback, destination, unlockLessonIndex, book);
    }).Forget();
}

void GrownupGateSpawner::SpawnGrownupGateWithGamePreview(Callback gateSuccessCallback,
                                                         Destination destination, int unlockLessonIndex,
                                                         Asset<Picture> previewSprite,
                                                         std::string contentName) {
    Spawn([=](GrownupGateManager& newGate) {
        newGate.ShowWithGamePreview(gateSuccessCallback, destination, unlockLessonIndex, previewSprite,
                                    contentName);
    }).Forget();
}

void GrownupGateSpawner::SpawnGrownupGateWithVideoPreview(Callback gateSuccessCallback,
                                                          Destination destination, int unlockLessonIndex,
                                                          Asset<Picture> previewSprite,
                                                          std::string contentName) {
    Spawn([=](GrownupGateManager& newGate) {
        newGate.ShowWithVideoPreview(gateSuccessCallback, destination, unlockLessonIndex, previewSprite,
                                     contentName);
    }).Forget();
}

void GrownupGateSpawner::SpawnGrownupGateWithFogOfWarPreview(Callback gateSuccessCallback,
                                                             Destination destination,
                                                             Asset<Picture> previewSprite) {
    Spawn([=](GrownupGateManager& newGate) {
        newGate.ShowWithFogOfWarPreview(gateSuccessCallback, destination, previewSprite);
    }).Forget();
}
