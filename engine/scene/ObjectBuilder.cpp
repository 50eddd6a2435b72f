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
    if (const std::string* path = element.Attribute("template")) object = CopyTemplate(*path, element.line);
    if (!object) object = Make<Object>();
    made.push_back(object);
    ReadOwnValues(*object, element);
    ReadContent(*object, element);
    return object;
}

Held<Object> ObjectBuilder::CopyTemplate(const std::string& path, int line) const {
    const auto stored = Resources::Load<ObjectTemplate>(path);
    if (!stored) {
        ReportContentError(file, line, "there is no template '" + path + "'");
        return {};
    }
    if (stored->isBeingCopied) {
        ReportContentError(file, line, "the template '" + path + "' contains itself");
        return {};
    }
    return stored->Copy();
}

void ObjectBuilder::ReadOwnValues(Object& object, const XmlElement& element) {
    // The reader reports everything that isn't read here. So it gets a copy of the element without its
    // children, which ReadContent reads. The template's path is read too, although only Create uses it.
    const XmlElement own{.name = element.name, .attributes = element.attributes, .line = element.line};
    XmlReader reader(own, file);
    reader.Record([&] {
        std::string templatePath;
        reader("template", templatePath);
        reader("name", object.name);
        reader("tag", object.tag);
        reader("layer", object.layer);
        reader("active", object.active);
        reader("position", object.localPosition);
        reader("rotation", object.rotation);
        reader("scale", object.localScale);
    });
}

void ObjectBuilder::ReadContent(Object& object, const XmlElement& element) {
    // An element can change a child or a component from the template, but not one that another element has
    // added. So both lists are copied before elements add to the object's own.
    const std::vector<Held<Object>> templateChildren = object.children;
    // ReadComponent removes each component that it changes, so no two elements change the same one.
    std::vector<Held<Component>> unchangedComponents = object.components;
    for (auto& part : element.children)
        if (part.name == "Object")
            ReadChild(object, templateChildren, part);
        else
            ReadComponent(object, unchangedComponents, part);
}

void ObjectBuilder::ReadChild(Object& parent, const std::vector<Held<Object>>& templateChildren,
                              const XmlElement& element) {
    const std::string* name = element.Attribute("name");
    const bool hasOwnTemplate = element.Attribute("template") != nullptr; // always adds a new child
    if (name && !hasOwnTemplate) {
        const auto changed = std::ranges::find(templateChildren, *name, &Object::name);
        if (changed != templateChildren.end()) {
            ReadOwnValues(**changed, element);
            ReadContent(**changed, element);
            return;
        }
    }
    Held<Object> child = Create(element);
    child->parent = &parent;
    parent.children.push_back(child);
}

// Changes the template's first component of the element's kind that's still unchanged, or else adds one.
void ObjectBuilder::ReadComponent(Object& object, std::vector<Held<Component>>& unchangedComponents,
                                  const XmlElement& element) {
    const auto changed = std::ranges::find(unchangedComponents, element.name, &Component::KindName);
    if (changed != unchangedComponents.end()) {
        pending.push_back({*changed, &element});
        unchangedComponents.erase(changed);
        return;
    }
    Held<Component> component = ComponentKinds::New(element.name);
    if (!component)
        return ReportContentError(file, element.line, "there is no component '" + element.name + "'");
    component->object = &object;
    object.components.push_back(component);
    pending.push_back({component, &element});
}

Object* ObjectBuilder::Find(const std::string& name) const {
    for (auto& object : made) {
        if (object->name == name) return object.Get();
        // Of a template's copy, only the topmost object is in `made`.
        if (Ref<Object> below = object->Find(name)) return below.Get();
    }
    // "Stone/Moss" is the Moss below Stone.
    const size_t slash = name.rfind('/');
    if (slash == name.npos) return nullptr;
    const Object* ancestor = Find(name.substr(0, slash));
    return ancestor ? ancestor->Find(name.substr(slash + 1)).Get() : nullptr;
}

// Called once all objects are there, since a field may refer to any of them.
void ObjectBuilder::ReadFields() {
    for (auto& [held, element] : pending) {
        Component& component = *held;
        XmlReader reader(*element, file);
        reader.SetFinder([this](const std::string& name) { return Find(name); });
        reader.Record([&] {
            reader("enabled", component.enabled);
            component.Fields(reader);
        });
    }
}
