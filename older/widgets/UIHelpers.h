// UIHelpers: what several widgets do with objects that a page may leave out.
#pragma once

#include "engine/canvas/CanvasImage.h"

struct UIHelpers {
    // Both do nothing if the object or the component is missing.
    static void Show(const Ref<Object>& object, bool on) {
        if (object) object->SetActive(on);
    }
    template <class T> static void Show(const Ref<T>& component, bool on) {
        if (component) component->GetObject()->SetActive(on);
    }
    // For tweens of an image's colour: it never gets transparent, and one that isn't shown keeps its colour.
    static void SetImageColorCallback(Color color, const Ref<CanvasImage>& image) {
        if (image->GetObject()->IsActive()) image->color = color.WithAlpha(1);
    }
};
