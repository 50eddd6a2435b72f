// CameraPicture: shows what the camera on its object sees as the picture of an element.
//
//     <Camera halfHeight="1.5" layers="Letter"/>
//     <CameraPicture document="#Page" element="Dancer"/>
#pragma once

#include "engine/draw/Camera.h"
#include "engine/ui/Document.h"

class CameraPicture : public Component {
public:
    void Fields(Archive& archive) override { archive("document", document), archive("element", elementName); }

private:
    void Enabled() override;
    void Disabled() override;
    void Fit(const Rect& box); // a new texture, as sharp as the screen

    Ref<Document> document;
    std::string elementName;
    Ref<Element> element;
    HandlerId fitting = 0;
};
