#include "app/games/word_building/WordBuildPlayerCharacter.h"

#include "engine/base/Random.h"
#include "engine/motion/ObjectTweens.h"

#include <fmt/core.h>

COMPONENT(WordBuildPlayerCharacter)

struct Family {
    const char *adult, *child;
};
// The more often a family is listed here, the more often it appears.
static constexpr Family Families[] = {{"Mom", "Min"},
                                      {"Mom", "Duv"},
                                      {"Dad", "Min"},
                                      {"Dad", "Duv"},
                                      {"Zez", "Green Kid"},
                                      {"Zez", "Green Kid"},
                                      {"Zez", "Green Kid"},
                                      {"Zez", "Green Kid"},
                                      {"Blue Girl", "Blue Boy"},
                                      {"Blue Boy", "Blue Girl"},
                                      {"Blue Girl", "Blue Boy"},
                                      {"Blue Boy", "Blue Girl"}};

static bool IsFemale(std::string_view name) { return name == "Mom" || name == "Min" || name == "Blue Girl"; }

void WordBuildPlayerCharacter::Fields(Archive& archive) {
    EACH_FIELD(archive, figure, jumpDelay, jumpDuration, jumpEndDelay, jumpHeight, isAdult, sfxSource,
               maleTapSfx, femaleTapSfx);
}

void WordBuildPlayerCharacter::Reset() {
    Tweens::Stop(*GetObject());
    wobbling.Stop();
    tapPause = {};
    canWobble = false;
    isIdle = true;
    BindDataModel();
}

void WordBuildPlayerCharacter::SetEnvironment(WordBuildEnvironment newEnvironment) {
    environment = newEnvironment;
    figure->SetSwitch("isSpace", environment == WordBuildEnvironment::Space);
}

void WordBuildPlayerCharacter::BindDataModel() {
    constexpr double blinkStartDelay = 5;
    // Whichever of the two characters gets here first chooses the family for both.
    if (selectedFamilyIndex < 0) selectedFamilyIndex = Random::Range(0, int(std::size(Families)));
    const Family& family = Families[selectedFamilyIndex];
    const std::string name = isAdult ? family.adult : family.child;
    isFemale = IsFemale(name);
    figure->SetLook("Character " + name);
    SetEnvironment(environment);
    if (!isAdult) return;
    // The grown-up starts to blink later than the child, so that they don't blink in sync.
    figure->SetSwitch("enableBlink", false);
    blinking.Stop();
    blinking = After(blinkStartDelay, [this] { figure->SetSwitch("enableBlink", true); });
}

// --- Movements ---

void WordBuildPlayerCharacter::PlayAnimation(const std::string& animName) {
    wobbling.Stop();
    figure->Fire(animName);
}

void WordBuildPlayerCharacter::Wave() {
    PlayAnimation("triggerIdle002");
    ResetWobbleTimer();
}

void WordBuildPlayerCharacter::ReactToWordComplete() {
    PlayAnimation(Random::Value() < 0.5f ? "triggerIdle001" : "triggerIdle003");
    ResetWobbleTimer();
}

void WordBuildPlayerCharacter::Celebrate(int index) {
    isIdle = false;
    PlayAnimation(fmt::format("triggerCelebrate{:03}", index));
}

Routine WordBuildPlayerCharacter::JumpToPlatform(Vector3 targetPosition, bool isFinalJump) {
    isIdle = false;
    PlayAnimation(fmt::format("triggerJump{:03}", jumpIndex));
    jumpIndex = 1 - jumpIndex; // two kinds of jumps take turns
    co_await Seconds(jumpDelay);
    const Vector3 start = GetObject()->Position();
    auto fly = [this, start, targetPosition](float t) {
        GetObject()->SetPosition(Lerp(start, targetPosition, t) + Vector3(0, std::sin(Pi * t) * jumpHeight));
    };
    Tweens::Between(0.f, 1, fly, jumpDuration).SetOwner(*GetObject());
    co_await Seconds(jumpDuration + jumpEndDelay);
    isIdle = true;
    canWobble = !isFinalJump;
    ResetWobbleTimer();
}

void WordBuildPlayerCharacter::ResetWobbleTimer() {
    wobbling.Stop();
    if (canWobble) wobbling = Start(WobblePeriodically());
}

Routine WordBuildPlayerCharacter::WobblePeriodically() {
    for (;;) {
        co_await Seconds(Random::Range(5.f, 10.f));
        figure->Fire(fmt::format("triggerWobble{:03}", Random::Range(0, 2)));
    }
}

void WordBuildPlayerCharacter::HandleTap(Vector2) {
    constexpr double seconds = 3.5;
    if (!isIdle || !tapPause.TryBegin(seconds)) return;
    if (isFemale)
        femaleTapSfx.Play(sfxSource);
    else
        maleTapSfx.Play(sfxSource);
    Wave();
}
