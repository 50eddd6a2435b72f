#include "app/games/dozuz_avivu/DozuzAvivuGameManager.h"

#include "app/curriculum/LessonDataManager.h"
#include "app/game_kit/CameraMoves.h"
#include "app/game_kit/Colors.h"
#include "app/media/WordVoice.h"
#include "app/shell/HapticService.h"
#include "app/user/UserManager.h"
#include "engine/base/Random.h"
#include "engine/draw/Camera.h"
#include "engine/motion/ObjectTweens.h"

#include <fmt/core.h>

#include <cctype>

COMPONENT(DozuzAvivuGameManager)

void DozuzAvivuGameManager::Fields(Archive& archive) {
    EACH_FIELD(archive, exitButton, skipButton, backgroundMusic, voice, traceLetterContainer, traceCursor,
               spaceObjects, warpEffect, backgroundCover, warpClip, wordCompleteClip, configInfo,
               testingWords, lettersFadeInTime, starsFadeTime, transitionInDelayTime);
}

Routine DozuzAvivuGameManager::Begin() {
    musicVolume = backgroundMusic->volume;
    GameVisit::PlayMusic(backgroundMusic);
    co_await GameVisit::UntilShown();
    exitButton->Clicked.Add(*this, [this] { OnExitButtonClicked(); });
    traceSets.emplace(*LessonDataManager::I()->GetMinigameContent(MinigameType::DozuzAvivu),
                      Users().CurrentChild()->CurrentLessonIndex(), configInfo, testingWords);
    skipButton->Clicked.Add(*this, [this] { OnSkipButtonClicked(); });
    SetupNextTrace();
}

// --- Starting a round ---

void DozuzAvivuGameManager::SetupNextTrace() { SetupTrace(traceSets->ChooseNext()); }

void DozuzAvivuGameManager::SetupTrace(const std::string& text) {
    const auto palette = GetObject()->Get<ColorPalettes>();
    colorIndex = Random::IndexExcept(int(palette->NumColors()), colorIndex);
    currentColor = palette->GetPaletteColor(colorIndex);
    textToDraw = text;
    lettersTraced = 0;
    spaceObjects->SpawnSpaceObjects(text.size());
    SpawnTraceCharacters(text);
    FadeCover(0, starsFadeTime * 1.6); // uncovers the stars, more slowly than they were covered
    BringLettersCloser();
}

// The letters appear far away and grow until they fill the screen. Then the ship flies in.
void DozuzAvivuGameManager::BringLettersCloser() {
    constexpr float farAwayScale = 0.9f;
    const Vector2 rowSize = ArrangeTraceCharacters();
    const float fullScale = FitRowAndCamera(rowSize);
    traceLetterContainer->localScale = {farAwayScale, farAwayScale, 1};
    ObjectTweens::Scale(traceLetterContainer, {fullScale, fullScale, 1}, lettersFadeInTime)
        .SetOwner(*this)
        .OnComplete([this] { SetupTracingCursor(0); });
}

void DozuzAvivuGameManager::SpawnTraceCharacters(const std::string& text) {
    traceLetterContainer->DestroyChildren();
    traceCharacters.clear();
    const bool isWord = text.size() > 1;
    for (char letter : text) {
        const auto path =
            fmt::format("Minigames/Space Trace/Letters/{}_{}", std::isupper(letter) ? "uc" : "lc", letter);
        const auto made = Resources::Load<ObjectTemplate>(path)->Instantiate(traceLetterContainer);
        traceCharacters.push_back(made->Get<TraceCharacter>());
        traceCharacters.back()->Initialize(this, traceCursor, currentColor, isWord);
    }
}

Vector2 DozuzAvivuGameManager::ArrangeTraceCharacters() {
    constexpr float gap = 0.13f;
    Rect row;
    for (auto& letter : traceCharacters) {
        Rect bounds = letter->Bounds(); // relative to the letter's position
        const bool isFirst = row.width == 0;
        const float left = isFirst ? 0 : row.Right() + gap;
        letter->GetObject()->localPosition.x = left - bounds.x;
        bounds.x = left;
        row = row.Union(bounds);
    }
    for (auto& letter : traceCharacters) letter->GetObject()->localPosition -= Vector3(row.Center());
    return row.Size();
}

