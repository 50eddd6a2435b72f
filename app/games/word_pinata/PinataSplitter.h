// PinataSplitter: opens a piñata piece by piece, and makes its paper flags flutter.
#pragma once

#include "engine/scene/Script.h"

class PinataSplitter : public Script {
public:
    void ResetPieces(); // for a new piñata
    // Moves the next piece a little away from the middle. After the last, the first is next.
    void SplitPinata();

    std::vector<Ref<Object>> Pieces() const { return pieces; }
    std::vector<Ref<Object>> Flags() const { return flags; }

private:
    std::vector<Ref<Object>> Find(const std::vector<const char*>& names) const;

    std::vector<Ref<Object>> pieces, flags;
    size_t nextPiece = 0;
};

// Stretches and shrinks its object, like paper in the wind.
class FlagWave : public Script {
    void Started() override;
    void Frame() override;

    float offset = 0, frequency = 0, amplitude = 0;
};
