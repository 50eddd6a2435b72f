// PinataSplitter: opens a piñata piece by piece, and lets its paper flags flutter.
#pragma once

#include "engine/scene/Script.h"

class PinataSplitter : public Script {
public:
    void ResetPieces(); // there is a new one
    void SplitPinata(); // the next piece moves away from the middle a little

    std::vector<Ref<Object>> Pieces() const { return pieces; }
    std::vector<Ref<Object>> Flags() const { return flags; }

private:
    std::vector<Ref<Object>> Find(const std::vector<const char*>& names) const;

    std::vector<Ref<Object>> pieces, flags;
    size_t nextPiece = 0;
};

// Makes its object longer and shorter, as the wind does with paper.
class FlagWave : public Script {
    void Started() override;
    void Frame() override;

    float offset = 0, frequency = 0, amplitude = 0;
};
