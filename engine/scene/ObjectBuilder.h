// ObjectBuilder: makes objects from their authored form. Their scripts are woken by the caller.
//
//     <Object name="Lesson Map" position="0 2">
//         <MapCamera camera="#Main Camera"/>
//         <Object name="Stone" template="Map/Stone"/>
//     </Object>
//
// An element in a copy of a template changes the template's parts, its components by their kinds and the
// objects below it by their names, or else is added to them:
//
//     <Object name="Stone" template="Map/Stone">
//         <SpriteRenderer color="#888"/>
//         <Object name="Moss" active="false"/>
//     </Object>
//
// Where several copies have parts of the same name, "#Stone/Moss" names that of one.
#pragma once

#include "engine/base/Xml.h"
#include "engine/scene/Object.h"

class ObjectBuilder {
public:
    // All objects that the element holds, so that they can name one another; or one object itself.
    static std::vector<Held<Object>> BuildAll(const XmlElement& scene, const std::string& file);
    static Held<Object> Build(const XmlElement& object, const std::string& file);

private:
    explicit ObjectBuilder(std::string f) : file(std::move(f)) {}
    Held<Object> Create(const XmlElement& element);
    void ReadOwnValues(Object& object, const XmlElement& element);
    void ReadContent(Object& object, const XmlElement& element);
    Object* Find(const std::string& name) const;
    void ReadFields();

    struct Pending {
        Held<Component> component;
        const XmlElement* element;
    };
    std::string file;
    std::vector<Pending> pending;
    std::vector<Held<Object>> made;
};
