// LineRendererAttributes: gives the line on its object a material, whose color can be picked at random.

#include "app/base/HelpersAndExtensions.h"
#include "engine/draw/LineRenderer.h"
#include "engine/scene/Messages.h"
#include "engine/scene/Script.h"

class LineRendererAttributes : public Script {
public:
    void SetRandomColor();
    const Messages& Handlers() const override;
    void Fields(Archive& archive) override;

private:
    void Created() override;

    std::shared_ptr<Material> material; // red if there is none
    std::vector<Color> colors;
};
COMPONENT(LineRendererAttributes)

void LineRendererAttributes::Fields(Archive& archive) { EACH_FIELD(archive, material, colors); }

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
    if (!colors.empty()) material->Set("_Color", CollectionExtensions::GetRandomEntry(colors));
}
