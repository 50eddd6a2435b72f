#include "app/onboarding/SlidePicture.h"

#include "engine/assets/LoadNamed.h"
#include "engine/draw/Picture.h"
#include "engine/ui/LayoutTemplate.h"

CONTROL(SlidePicture)

// Content names only the upright picture. The scene for landscape has the same name, in the folder Scenes.
void Field<SlidePictures>::Visit(Archive& archive, SlidePictures& pictures) {
    std::string path;
    archive.Value(path);
    const size_t nameStart = path.rfind('/') + 1;
    const std::string folder = path.substr(0, nameStart), name = path.substr(nameStart);
    pictures.upright = LoadNamed<Picture>(archive, path);
    if (pictures.upright) pictures.scene = LoadNamed<Picture>(archive, folder + "Scenes/" + name);
}

SlidePicture::SlidePicture() : upright(Add<Image>()), scene(Add<Image>()) {
    AddClass("slide__picture");
    upright->AddClass("slide__upright");
    scene->AddClass("slide__scene");
}

void SlidePicture::Show(const SlidePictures& pictures) {
    upright->SetSprite(Sprite(pictures.upright.Shared()));
    scene->SetSprite(Sprite(pictures.scene.Shared()));
}

void SlidePicture::Fields(Archive& archive) {
    Element::Fields(archive);
    Set(archive, "picture", this, &SlidePicture::Show);
}
