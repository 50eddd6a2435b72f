// PanelSettings: settings that panels share. A copy made at run time can be used for a single panel. Changes
// take effect in the next frame.
#pragma once

#include "engine/assets/DataAsset.h"
#include "engine/draw/Texture.h"
#include "engine/ui/StyleSheet.h"

class PanelSettings : public DataAsset {
public:
    Vector2 referenceSize{1024, 768}; // the size in points that pages are designed for
    float match = 0;                  // which side keeps its size: 0 for width, 1 for height
    Asset<StyleSheet> theme;
    // If above 0, a page is part of the world, at the reference size and centered on its document's object.
    float pointsPerUnit = 0;
    std::shared_ptr<RenderTexture> target; // the screen if null
    // With a target: how many of its pixels are covered by notches and the like.
    Sides<float> safeAreaInsets;

    FIELDS(referenceSize, match, theme, pointsPerUnit)
};
