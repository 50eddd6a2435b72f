// What stands around a game: layers that lie far away, strings of light bulbs, coloured lines.
#pragma once

#include "engine/draw/LineRenderer.h"
#include "engine/scene/Script.h"

// When its object moves, as a camera does, things far behind it come along: the farther, the more.
class ParallaxLayer : public Script {
public:
    void Fields(Archive& archive) override;

private:
    struct FarThing {
        Ref<Object> objToParallax; // the layer's own object if it is the only entry and names none
        float parallaxZ = 0;       // how far away it is; what is nearer than the camera's own distance stays
        FIELDS(objToParallax, parallaxZ)
    };
    void Created() override { lastPlace = GetObject()->Position().Flat(); }
    void LateFrame() override;

    float cameraParallaxZ = 10;
    std::vector<FarThing> objsToParallax;
    Vector2 lastPlace;
};

// A string of light bulbs. Animations call for new colours.
class MapEndGameLights : public Script {
public:
    void AllBulbsSameColor();
    void RandomBulbColor(); // for each bulb
    const Messages& Handlers() const override;
    void Fields(Archive& archive) override;

private:
    struct Light {
        Ref<Renderer> bulb, bulbGlare;
        FIELDS(bulb, bulbGlare)
        void Shine(Color color) const { bulb->color = bulbGlare->color = color; }
    };

    std::vector<Light> lights;
    std::vector<Color> colors;
};

// Gives the line on its object a material, whose colour can be drawn by chance.
class LineRendererAttributes : public Script {
public:
    void SetRandomColor();
    const Messages& Handlers() const override;
    void Fields(Archive& archive) override;

private:
    void Created() override;

    std::shared_ptr<Material> material; // a red one if there is none
    std::vector<Color> colors;
};
