// PanelSettings: what panels share. A copy made at run time serves one of them alone. Changes show in the
// next frame.
#pragma once

#include "engine/assets/DataAsset.h"
#include "engine/draw/Texture.h"
#include "engine/ui/StyleSheet.h"

class PanelSettings : public DataAsset {
public:
    Vector2 referenceSize{1024, 768}; // the size in points that pages are made for
    float match = 0;                  // the side that keeps its size: 0 the width, 1 the height
    Asset<StyleSheet> theme;
    // Above 0, a page of the reference size stands in the world, around its document's object.
    float pointsPerUnit = 0;
    std::shared_ptr<RenderTexture> target; // the screen if there is none
    // Of the target: how many of its pixels lie under notches and the like, wherever it is shown.
    Sides<float> unsafeEdges;

    FIELDS(referenceSize, match, theme, pointsPerUnit)
};
