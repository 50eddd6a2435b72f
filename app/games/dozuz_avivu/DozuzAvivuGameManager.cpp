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
    traceSet = text;
    lettersTraced = 0;
    spaceObjects->SpawnSpaceObjects(text.size());
    SpawnTraceCharacters(text);
    FadeCover(0, starsFadeTime * 1.6); // the stars come out more slowly than they vanish

    const Vector2 rowSize = ArrangeTraceCharacters();
    const float scale = FitOnScreen(rowSize);
    traceLetterContainer->localScale = {0.9f, 0.9f, 1};
    ObjectTweens::Scale(traceLetterContainer, {scale, scale, 1}, lettersFadeInTime)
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
        Rect bounds = letter->Bounds();
        const float x = row.width > 0 ? row.Right() + gap : 0;
        letter->GetObject()->localPosition.x = x - bounds.x;
        bounds.x = x;
        row = row.Union(bounds);
    }
    for (auto& letter : traceCharacters) letter->GetObject()->localPosition -= Vector3(row.Center());
    return {row.width, row.height};
}

float DozuzAvivuGameManager::FitOnScreen(Vector2 rowSize) {
    float maxScale = 3.8f;
    if (traceCharacters.size() == 3) maxScale = 3.4f;
    if (traceCharacters.size() > 3) maxScale = 2.85f;

    const auto camera = Camera::Main();
    const auto cameraWidth = camera->GetObject()->Get<CameraLeastWidth>();
    cameraWidth->SetWidth(0); // no longer zoomed out for the previous round's letters
    const float viewHeight = 2 * camera->halfHeight;
    const float viewWidth = viewHeight * camera->Aspect();

    constexpr float horizontalMargins = 1.2f, verticalMargins = 3.6f; // of both sides together
    const float scale = std::min(
        {maxScale, (viewWidth - horizontalMargins) / rowSize.x, (viewHeight - verticalMargins) / rowSize.y});
    // In case the screen gets narrower during the round.
    cameraWidth->SetWidth(scale * rowSize.x + horizontalMargins);
    return scale;
}

// --- Drawing the letters ---

void DozuzAvivuGameManager::SetupTracingCursor(size_t letter) {
    if (IsEnding()) return; // skipped before the ship arrived
    constexpr float flight = 12;
    const auto& next = traceCharacters.at(letter);
    next->Activate();
    const Vector2 start = next->GetStartPoint();
    traceCursor->Setup(start - next->GetStartDirection() * flight, start);
    backgroundMusic->volume = musicVolume;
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
    if (traceCharacters.size() > 1) {
        co_await Seconds(0.55);
        HapticService::Success();
        for (size_t i = 0; i < traceCharacters.size(); ++i) traceCharacters[i]->HopAfter(0.2 * double(i));
        GetObject()->Get<SoundSource>()->PlayOnce(wordCompleteClip);
        co_await Seconds(wordCompleteClip->Length() * 0.7);
        if (auto word = FindWordVoice(traceSet)) {
            voice->PlayOnce(word);
            co_await Seconds(word->Length());
        }
    }
    Warp();
    co_await Seconds(transitionInDelayTime);
    SetupNextTrace();
}

void DozuzAvivuGameManager::Warp() {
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
