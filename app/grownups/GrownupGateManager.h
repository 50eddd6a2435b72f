// GrownupGateManager: a single gate, from opening to closing. GrownupGateSpawner creates it.
#pragma once

#include "app/engagement/AnalyticsLocations.h"
#include "app/grownups/GrownupGateController.h"
#include "engine/scene/Script.h"
#include "engine/ui/Document.h"

class SoundClip;
enum class GrownupGateHapticType : int32_t;

class GrownupGateManager : public Script {
public:
    using Callback = std::function<void()>; // runs once, and only if a grown-up passes

    // GrownupGateSpawner explains how these differ.
    void Show(Callback gateSuccessCallback, GrownupGateAnalyticsDestination destination,
              bool fireCallbackEarly);
    void ShowSimple(Callback gateSuccessCallback, GrownupGateAnalyticsDestination destination);
    void ShowWithLessonPreview(Callback gateSuccessCallback, GrownupGateAnalyticsDestination destination,
                               const Lesson& lesson);
    void ShowWithGrownupLessonPreview(Callback gateSuccessCallback,
                                      GrownupGateAnalyticsDestination destination, const Lesson& lesson);
    void ShowWithBookPreview(Callback gateSuccessCallback, GrownupGateAnalyticsDestination destination,
                             int unlockLessonIndex, const Asset<BookDataObjectSO>& book);
    void ShowWithGamePreview(Callback gateSuccessCallback, GrownupGateAnalyticsDestination destination,
                             int unlockLessonIndex, const Asset<Picture>& previewSprite,
                             const std::string& contentName);
    void ShowWithVideoPreview(Callback gateSuccessCallback, GrownupGateAnalyticsDestination destination,
                              int unlockLessonIndex, const Asset<Picture>& previewSprite,
                              const std::string& contentName);
    void ShowWithFogOfWarPreview(Callback gateSuccessCallback, GrownupGateAnalyticsDestination destination,
                                 const Asset<Picture>& previewSprite);

    // The callback runs once the gate has closed or, if early, when it starts to close.
    void SetCallback(Callback gateSuccessCallback, bool fireCallbackEarly);
    void DestroySelf() { GetObject()->Destroy(); }

    static void PlaySound(const Asset<SoundClip>& clip);
    static void PlayHaptic(GrownupGateHapticType type);

    void Fields(Archive& archive) override;

private:
    void Created() override;
    void Disabled() override { controller = nullptr; }
    GrownupGateController& Prepare(Callback gateSuccessCallback, GrownupGateAnalyticsDestination destination,
                                   bool fireCallbackEarly = false);
    void RunCallback();

    Ref<Document> mainDocument;
    std::vector<Asset<SoundClip>> numberButtonSounds; // for the first, second and third taps
    Asset<SoundClip> closeButtonSound, successSound, failedSound;

    Held<GrownupGateController> controller;
    Callback callback;
    bool runsCallbackBeforeClosing = false;
    GrownupGateAnalyticsDestination grownupGateDestination = GrownupGateAnalyticsDestination::LessonOpen;
};
