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
    letterClip = Resources::Load<SoundClip>(
        word == "x-ray" ? "Letters/Names/x" // it begins with the letter's name, not its sound
                        : fmt::format("Letters/LetterSounds/LetterSound_{}", word[0]));
    wordClip = FindWordVoice(word);
    firstLetter = letter;
    picture->localScale = {1, 1, 1};
    wordCharacterMode = WordCharacterMode::Normal;
    state = State::Nothing;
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
    next.Stop();
    trail->isOn = newState == State::Traveling;
    switch (newState) {
    case State::Nothing:
        break;
    case State::Appearing:
        picture->SetActive(wordCharacterMode == WordCharacterMode::Sticker);
        wordTextPanel->ShowLetter(word, firstLetter);
        SayLetterSoundWithDelay(0.25f);
        SetState(State::Idling);
        break;
    case State::Idling: // waiting to be revealed
        if (wordCharacterMode == WordCharacterMode::Sticker) GoOnTo(State::Introducing, 2);
        break;
    case State::Introducing:
        if (!picture->IsActiveSelf()) picture->localScale = {0, 0, 1};
        picture->SetActive(true);
        ObjectTweens::Scale(picture, {1, 1, 1}, RevealDelay).SetEase(Ease::OutBack);
        next = After(RevealDelay, [this] {
            wordTextPanel->ShowRest();
            SayLetterWordSound(0.2f);
            GoOnTo(State::Delaying, IntroduceTime);
        });
        break;
    case State::Delaying:
        owner->Send("WordCharacterIntroductionCompleteMsg");
        GoOnTo(State::Traveling, TravelDelayTime);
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
        GetObject()->Get<ObjectPool>()->Destroying(trail->life);
        if (wordCharacterMode == WordCharacterMode::Normal) owner->Send("WordCharacterDissipatedMsg");
        break;
    }
}

void WordCharacter::GoOnTo(State following, float seconds) {
    next = After(seconds, [this, following] { SetState(following); });
}

// --- Flying ---

void WordCharacter::Frame() {
    if (state != State::Traveling && state != State::Boarding) return;
    const Ref<Object> target = Target();
    if (!target) return SetState(State::Destroying);
    const bool grows = state == State::Boarding;
    const Vector3 here = GetObject()->Position();
    const Vector2 goal = target->Position().Flat();
    const Vector2 place = MoveTowards(here.Flat(), goal, TravelSpeed * float(Clock::FrameLength()));
    GetObject()->SetPosition({place, here.z});
    const float left = (goal - place).Length() / std::max(travelDistance, 0.01f), small = SizeAt(*target);
    picture->localScale = Vector3(1, 1, 1) * Lerp(small, 1.f, grows ? 1 - left : left);
    if (place == goal) SetState(grows ? State::Appearing : State::Destroying);
}

Ref<Object> WordCharacter::Target() const { return state == State::Boarding ? board : slot; }

float WordCharacter::SizeAt(const Object& place) const {
    const float width = place.Get<CanvasRect>()->Size().x * place.Scale().x;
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
