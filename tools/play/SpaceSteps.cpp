// A step that plays the game in which a ship draws letters, with a finger as shaky as a child's.

#include "app/games/dozuz_avivu/DozuzAvivuGameManager.h"
#include "engine/scene/Scenes.h"
#include "tools/play/Finger.h"
#include "tools/play/Steps.h"

#include <fmt/core.h>

// Follows the checkpoints of each stroke, not quite accurately.
static void DrawLetter(const Ref<TraceCharacter>& letter, const Ref<TraceCursor>& ship, float wobble) {
    static constexpr float UnitsAtATime = 6.f / 60; // 6 units a second; there are 60 finger events a second
    const std::string name = letter->GetObject()->name;
    const Finger::Projection toFinger = Finger::Wobbling(Camera::Main(), wobble);
    while (!letter->IsLetterComplete()) {
        const TraceCharacterLine& line = letter->CurrentLine();
        WaitUntil([&] { return ship->IsTouchedAt(line.GetCheckpointPos(0)); }, "no ship has come to " + name);
        std::vector<Vector2> stroke;
        for (size_t i = 0; i < line.Checkpoints().size(); ++i) stroke.push_back(line.GetCheckpointPos(i));
        const Vector2 direction = line.GetDirection(stroke.size() - 1);
        stroke.push_back(stroke.back() + direction * 0.3f); // children overshoot the end of a line
        Finger::Draw(stroke, UnitsAtATime, toFinger);
        if (!line.IsLineComplete())
            throw PlayError(fmt::format("a stroke of the letter '{}' can't be drawn", name));
    }
}

static std::string Fly(App&, PlayWords& words) {
    const auto game = Scenes::Find<DozuzAvivuGameManager>();
    if (!game) throw PlayError("this isn't the game with the ship");
    const auto ship = Scenes::Find<TraceCursor>();
    const float wobble = float(words.Number("a length"));
    do {
        const std::string text = words.Word("a letter or a word");
        // Sends the ship and the scenery of the current round away, and begins a round with this text.
        ship->TracingComplete(/*delayToTransitionOut*/ 0);
        Scenes::Find<SpaceObjects>()->RushPast();
        game->SetupTrace(text);
        const auto letters = game->Letters();
        for (auto& letter : letters) DrawLetter(letter, ship, wobble);
        const auto hasNextRoundBegun = [&] { return !letters.back(); }; // it replaces the letters
        WaitUntil(hasNextRoundBegun, "no other round has begun after " + text);
    } while (!words.IsEmpty());
    return "";
}

static const PlaySteps steps{
    {"fly", "WOBBLE TEXT... - draws letters and words with the ship among the stars, as a child does", &Fly},
};
