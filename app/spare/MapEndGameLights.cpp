// MapEndGameLights: a string of light bulbs. Animations change their colors.

#include "app/base/HelpersAndExtensions.h"
#include "engine/draw/Renderer.h"
#include "engine/scene/Messages.h"
#include "engine/scene/Script.h"

class MapEndGameLights : public Script {
public:
    void AllBulbsSameColor();
    void RandomBulbColor(); // picks a color for each bulb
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
COMPONENT(MapEndGameLights)

void MapEndGameLights::Fields(Archive& archive) { EACH_FIELD(archive, lights, colors); }

const Messages& MapEndGameLights::Handlers() const {
    static const Messages all{{"AllBulbsSameColor", &MapEndGameLights::AllBulbsSameColor},
                              {"RandomBulbColor", &MapEndGameLights::RandomBulbColor}};
    return all;
}

void MapEndGameLights::AllBulbsSameColor() {
    const Color color = CollectionExtensions::GetRandomEntry(colors);
    for (const Light& light : lights) light.Shine(color);
}

void MapEndGameLights::RandomBulbColor() {
    for (const Light& light : lights) light.Shine(CollectionExtensions::GetRandomEntry(colors));
}
