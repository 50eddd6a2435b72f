// TraceFiller: draws a letter as far as it is told, without a finger, to show how it is written.
#pragma once

#include "app/tracing/GeometryContainer.h"
#include "app/tracing/TracePainter.h"

class TraceFiller : public Script {
public:
    struct Place {
        int geometry = 0, point = 0; // the stroke, and the last of its points
    };

    void Init(); // takes the strokes as they are now
    // From 0 to 1, along all strokes. Returns how far that is.
    Place UpdateProgress(float progress);

private:
    void Draw(std::vector<Vector2> positions);

    Ref<TracePainter> tracePainter; // both are on its own object
    Ref<GeometryContainer> geometryContainer;
    std::vector<GeometryRange> geometryRanges;
};
