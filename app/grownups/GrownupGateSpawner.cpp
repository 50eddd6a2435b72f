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
    co_await NextFrame();
    if (gate) {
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

Task<> GrownupGateSpawner::Spawn(Callback passed, Destination destination, std::function<void(Page&)> show,
                                 bool fireCallbackEarly, Callback givenUp) {
    if (!co_await InstantiateGrownupGateInScene()) co_return;
    gate->SetCallback(std::move(passed), fireCallbackEarly);
    gate->SetGivenUpCallback(std::move(givenUp));
    show(gate->PageFor(destination));
}

void GrownupGateSpawner::SpawnGrownupGate(Callback gateSuccessCallback, Destination destination,
                                          bool fireCallbackEarly, Callback givenUp) {
    Spawn(gateSuccessCallback, destination, &Page::ShowGrownupGate, fireCallbackEarly, givenUp).Forget();
}

void GrownupGateSpawner::SpawnSimpleGrownupGate(Callback gateSuccessCallback, Destination destination) {
    Spawn(gateSuccessCallback, destination, &Page::ShowSimpleGrownupGate).Forget();
}

void GrownupGateSpawner::SpawnGrownupGateWithLessonPreview(Callback gateSuccessCallback,
                                                           Destination destination, Lesson lesson,
                                                           Callback givenUp) {
    auto show = [lesson](Page& page) {
        if (lesson.IsOnboarding())
            page.ShowGrownupGateWithGrownupLessonPreview(lesson);
        else
            page.ShowGrownupGateWithLessonPreview(lesson);
    };
    Spawn(gateSuccessCallback, destination, show, false, givenUp).Forget();
}

void GrownupGateSpawner::SpawnGrownupGateWithBookPreview(Callback gateSuccessCallback,
                                                         Destination destination, int unlockLessonIndex,
                                                         Asset<BookDataObjectSO> book) {
    auto show = [=](Page& page) { page.ShowGrownupGateWithBookPreview(unlockLessonIndex, book); };
    Spawn(gateSuccessCallback, destination, show).Forget();
}

void GrownupGateSpawner::SpawnGrownupGateWithGamePreview(Callback gateSuccessCallback,
                                                         Destination destination, int unlockLessonIndex,
                                                         Asset<Picture> previewSprite,
                                                         std::string contentName) {
    auto show = [=](Page& page) {
        page.ShowGrownupGateWithGamePreview(unlockLessonIndex, previewSprite, contentName);
    };
    Spawn(gateSuccessCallback, destination, show).Forget();
}

void GrownupGateSpawner::SpawnGrownupGateWithVideoPreview(Callback gateSuccessCallback,
                                                          Destination destination, int unlockLessonIndex,
                                                          Asset<Picture> previewSprite,
                                                          std::string contentName) {
    auto show = [=](Page& page) {
        page.ShowGrownupGateWithVideoPreview(unlockLessonIndex, previewSprite, contentName);
    };
    Spawn(gateSuccessCallback, destination, show).Forget();
}

void GrownupGateSpawner::SpawnGrownupGateWithFogOfWarPreview(Callback gateSuccessCallback,
                                                             Destination destination,
                                                             Asset<Picture> previewSprite) {
    auto show = [=](Page& page) { page.ShowGrownupGateWithFogOfWarPreview(previewSprite); };
    Spawn(gateSuccessCallback, destination, show, true).Forget();
}
