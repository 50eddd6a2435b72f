// UIHelpers: shared by several widgets, for objects that aren't on every page.
#pragma once

#include "engine/canvas/CanvasImage.h"
#include "engine/canvas/CanvasText.h"

struct UIHelpers {
    // These have no effect if the object or component is missing.
    static void Show(const Ref<Object>& object, bool on) {
        if (object) object->SetActive(on);
    }
    template <class T> static void Show(const Ref<T>& component, bool on) {
        if (component) component->GetObject()->SetActive(on);
    }
    // An empty text hides its label.
    static void ShowText(const Ref<CanvasText>& label, const std::string& text) {
        Show(label, !text.empty());
        if (label) label->text = text;
    }
    // For tweens of an image's color. The image never becomes transparent, and keeps its color while
    // hidden.
    static void SetImageColorCallback(Color color, const Ref<CanvasImage>& image) {
        if (image->GetObject()->IsActive()) image->color = color.WithAlpha(1);
    }
};
