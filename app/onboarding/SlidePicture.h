// SlidePicture: the picture on an onboarding slide. In landscape, its scene is shown instead: a larger
// picture of the same name, which fills half the screen. The style sheets choose between the two.
//
//     <SlidePicture picture="Onboarding/Lap"/>        and its scene Onboarding/Scenes/Lap
#pragma once

#include "engine/assets/Resources.h"
#include "engine/ui/Image.h"

class Picture;

struct SlidePictures {
    Asset<Picture> upright, scene;
};
template <> struct Field<SlidePictures> {
    static void Visit(Archive& archive, SlidePictures& pictures);
};

class SlidePicture : public Element {
public:
    SlidePicture();

    void Show(const SlidePictures& pictures);
    void Fields(Archive& archive) override;

private:
    const Ref<Image> upright, scene;
};
