// ObjectBuilder: creates objects from XML. The caller wakes their scripts.
//
//     <Object name="Lesson Map" position="0 2">
//         <MapCamera camera="#Main Camera"/>
//         <Object name="Stone" template="Map/Stone"/>
//     </Object>
//
// Inside a copy of a template, an element changes the component of the same kind, or the object below it with
// the same name. If there isn't one yet, it's added:
//
//     <Object name="Stone" template="Map/Stone">
//         <SpriteRenderer color="#888"/>
//         <Object name="Moss" active="false"/>
//     </Object>
//
// If several copies have parts with the same name, "#Stone/Moss" means the one in Stone.
#pragma once

#include "engine/base/Xml.h"
#include "engine/scene/Object.h"

class ObjectBuilder {
public:
    // Builds all objects in the element, which can refer to each other, or a single object.
    static std::vector<Held<Object>> BuildAll(const XmlElement& scene, const std::string& file);
    static Held<Object> Build(const XmlElement& object, const std::string& file);

private:
    explicit ObjectBuilder(std::string f) : file(std::move(f)) {}
    Held<Object> Create(const XmlElement& element);
    // Returns null if there is no such template or it contains itself.
    Held<Object> CopyTemplate(const std::string& path, int line) const;
    void ReadOwnValues(Object& object, const XmlElement& element);
    void ReadContent(Object& object, const XmlElement& element);
    void ReadChild(Object& parent, const std::vector<Held<Object>>& templateChildren,
                   const XmlElement& element);
    void ReadComponent(Object& object, std::vector<Held<Component>>& unchangedComponents,
                       const XmlElement& element);
    Object* Find(const std::string& name) const;
    void ReadFields();

    struct Pending {
        Held<Component> component;
        const XmlElement* element;
    };
    std::string file;
    std::vector<Pending> pending; // components whose fields ReadFields has yet to read
    std::vector<Held<Object>> made;
};
