#include "engine/scene/ObjectBuilder.h"

#include "engine/assets/Resources.h"
#include "engine/scene/ObjectTemplate.h"

#include <algorithm>

std::vector<Held<Object>> ObjectBuilder::BuildAll(const XmlElement& scene, const std::string& file) {
    ObjectBuilder builder(file);
    std::vector<Held<Object>> objects;
    for (auto& element : scene.children)
        if (element.name == "Object")
            objects.push_back(builder.Create(element));
        else
            ReportContentError(file, element.line, "a scene holds objects, not '" + element.name + "'");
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
    if (const std::string* path = element.Attribute("template")) {
        auto stored = Resources::Load<ObjectTemplate>(*path);
        if (!stored)
            ReportContentError(file, element.line, "there is no template '" + *path + "'");
        else if (stored->isBeingCopied)
            ReportContentError(file, element.line, "the template '" + *path + "' contains itself");
        else
            object = stored->Copy();
    }
    if (!object) object = Make<Object>();
    made.push_back(object);
    ReadOwnValues(*object, element);
    ReadContent(*object, element);
    return object;
}

void ObjectBuilder::ReadOwnValues(Object& object, const XmlElement& element) {
    const XmlElement own{.name = element.name, .attributes = element.attributes, .line = element.line};
    XmlReader reader(own, file);
    reader.Record([&] {
        std::string path;
        reader("template", path);
        static const FieldNames names("name, tag, layer, active, position, rotation, scale");
        reader.Each(names, object.name, object.tag, object.layer, object.active, object.localPosition,
                    object.rotation, object.localScale);
    });
}

// Anything already in the object comes from its template. A second element for the same kind of component
// changes the template's second one, or adds one.
void ObjectBuilder::ReadContent(Object& object, const XmlElement& element) {
    const auto partsBelow = object.children;
    auto parts = object.components;
    for (auto& child : element.children) {
        if (child.name == "Object") {
            const std::string* name = child.Attribute("template") ? nullptr : child.Attribute("name");
            const auto part = std::ranges::find_if(
                partsBelow, [&](const Held<Object>& below) { return name && below->name == *name; });
            if (part != partsBelow.end()) {
                ReadOwnValues(**part, child);
                ReadContent(**part, child);
                continue;
            }
            Held<Object> below = Create(child);
            below->parent = &object;
            object.children.push_back(below);
            continue;
        }
        const auto part = std::ranges::find(parts, child.name, &Component::KindName);
        if (part != parts.end()) {
            pending.push_back({*part, &child});
            parts.erase(part);
        } else if (Held<Component> component = ComponentKinds::New(child.name)) {
            component->object = &object;
            object.components.push_back(component);
            pending.push_back({component, &child});
        } else {
            ReportContentError(file, child.line, "there is no component '" + child.name + "'");
        }
    }
}

Object* ObjectBuilder::Find(const std::string& name) const {
    for (auto& object : made) {
        if (object->name == name) return object.Get();
        if (Ref<Object> below = object->Find(name)) return below.Get(); // inside a copy of a template
    }
    const size_t slash = name.rfind('/');
    Object* around = slash == name.npos ? nullptr : Find(name.substr(0, slash));
    return around ? around->Find(name.substr(slash + 1)).Get() : nullptr;
}

void ObjectBuilder::ReadFields() {
    for (auto& [component, element] : pending) {
        XmlReader reader(*element, file);
        reader.SetFinder([this](const std::string& name) { return Find(name); });
        reader.Record([&, &part = *component] {
            reader("enabled", part.enabled);
            part.Fields(reader);
        });
    }
}
