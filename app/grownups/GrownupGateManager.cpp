#include "app/grownups/GrownupGateManager.h"

#include "app/engagement/AnalyticsManager.h"
#include "app/qvui/ThemeManager.h"
#include "app/qvui/events/GrownupGateEvents.h"
#include "app/shell/CameraManager.h"
#include "app/shell/HapticService.h"
#include "engine/sound/SoundSource.h"

COMPONENT(GrownupGateManager)

using Events = GrownupGateEvents;

void GrownupGateManager::Fields(Archive& archive) {
    EACH_FIELD(archive, mainDocument, numberButtonSounds, closeButtonSound, successSound, failedSound);
}

void GrownupGateManager::Created() {
    ThemeManager::KeepFittedToScreen(mainDocument);
    Events::EnteredIncorrectInput.Add(*this, [this] { PlaySound(failedSound); });
    Events::EnteredCorrectInput.Add(*this, [this] { PlaySound(successSound); });
    Events::TappedNumberButton.Add(*this,
                                   [this](int step) { PlaySound(numberButtonSounds.at(size_t(step))); });
    Events::TappedCloseButton.Add(*this, [this] { PlaySound(closeButtonSound); });
    Events::HapticRequested.Add(*this, &PlayHaptic);
    Events::ClosingGrownupGatePassed.Add(*this, [this] {
        if (runsCallbackBeforeClosing) RunCallback();
    });
    Events::ClosedGrownupGatePassed.Add(*this, [this] {
        if (!runsCallbackBeforeClosing) RunCallback();
    });

    Events::RecordingGrownupGateShown.Add(
        *this, [this] { AnalyticsManager::I().RecordGrownupGateShown(grownupGateDestination); });
    Events::RecordingGrownupGateCompleted.Add(
        *this, [this] { AnalyticsManager::I().RecordGrownupGateCompleted(grownupGateDestination); });
    Events::RecordingGrownupGateDismissed.Add(
        *this, [this] { AnalyticsManager::I().RecordGrownupGateDismissed(grownupGateDestination); });
    Events::RecordingGrownupGateFailed.Add(
        *this, [this] { AnalyticsManager::I().RecordGrownupGateFailed(grownupGateDestination); });

    controller = Make<GrownupGateController>(mainDocument->Root());
}

void GrownupGateManager::SetCallback(Callback gateSuccessCallback, bool fireCallbackEarly) {
    callback = std::move(gateSuccessCallback);
    runsCallbackBeforeClosing = fireCallbackEarly;
}

void GrownupGateManager::RunCallback() {
    const Callback passed = std::exchange(callback, {}); // so that it runs only once
    if (passed) passed();
}

GrownupGateController& GrownupGateManager::Prepare(Callback gateSuccessCallback,
                                                   GrownupGateAnalyticsDestination destination,
                                                   bool fireCallbackEarly) {
    SetCallback(std::move(gateSuccessCallback), fireCallbackEarly);
    grownupGateDestination = destination;
    return *controller;
}

void GrownupGateManager::Show(Callback gateSuccessCallback, GrownupGateAnalyticsDestination destination,
                              bool fireCallbackEarly) {
    Prepare(std::move(gateSuccessCallback), destination, fireCallbackEarly).ShowGrownupGate();
}

void GrownupGateManager::ShowSimple(Callback gateSuccessCallback,
                                    GrownupGateAnalyticsDestination destination) {
    Prepare(std::move(gateSuccessCallback), destination).ShowSimpleGrownupGate();
}

void GrownupGateManager::ShowWithLessonPreview(Callback gateSuccessCallback,
                                               GrownupGateAnalyticsDestination destination,
                                               const Lesson& lesson) {
    Prepare(std::move(gateSuccessCallback), destination).ShowGrownupGateWithLessonPreview(lesson);
}

void GrownupGateManager::ShowWithGrownupLessonPreview(Callback gateSuccessCallback,
                                                      GrownupGateAnalyticsDestination destination,
                                                      const Lesson& lesson) {
    Prepare(std::move(gateSuccessCallback), destination).ShowGrownupGateWithGrownupLessonPreview(lesson);
}

void GrownupGateManager::ShowWithBookPreview(Callback gateSuccessCallback,
                                             GrownupGateAnalyticsDestination destination,
                                             int unlockLessonIndex, const Asset<BookDataObjectSO>& book) {
    Prepare(std::move(gateSuccessCallback), destination)
        .ShowGrownupGateWithBookPreview(unlockLessonIndex, book);
}

void GrownupGateManager::ShowWithGamePreview(Callback gateSuccessCallback,
                                             GrownupGateAnalyticsDestination destination,
                                             int unlockLessonIndex, const Asset<Picture>& previewSprite,
                                             const std::string& contentName) {
    Prepare(std::move(gateSuccessCallback), destination)
        .ShowGrownupGateWithGamePreview(unlockLessonIndex, previewSprite, contentName);
}

void GrownupGateManager::ShowWithVideoPreview(Callback gateSuccessCallback,
                                              GrownupGateAnalyticsDestination destination,
                                              int unlockLessonIndex, const Asset<Picture>& previewSprite,
                                              const std::string& contentName) {
    Prepare(std::move(gateSuccessCallback), destination)
        .ShowGrownupGateWithVideoPreview(unlockLessonIndex, previewSprite, contentName);
}

void GrownupGateManager::ShowWithFogOfWarPreview(Callback gateSuccessCallback,
                                                 GrownupGateAnalyticsDestination destination,
                                                 const Asset<Picture>& previewSprite) {
    Prepare(std::move(gateSuccessCallback), destination, /*fireCallbackEarly*/ true)
        .ShowGrownupGateWithFogOfWarPreview(previewSprite);
}

void GrownupGateManager::PlaySound(const Asset<SoundClip>& clip) {
    auto camera = CameraManager::I();
    if (camera && camera->globalAudioSource) camera->globalAudioSource->PlayOnce(clip);
}

void GrownupGateManager::PlayHaptic(GrownupGateHapticType type) {
    switch (type) {
    case GrownupGateHapticType::LightTap:
        return HapticService::LightTap();
    case GrownupGateHapticType::Success:
        return HapticService::Success();
    case GrownupGateHapticType::Warning:
        return HapticService::Warning();
    }
}
