// CameraPicture: shows what its object's camera sees as an element's picture.
//
//     <Camera halfHeight="1.5" layers="Letter"/>
//     <CameraPicture document="#Page" element="Dancer"/>
//
// It can also show just a figure, as large as fits, and follow it wherever it goes. The figure can still
// appear in the world and in other pictures.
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
    void UpdateTexture(); // makes a new one if the element's size in pixels has changed
    void ShowFigure();

    Ref<Document> document;
    std::string elementName;
    Ref<Element> element;
    Ref<Camera> camera;
    Ref<Figure> figure;
    bool showsFigure = false; // stays true once the figure is gone, so that the camera is switched off
    HandlerId sizeHandler = 0;
};
