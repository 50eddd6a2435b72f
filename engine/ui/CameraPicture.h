// CameraPicture: shows what the camera on its object sees as the picture of an element.
//
//     <Camera halfHeight="1.5" layers="Letter"/>
//     <CameraPicture document="#Page" element="Dancer"/>
//
// Or a figure alone, as large as it fits, wherever it goes. It may be seen in the world and in other pictures
// too.
//
//     <Camera/><CameraPicture document="#Page" element="Child" figure="#Jumper"/>
#pragma once

#include "engine/draw/Camera.h"
#include "engine/motion/Figure.h"
#include "engine/scene/Script.h"
#include "engine/ui/Document.h"

class CameraPicture : public Script {
public:
    void Fields(Archive& archive) override;

private:
    void Enabled() override;
    void Disabled() override;
    void LateFrame() override;
    void Fit(); // a new texture, as sharp as the screen

    Ref<Document> document;
    std::string elementName;
    Ref<Element> element;
    Ref<Camera> camera;
    Ref<Figure> figure;
    bool isOfFigure = false;
    HandlerId fitting = 0;
};
