#include "app/games/word_building/SlotMonkey.h"

#include "engine/base/Random.h"

#include <fmt/core.h>

COMPONENT(SlotMonkey)

void SlotMonkey::Fields(Archive& archive) { EACH_FIELD(archive, figure, sfxSource, tapSfx); }

void SlotMonkey::Hold(Ref<Object> newCardParent, WordBuildEnvironment environment) {
    cardParent = newCardParent;
    ChooseLook(environment);
}

void SlotMonkey::ChooseLook(WordBuildEnvironment environment) {
    figure->SetSwitch("isFemale", Random::Value() <= 0.5f);
    figure->SetSwitch("isSpace", environment == WordBuildEnvironment::Space);
    // Each monkey starts to blink at a different time, so that they don't blink in sync.
    constexpr float maxWait = 6;
    figure->SetSwitch("enableBlink", false);
    After(Random::Range(0.f, maxWait), [this] { figure->SetSwitch("enableBlink", true); });
}

void SlotMonkey::LateFrame() {
    if (!cardParent) return;
    auto body = figure->GetObject();
    // In a figure's drawing, y points down and angles are clockwise; in the world, it's the other way around.
    const Vector2 cardPosition{figure->GetNumber("cardX"), -figure->GetNumber("cardY")};
    cardParent->SetPosition(body->ToWorld()(cardPosition));
    cardParent->SetRotation(body->Rotation() - figure->GetNumber("cardRot"));
}

void SlotMonkey::HandleTap(Vector2) {
    if (!tapPause.TryBegin()) return;
    PlayTap();
    tapSfx.Play(sfxSource);
}

void SlotMonkey::Play(const char* mood) {
    figure->Fire(fmt::format("trigger{}{:03}", mood, Random::Range(0, 3)));
}
