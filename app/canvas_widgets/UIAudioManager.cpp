#include "app/canvas_widgets/UIAudioManager.h"

#include "engine/base/Log.h"
#include "engine/sound/SoundSource.h"

COMPONENT(UIAudioManager)

// clang-format off
static const char* FileOf(UIAudioManagerClip clip) {
    using enum UIAudioManagerClip;
    switch (clip) {
    case CelebrateSimple:     return "hero_simple-celebration-01";
    case CelebrateDecoration: return "task_complete_stinger";
    case NavigateBack:        return "navigation_transition-left";
    case NavigateForward:     return "navigation_transition-right";
    case ToggleOn:            return "state-change_confirm-up";
    case ToggleOff:           return "state-change_confirm-down";
    case Loading:             return "ui_loading";
    case TapDown:             return "ui_tap-variant-04";
    case HoverTap:            return "navigation_hover-tap";
    }
    return "";
}
// clang-format on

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
    auto sound = Resources::Load<SoundClip>(std::string("UI/Sounds/") + FileOf(clip));
    if (!sound) return Log::Error("Failed to load AudioClip {}!", EnumName(clip));
    source->PlayOnce(sound, volumeOfClip);
}
