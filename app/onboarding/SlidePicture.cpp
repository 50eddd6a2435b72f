#include "app/onboarding/SlidePicture.h"

#include "engine/base/Log.h"
#include "engine/draw/Picture.h"
#include "engine/ui/LayoutTemplate.h"

CONTROL(SlidePicture)

static Sprite Load(const std::string& path) {
    const auto picture = Resources::Load<Picture>(path);
    if (!picture) Log::Error("There is no picture '{}'", path);
    return Sprite(picture.Shared());
}

SlidePicture::SlidePicture() : upright(Add<Image>()), scene(Add<Image>()) {
    AddClass("slide__picture");
    upright->AddClass("slide__upright");
    scene->AddClass("slide__scene");
}

void SlidePicture::Show(const std::string& picture) {
    const size_t name = picture.rfind('/') + 1;
    upright->SetSprite(Load(picture));
    scene->SetSprite(Load(picture.substr(0, name) + "Scenes/" + picture.substr(name)));
}

void SlidePicture::Fields(Archive& archive) {
    Element::Fields(archive);
    Set(archive, "picture", this, &SlidePicture::Show);
}
