#include "app/canvas_widgets/UIAudioManager.h"

#include "engine/base/Log.h"
#include "engine/sound/SoundSource.h"

#include <array>

COMPONENT(UIAudioManager)

static constexpr std::array FileNames{
    "hero_simple-celebration-01",  // CelebrateSimple
    "task_complete_stinger",       // CelebrateDecoration
    "navigation_transition-left",  // NavigateBack
    "navigation_transition-right", // NavigateForward
    "state-change_confirm-up",     // ToggleOn
    "state-change_confirm-down",   // ToggleOff
    "ui_loading",                  // Loading
    "ui_tap-variant-04",           // TapDown
    "navigation_hover-tap",        // HoverTap
};
static_assert(FileNames.size() == size_t(UIAudioManagerClip::HoverTap) + 1);

Ref<UIAudioManager> UIAudioManager::Instance() {
    if (HasCurrentInstance()) return I();
    auto object = Object::New("UIAudioManager");
    object->SurviveLoads();
    return object->Add<UIAudioManager>();
}

void UIAudioManager::Created() {
    Singleton::Created();
    source = GetObject()->Add<SoundSource>();
}

void UIAudioManager::PlayClip(UIAudioManagerClip clip, float volumeOfClip) {
    auto sound = Resources::Load<SoundClip>(std::string("UI/Sounds/") + FileNames.at(size_t(clip)));
    if (!sound) return Log::Error("Failed to load AudioClip {}!", EnumName(clip));
    source->PlayOnce(sound, volumeOfClip);
}
