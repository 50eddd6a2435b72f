// GeometryContainer: a letter's strokes as points in the world, for fingers, brushes and fillers to follow.
#pragma once

#include "app/tracing/Geometry.h"
#include "engine/scene/Script.h"

// A stroke, with its points in the world.
struct GeometryData {
    Ref<Geometry> Object;
    std::vector<Vector2> Points;

    float Length() const { return LengthTo(Points.size() - 1); }
    float LengthTo(size_t point) const; // from the first point
};

// Where a stroke starts and ends, as distances along the whole letter.
struct GeometryRange {
    float Start, End;
};

class GeometryContainer : public Script {
public:
    bool UpdatesSegments = false; // if set, the strokes are updated once, in the next frame

    // The letter's strokes, in order.
    std::vector<GeometryData> SegmentsData;
    std::vector<GeometryRange> Ranges() const;

    // Reads the letter's current shape. Call it again after moving the letter.
    void UpdateSegments();

    void Fields(Archive& archive) override { EACH_FIELD(archive, UpdatesSegments); }

private:
    void Frame() override;
};
