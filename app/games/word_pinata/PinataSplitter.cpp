#include "app/games/word_pinata/PinataSplitter.h"

#include "engine/base/Clock.h"
#include "engine/base/Random.h"

COMPONENT(PinataSplitter)
COMPONENT(FlagWave)

std::vector<Ref<Object>> PinataSplitter::Find(const std::vector<const char*>& names) const {
    std::vector<Ref<Object>> found;
    for (auto name : names) found.push_back(GetObject()->Find(name));
    return found;
}

void PinataSplitter::ResetPieces() {
    pieces = Find({"Top", "Left", "Right", "Bottom", "Head"});
    flags = Find({"Flag 1", "Flag 2", "Flag 3", "Flag 4", "Flag 5", "Flag 6", "Flag 7", "Flag 8"});
    for (auto& flag : flags) flag->Add<FlagWave>();
}

void PinataSplitter::SplitPinata() {
    constexpr float MaxTurn = 15, MinDistance = 0.3f, MaxDistance = 0.8f;
    Object& piece = *pieces[nextPiece];
    nextPiece = (nextPiece + 1) % pieces.size();
    piece.SetLocalRotation(piece.LocalRotation() + Random::Range(-MaxTurn, MaxTurn));
    const Vector2 outwards = piece.localPosition.Flat().Normalized();
    piece.localPosition += Vector3(outwards * Random::Range(MinDistance, MaxDistance));
}

void FlagWave::Started() {
    offset = Random::Range(0.f, 2 * Pi);
    frequency = Random::Range(3.f, 6.f);
    amplitude = Random::Range(0.05f, 0.15f);
}

void FlagWave::Frame() {
    const float time = float(Clock::Time()) + offset;
    const float gust = Random::Noise({time, 0});
    GetObject()->localScale.y = 1 - amplitude * (gust + std::sin(time * frequency));
}