float DozuzAvivuGameManager::FitRowAndCamera(Vector2 rowSize) {
    float maxScale = 3.8f; // for one or two letters
    if (traceCharacters.size() == 3) maxScale = 3.4f;
    if (traceCharacters.size() > 3) maxScale = 2.85f;

    const auto camera = Camera::Main();
    const auto cameraWidth = camera->GetObject()->Get<CameraLeastWidth>();
    // Undoes the zoom for the previous round's letters, so that halfHeight is the normal one.
    cameraWidth->SetWidth(0);
    const float viewHeight = 2 * camera->halfHeight;
    const float viewWidth = viewHeight * camera->Aspect();

    constexpr float horizontalMargins = 1.2f, verticalMargins = 3.6f; // of both sides together
    const float scale = std::min(
        {maxScale, (viewWidth - horizontalMargins) / rowSize.x, (viewHeight - verticalMargins) / rowSize.y});
    // If the screen gets narrower during the round, the camera zooms out to keep the row in view.
    cameraWidth->SetWidth(scale * rowSize.x + horizontalMargins);
    return scale;
}

// --- Drawing the letters ---

void DozuzAvivuGameManager::SetupTracingCursor(size_t letterIndex) {
    if (IsEnding()) return; // the child has skipped the round
    constexpr float flightDistance = 12;
    const auto& next = traceCharacters.at(letterIndex);
    next->Activate();
    const Vector2 start = next->GetStartPoint();
    traceCursor->Setup(start - next->GetStartDirection() * flightDistance, start);
    backgroundMusic->volume = musicVolume; // the music was quieter while the previous letter spoke
}

void DozuzAvivuGameManager::TracingLetterComplete() {
    if (IsEnding()) return;
    backgroundMusic->volume = musicVolume / 2;
    traceCursor->TracingComplete(0.1);
}

void DozuzAvivuGameManager::TracingLetterAnimComplete() {
    if (IsEnding()) return;
    ++lettersTraced;
    if (lettersTraced < traceCharacters.size())
        SetupTracingCursor(lettersTraced);
    else
        EndRound();
}

// --- Ending a round ---

void DozuzAvivuGameManager::EndRound() {
    if (IsEnding()) return;
    backgroundMusic->volume = musicVolume;
    traceCursor->TracingComplete(0.1);
    presentation = Start(AllCharactersTracedPresentation());
}

Routine DozuzAvivuGameManager::AllCharactersTracedPresentation() {
    const bool isWord = traceCharacters.size() > 1;
    if (isWord) {
        constexpr double pauseBeforeHops = 0.55, timeBetweenHops = 0.2;
        co_await Seconds(pauseBeforeHops);
        HapticService::Success();
        for (size_t i = 0; i < traceCharacters.size(); ++i)
            traceCharacters[i]->HopAfter(timeBetweenHops * double(i));
        GetObject()->Get<SoundSource>()->PlayOnce(wordCompleteClip);
        co_await Seconds(wordCompleteClip->Length() * 0.7); // the word is spoken over the end of the tune
        if (auto word = FindWordVoice(textToDraw)) {
            voice->PlayOnce(word);
            co_await Seconds(word->Length());
        }
    }
    WarpAwayFromLetters();
    co_await Seconds(transitionInDelayTime);
    SetupNextTrace();
}

void DozuzAvivuGameManager::WarpAwayFromLetters() {
    for (auto& letter : traceCharacters) letter->TransitionOut();
    FadeCover(1, starsFadeTime * 0.2);
    warpEffect->Effect().colors = {currentColor};
    warpEffect->Play();
    GetObject()->Get<SoundSource>()->PlayOnce(warpClip);
    HapticService::HeavyTap();
    spaceObjects->RushPast();
}

void DozuzAvivuGameManager::FadeCover(float alpha, double seconds) {
    Tweens::Stop(*backgroundCover);
    ObjectTweens::Fade(backgroundCover, alpha, seconds);
}

void DozuzAvivuGameManager::OnExitButtonClicked() {
    if (!visit.Leave()) return;
    backgroundMusic->Stop();
    traceCursor->TracingComplete(0);
}
