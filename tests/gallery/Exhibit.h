// Exhibit: shared by all pages of the gallery. Each page replaces the app's scene, and is loaded from a file
// next to its source.
#pragma once

#include "app/qvui/ThemeManager.h"
#include "engine/scene/ObjectTemplate.h"
#include "engine/scene/Script.h"
#include "engine/ui/Document.h"
#include "engine/ui/LayoutTemplate.h"
#include "tools/play/Steps.h"

class Exhibit {
public:
    template <class T> static Asset<T> Load(const std::string& file) {
        return AssetKind<T>::Load({file, file});
    }

    // Shows one of a template's objects, which are all hidden at first.
    static void ShowPart(const std::string& file, const std::string& name) {
        ClearScene();
        const Ref<Object> part = Load<ObjectTemplate>(file)->Instantiate()->Find(name);
        if (!part) throw PlayError("there is no '" + name + "' to show");
        part->SetActive(true);
        RunFor(0.5);
    }

    // Shows a layout, with the controller that fills it.
    template <class Page> static void ShowPage(const std::string& file) {
        ClearScene();
        const Ref<Object> object = Object::New("Page");
        const Ref<Document> document = object->Add<Document>();
        document->SetLayout(Load<LayoutTemplate>(file));
        ThemeManager::KeepFittedToScreen(document);
        object->Add<Holder<Page>>()->page = Make<Page>(document->Root());
        RunFor(0.1);
    }

private:
    template <class Page> struct Holder : Script {
        Held<Page> page;
    };
};
