#include "app/tracing/TracingAndWritingManager.h"

#include "engine/base/Log.h"
#include "engine/scene/Scenes.h"

#include <fmt/core.h>

COMPONENT(TracingAndWritingManager)

using Events = LetterTracingEvents;

static constexpr const char* LetterTraceTemplatePrefix = "UI/Tracing/New/Trace_";
static constexpr const char* DashedLetterSpritePrefix = "UI/Tracing/Freehand Dashed Letters/letter--";
static constexpr float LetterSpacing = 6;         // from center to center
static constexpr float EdgePaddingPercent = 0.2f; // 0.2 means 20%
static constexpr int FewestLetters = 4;           // the row has room for this many, even if it holds fewer
// On phones with long screens, keeps the letters small and low enough for the crayon and a g to clear the
// text around them.
static constexpr float MinHalfHeight = 9, CameraHeight = 0.3f;

static const char* CaseOf(char letter) { return isupper(letter) ? "uc" : "lc"; }

void TracingAndWritingManager::Fields(Archive& archive) {
    EACH_FIELD(archive, tracingLetterParent, freehandWriting, tracingAndWritingCamera, guidelinesSprite,
               traceCompleteEffect, traceableLetterColor);
}

void TracingAndWritingManager::Created() {
    Events::OpeningTracingAndWriting.Add(*this, [this] { currentWritingMode = WritingMode::Tracing; });
    Events::TracingLettersSet.Add(
        *this, [this](const std::string& text, bool isWord) { OnTracingLettersSet(text, isWord); });
    Events::TracingLetterCompleted.Add(*this,
                                       [this](Vector3 position) { OnTracingLetterCompleted(position); });
    Events::NextButtonPressed.Add(*this, [this] { SetCurrentWritingMode(WritingMode::Freehand); });
    Events::PreviousButtonPressed.Add(*this, [this] { OnPreviousButtonPressed(); });
    Events::UndoPressed.Add(*this, [this] { OnUndoPressed(); });
}

void TracingAndWritingManager::Enabled() {
    baseCamera = Camera::Main();
    if (baseCamera == tracingAndWritingCamera) baseCamera = {};
    if (baseCamera) baseCamera->SetEnabled(false);
}

void TracingAndWritingManager::Disabled() {
    if (baseCamera) baseCamera->SetEnabled(true);
}

// A tablet may be rotated at any time.
void TracingAndWritingManager::Frame() {
    if (tracingAndWritingCamera->Aspect() != aspect) SetupCamera();
}

// --- The row ---

void TracingAndWritingManager::OnTracingLettersSet(const std::string& text, bool isWord) {
    SpawnTraceableLetters(isWord ? text : text + text); // letters are practiced twice
    if (!isWord) SpawnDashedLetterSprites(text);
}

void TracingAndWritingManager::SpawnTraceableLetters(const std::string& text) {
    letters.clear();
    for (size_t i = 0; i < text.size(); ++i) {
        auto letter = SpawnTraceableLetter(text[i]);
        if (!letter) continue;
        letter->SetCamera(tracingAndWritingCamera);
        letter->GetObject()->localPosition = {LetterSpacing * float(i), 0};
        letter->Deactivate();
        letters.push_back(letter);
    }
    currentLetterIndex = 0;
    if (HasLetterToTrace()) letters[0]->Activate();
    SetupCamera();
}

Ref<WorldspaceTracingHandler> TracingAndWritingManager::SpawnTraceableLetter(char letter) {
    const std::string path = fmt::format("{}{}_{}", LetterTraceTemplatePrefix, CaseOf(letter), letter);
    const auto authored = Resources::Load<ObjectTemplate>(path);
    if (!authored) {
        Log::Error("There is no letter '{}' to trace at path: {}", letter, path);
        return {};
    }
    const Ref<Object> instance = authored->Instantiate(tracingLetterParent);
    const auto handler = instance->Get<WorldspaceTracingHandler>();
    if (!handler) {
        Log::Error("Letter tracing handler not found for: {} at path: {}", instance->name, path);
        instance->Destroy();
    }
    return handler;
}

