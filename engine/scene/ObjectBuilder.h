// ObjectBuilder: makes objects from their authored form. Their scripts are woken by the caller.
//
//     <Object name="Lesson Map" position="0 2">
//         <MapCamera camera="#Main Camera"/>
//         <Object name="Stone" template="Map/Stone"/>
//     </Object>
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
    void AddContent(Object& object, const XmlElement& element);
    void ReadFields();

    struct Pending {
        Held<Component> component;
        const XmlElement* element;
    };
    std::string file;
    std::vector<Pending> pending;
    std::vector<Held<Object>> made;
};
