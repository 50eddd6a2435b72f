#include "app/game_kit/Scenery.h"

#include "app/base/HelpersAndExtensions.h"

COMPONENT(ParallaxLayer)
COMPONENT(MapEndGameLights)
COMPONENT(LineRendererAttributes)

static Color AnyOf(const std::vector<Color>& colors) { return CollectionExtensions::GetRandomEntry(colors); }

void ParallaxLayer::Fields(Archive& archive) {
    archive("cameraParallaxZ", cameraParallaxZ);
    archive("objsToParallax", objsToParallax);
}

void ParallaxLayer::LateFrame() {
    const Vector2 way = GetObject()->Position().Flat() - lastPlace;
    for (const FarThing& far : objsToParallax) {
        const Ref<Object> moved =
            !far.objToParallax && objsToParallax.size() == 1 ? GetObject() : far.objToParallax;
        const float stays = far.parallaxZ > 0 ? std::min(cameraParallaxZ / far.parallaxZ, 1.f) : 1;
        moved->SetPosition(moved->Position() + Vector3(way * (1 - stays)));
    }
    lastPlace = GetObject()->Position().Flat();
}

void MapEndGameLights::Fields(Archive& archive) {
    archive("lights", lights);
    archive("colors", colors);
}

const Messages& MapEndGameLights::Handlers() const {
    static const Messages all{{"AllBulbsSameColor", &MapEndGameLights::AllBulbsSameColor},
                              {"RandomBulbColor", &MapEndGameLights::RandomBulbColor}};
    return all;
}

void MapEndGameLights::AllBulbsSameColor() {
    const Color color = AnyOf(colors);
    for (const Light& light : lights) light.Shine(color);
}

void MapEndGameLights::RandomBulbColor() {
    for (const Light& light : lights) light.Shine(AnyOf(colors));
}

void LineRendererAttributes::Fields(Archive& archive) {
    archive("material", material);
    archive("colors", colors);
}

const Messages& LineRendererAttributes::Handlers() const {
    static const Messages all{{"SetRandomColor", &LineRendererAttributes::SetRandomColor}};
    return all;
}

void LineRendererAttributes::Created() {
    if (!material) {
        material = std::make_shared<Material>(*Resources::Load<Material>("Shaders/Sprite"));
        material->Set("_Color", Color{1, 0, 0});
    }
    GetObject()->Get<LineRenderer>()->material = material;
}

void LineRendererAttributes::SetRandomColor() {
    if (!colors.empty()) material->Set("_Color", AnyOf(colors));
}