void TracingAndWritingManager::SpawnDashedLetterSprites(const std::string& text) {
    for (size_t i = 0; i < text.size(); ++i) {
        const std::string path =
            fmt::format("{}{}-{}", DashedLetterSpritePrefix, CaseOf(text[i]), char(tolower(text[i])));
        const auto picture = Resources::Load<Picture>(path);
        if (!picture) {
            Log::Error("Sprite not found at path: {}", path);
            continue;
        }
        const auto guide = Object::New(fmt::format("Letter_{}", text[i]), freehandWriting->GetObject());
        guide->localPosition = {LetterSpacing * float(i), 0};
        const auto renderer = guide->Add<SpriteRenderer>();
        renderer->sprite = Sprite(picture.Shared());
        renderer->color = traceableLetterColor;
    }
}

void TracingAndWritingManager::SetupCamera() {
    Camera& camera = *tracingAndWritingCamera;
    aspect = camera.Aspect();
    const int letterCount = std::max(int(letters.size()), FewestLetters);
    const float rowWidth = float(letterCount) * LetterSpacing;
    const float minWidth = rowWidth * (1 + 2 * EdgePaddingPercent);
    camera.halfHeight = std::max(MinHalfHeight, minWidth / aspect / 2);

    const float width = camera.halfHeight * aspect * 2;
    const float rowStart = -LetterSpacing / 2; // the first letter's middle is at 0
    // The margin on the left is half of EdgePaddingPercent of the width. The one on the right takes the rest.
    const float fromRowStartToCenter = width * (1 - EdgePaddingPercent) / 2;
    const float centerX = fromRowStartToCenter + rowStart;
    Vector3& cameraPosition = camera.GetObject()->localPosition;
    cameraPosition.x = centerX;
    cameraPosition.y = CameraHeight;
    guidelinesSprite->size.x = width / guidelinesSprite->GetObject()->localScale.x;
    guidelinesSprite->GetObject()->localPosition.x = centerX;
}

// --- Tracing, then writing ---

void TracingAndWritingManager::SetCurrentWritingMode(WritingMode mode) {
    currentWritingMode = mode;
    Events::WritingModeChanged(mode);
    const bool isTracing = mode == WritingMode::Tracing;
    if (isTracing)
        freehandWriting->ClearAllStrokes();
    else
        ClearAllTracingStrokes();
    tracingLetterParent->SetActive(isTracing);
    freehandWriting->GetObject()->SetActive(!isTracing);
}

void TracingAndWritingManager::OnPreviousButtonPressed() {
    if (currentWritingMode == WritingMode::Freehand)
        SetCurrentWritingMode(WritingMode::Tracing);
    else
        Events::ClosingTracingAndWriting();
}

void TracingAndWritingManager::OnUndoPressed() {
    if (currentWritingMode == WritingMode::Freehand)
        freehandWriting->UndoLastStroke();
    else
        UndoLastTracingStroke();
}

void TracingAndWritingManager::OnTracingLetterCompleted(Vector3 traceCompletePos) {
    if (traceCompleteEffect) {
        traceCompleteEffect->GetObject()->SetPosition(traceCompletePos);
        traceCompleteEffect->Play();
    }
    letters[currentLetterIndex]->Deactivate();
    ++currentLetterIndex;
    if (HasLetterToTrace())
        letters[currentLetterIndex]->Activate();
    else
        Events::AllLettersTraced();
}

// Despite its name, undoes a whole letter: the current one if it's been started, otherwise the one before.
void TracingAndWritingManager::UndoLastTracingStroke() {
    if (letters.empty()) return;
    bool isBegun = false;
    if (HasLetterToTrace()) {
        WorldspaceTracingHandler& letter = *letters[currentLetterIndex];
        if (letter.IsTracing() || letter.IsAnimatingToNextGeometry()) return;
        isBegun = letter.minimumProgressMade;
        letter.ResetToStart();
        letter.Deactivate();
    }
    // isBegun is also false if all letters are done. The last one is then undone.
    if (!isBegun && currentLetterIndex > 0) --currentLetterIndex;
    letters[currentLetterIndex]->Activate(); // also erases what was traced of the letter
    if (currentLetterIndex == 0) Events::UndoBecameImpossible();
}

void TracingAndWritingManager::ClearAllTracingStrokes() {
    for (auto& letter : letters) {
        letter->ResetToStart();
        letter->Deactivate();
    }
    currentLetterIndex = 0;
    if (HasLetterToTrace()) letters[0]->Activate();
    Events::UndoBecameImpossible();
}
