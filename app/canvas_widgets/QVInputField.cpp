#include "app/canvas_widgets/QVInputField.h"

COMPONENT(QVInputField)

void QVInputField::Fields(Archive& archive) {
    archive("errorBackgroundSprite", errorBackgroundSprite);
    archive("inactiveBackgroundSprite", inactiveBackgroundSprite);
    archive("activeBackgroundSprite", activeBackgroundSprite);
}
