// TraceFiller: draws a letter up to a given point, without a finger, to show how it's written.
#pragma once

#include "app/tracing/GeometryContainer.h"
#include "app/tracing/TracePainter.h"

class TraceFiller : public Script {
public:
    struct Place {
        int geometry = 0, point = 0; // the stroke, and the last point reached on it
    };

    void Init(); // reads the current strokes
    // The progress goes from 0 to 1 along all strokes. Returns the place it reaches.
    Place UpdateProgress(float progress);

private:
    void Draw(const std::vector<Vector2>& positions);

    Ref<TracePainter> tracePainter; // both are on its own object
    Ref<GeometryContainer> geometryContainer;
    std::vector<GeometryRange> geometryRanges;
};
