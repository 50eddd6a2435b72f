// GeometryContainer: the strokes of a letter as points of the world, which fingers, brushes and fillers go
// along.
#pragma once

#include "app/tracing/Geometry.h"
#include "engine/scene/Script.h"

struct GeometryData {
    Ref<Geometry> Object;
    std::vector<Vector2> Points;

    float Length() const { return LengthTo(Points.size() - 1); }
    float LengthTo(size_t point) const; // from the first one
};

// Where a stroke lies on the way through the whole letter.
struct GeometryRange {
    float Start, End;
};

class GeometryContainer : public Script {
public:
    bool UpdatesSegments = false; // once, in the next frame

    // Of the strokes that stand on this object, in their order.
    std::vector<GeometryData> SegmentsData;
    std::vector<GeometryRange> Ranges() const;

    // Takes the letter as it stands now. Moved later, it needs this again.
    void UpdateSegments();

    void Fields(Archive& archive) override { EACH_FIELD(archive, UpdatesSegments); }

private:
    void Frame() override;
};
