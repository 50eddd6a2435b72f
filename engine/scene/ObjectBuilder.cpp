#include "engine/scene/ObjectBuilder.h"

#include "engine/assets/Resources.h"
#include "engine/scene/Scenes.h"

std::vector<Held<Object>> ObjectBuilder::BuildAll(const XmlElement& scene, const std::string& file) {
    ObjectBuilder builder(file);
    std::vector<Held<Object>> objects;
    for (auto& element : scene.children)
        if (element.name == "Object")
            objects.push_back(builder.Create(element));
        else
            ReportAuthored(file, element.line, "a scene holds objects, not '" + element.name + "'");
    builder.ReadFields();
    return objects;
}

Held<Object> ObjectBuilder::Build(const XmlElement& object, const std::string& file) {
    ObjectBuilder builder(file);
    Held<Object> built = builder.Create(object);
    builder.ReadFields();
    return built;
}

Held<Object> ObjectBuilder::Create(const XmlElement& element) {
    Held<Object> object;
    XmlElement own{.name = element.name, .attributes = element.attributes, .line = element.line};
    if (const std::string* path = element.Attribute("template")) {
        auto stored = Resources::Load<ObjectTemplate>(*path);
        if (!stored)
            ReportAuthored(file, element.line, "there is no template '" + *path + "'");
        else if (stored->isBeingCopied)
            ReportAuthored(file, element.line, "the template '" + *path + "' holds itself");
        else
            object = stored->Copy();
    }
    if (!object) object = Make<Object>();

    XmlReader reader(own, file);
    reader.Record([&] {
        std::string path;
        reader("template", path);
        static const FieldNames names("name, tag, layer, active, position, rotation, scale");
        reader.Each(names, object->name, object->tag, object->layer, object->active, object->localPosition,
                    object->rotation, object->localScale);
    });
    made.push_back(object);
    AddContent(*object, element);
    return object;
}

void ObjectBuilder::AddContent(Object& object, const XmlElement& element) {
    for (auto& child : element.children) {
        if (child.name == "Object") {
            Held<Object> below = Create(child);
            below->parent = &object;
            object.children.push_back(below);
        } else if (Held<Component> component = ComponentKinds::New(child.name)) {
            component->object = &object;
            object.components.push_back(component);
            pending.push_back({component, &child});
        } else {
            ReportAuthored(file, child.line, "there is no component '" + child.name + "'");
        }
    }
}

void ObjectBuilder::ReadFields() {
    for (auto& [component, element] : pending) {
        XmlReader reader(*element, file);
        reader.SetFinder([this](const std::string& name) -> Kept* {
            for (auto& object : made) {
                if (object->name == name) return object.Get();
                if (Ref<Object> below = object->Find(name)) return below.Get(); // in a template's copy
            }
            return nullptr;
        });
        reader.Record([&, &part = *component] {
            reader("enabled", part.enabled);
            part.Fields(reader);
        });
    }
}
