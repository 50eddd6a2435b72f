// Shows text in the world, centered on its object's position.
#pragma once

#include "engine/draw/Painter.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/TextLayout.h"

class TextRenderer : public Renderer {
public:
    std::string text;
    TextStyle style{.size = 1, .align = TextAlign::Center}; // the font size is in world units
    TextOutline outline;
    float width = 0; // line width in world units; 0 means lines break only where the text says so

    void Fields(Archive& archive) override;

protected:
    Rect OwnBounds() const override;
    void Draw(Painter& painter) override;
    mutable TextLayout layout;

private:
    void Arrange() const;
};
