#include "app/games/vavoro_vazur/WordCharacter.h"

#include "app/game_kit/ObjectPool.h"
#include "app/games/vavoro_vazur/WordPanel.h"
#include "app/media/WordVoice.h"
#include "engine/base/Clock.h"
#include "engine/canvas/CanvasRect.h"
#include "engine/motion/ObjectTweens.h"
#include "engine/sound/SoundSource.h"

#include <fmt/format.h>

COMPONENT(WordCharacter)

using State = WordCharacter::WordCharacterState;

void WordCharacter::Fields(Archive& archive) { EACH_FIELD(archive, wordObj, trail, picture, wordTextPanel); }

void WordCharacter::SetupAfterSpawn(const std::string& shownWord, char letter, Ref<Object> wordCharacterOwner,
                                    Ref<Object> targetStickerSlot) {
    word = shownWord;
    owner = wordCharacterOwner;
    slot = targetStickerSlot;
    wordObj->sprite = Sprite(Resources::Load<Picture>("Lessons/Pictures/" + word).Shared());
    // "x-ray" begins with the letter's name, not its sound.
    const std::string letterPath =
        word == "x-ray" ? "Letters/Names/x" : fmt::format("Letters/LetterSounds/LetterSound_{}", word[0]);
    letterClip = Resources::Load<SoundClip>(letterPath);
    wordClip = FindWordVoice(word);
    firstLetter = letter;
    picture->localScale = {1, 1, 1};
    wordCharacterMode = WordCharacterMode::Normal;
    state = State::Nothing; // a word reused from the pool still has its last state
    SetState(State::Appearing);
}

void WordCharacter::ShowAsSticker(Ref<Object> stickerBoardObj) {
    board = stickerBoardObj;
    wordCharacterMode = WordCharacterMode::Sticker;
    SetState(State::Boarding);
}

void WordCharacter::SetState(State newState) {
    if (newState == state) return;
    state = newState;
    nextAction.Stop();
    trail->isOn = newState == State::Traveling;
    switch (newState) {
    case State::Nothing:
        break;
    case State::Appearing:
        picture->SetActive(wordCharacterMode == WordCharacterMode::Sticker);
        wordTextPanel->ShowLetter(word, firstLetter);
        SayLetterSoundWithDelay(0.25f);
        SetState(State::Idling); // appearing takes no time; the sound goes on
        break;
    case State::Idling: // waits for RevealMsg; a sticker goes on by itself
        if (wordCharacterMode == WordCharacterMode::Sticker) SetStateAfter(2, State::Introducing);
        break;
    case State::Introducing:
        Introduce();
        break;
    case State::Delaying:
        owner->Send("WordCharacterIntroductionCompleteMsg");
        SetStateAfter(TravelDelayTime, State::Traveling);
        break;
    case State::Traveling:
    case State::Boarding:
        wordTextPanel->Hide();
        picture->SetActive(true);
        travelDistance = Target() ? (Target()->Position() - GetObject()->Position()).Flat().Length() : 0;
        break;
    case State::Destroying:
        wordTextPanel->Hide();
        picture->SetActive(false);
        // The pool takes the word back when its trail is gone.
        GetObject()->Get<ObjectPool>()->Destroying(trail->life);
        if (wordCharacterMode == WordCharacterMode::Normal) owner->Send("WordCharacterDissipatedMsg");
        break;
    }
}

void WordCharacter::SetStateAfter(float seconds, State newState) {
    nextAction = After(seconds, [this, newState] { SetState(newState); });
}

// The picture pops out, unless it's already there, and then the word is shown and spoken.
void WordCharacter::Introduce() {
    if (!picture->IsActiveSelf()) picture->localScale = {0, 0, 1};
    picture->SetActive(true);
    ObjectTweens::Scale(picture, {1, 1, 1}, RevealDelay).SetEase(Ease::OutBack);
    nextAction = After(RevealDelay, [this] {
        wordTextPanel->ShowRest();
        SayLetterWordSound(/*delay*/ 0.2f);
        SetStateAfter(IntroduceTime, State::Delaying);
    });
}

// --- Flying ---

void WordCharacter::Frame() {
    if (state != State::Traveling && state != State::Boarding) return;
    const Ref<Object> target = Target();
    if (!target) return SetState(State::Destroying);
    const Vector3 position = GetObject()->Position();
    const Vector2 destination = target->Position().Flat();
    const float step = TravelSpeed * float(Clock::FrameLength());
    const Vector2 next = MoveTowards(position.Flat(), destination, step);
    GetObject()->SetPosition({next, position.z});
    ScaleInFlight(*target, (destination - next).Length());
    if (next == destination) SetState(state == State::Boarding ? State::Appearing : State::Destroying);
}

// A picture on its way to the slot starts at full size, and ends as wide as the slot. On its way to the
// board, it starts as wide as the board, and ends at full size.
void WordCharacter::ScaleInFlight(const Object& target, float remainingDistance) {
    const float remainingShare = remainingDistance / std::max(travelDistance, 0.01f);
    const float shareOfFullSize = state == State::Boarding ? 1 - remainingShare : remainingShare;
    const float scaleOfTarget = ScaleToFill(target);
    picture->localScale = Vector3(1, 1, 1) * Lerp(scaleOfTarget, 1.f, shareOfFullSize);
}

Ref<Object> WordCharacter::Target() const { return state == State::Boarding ? board : slot; }

float WordCharacter::ScaleToFill(const Object& target) const {
    const float width = target.Get<CanvasRect>()->Size().x * target.Scale().x;
    return width / wordObj->size.x;
}

// --- Speaking ---

void WordCharacter::SayLetterWordSound(float delay) { Say(wordClip, delay); }
void WordCharacter::SayLetterSoundWithDelay(float delay) { Say(letterClip, delay); }

void WordCharacter::Say(const Asset<SoundClip>& clip, float delay) {
    const auto source = GetObject()->Get<SoundSource>();
    source->clip = clip;
    source->PlayAfter(delay);
}
