#include "older/widgets/QVInputField.h"

COMPONENT(QVInputField)

void QVInputField::Fields(Archive& archive) {
    EACH_FIELD(archive, errorBackgroundSprite, inactiveBackgroundSprite, activeBackgroundSprite);
}

void QVInputField::SetError() {
    hasError = true;
    Show(errorBackgroundSprite);
}

void QVInputField::SetValidated() {
    hasError = false;
    SetInactive();
}

void QVInputField::SetActive() {
    if (!hasError) Show(activeBackgroundSprite);
}

void QVInputField::SetInactive() {
    if (!hasError) Show(inactiveBackgroundSprite);
}
