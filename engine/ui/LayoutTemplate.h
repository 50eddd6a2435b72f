// LayoutTemplate: an authored page or a part of one, of which any number of copies can be made.
//
//     <Element name="Page" class="page">
//         <Label class="title" text="Hello" textKey="greeting"/>
//         <Template name="Dialog" layout="Layouts/Components/Dialog"/>
//     </Element>
//
// A tag names a kind of element, an attribute something that the kind can set.
#pragma once

#include "engine/assets/Resources.h"
#include "engine/base/Kinds.h"
#include "engine/base/Xml.h"
#include "engine/ui/Element.h"

// The root of a template's copy. It takes no hits; what lies in it does.
class TemplateContainer : public Element {
public:
    TemplateContainer() { SetTakesHits(false); }
};

class LayoutTemplate {
public:
    LayoutTemplate(const XmlElement& root, std::string_view file);

    Held<TemplateContainer> Instantiate() const;
    Ref<Element> AddTo(Element& parent) const; // without a container; gives the copy

private:
    struct Tag {
        XmlElement attributes; // without children, which are no fields
        std::vector<Tag> children;
        mutable bool isChecked = false; // what is wrong with it is told once, however many copies are made
    };
    Tag Prepare(const XmlElement& element) const;
    Ref<Element> Add(const Tag& tag, Element& parent) const;

    Symbol file;
    Tag root;
};

template <> struct AssetKind<LayoutTemplate> {
    static constexpr const char* Endings = ".xml";
    static std::shared_ptr<LayoutTemplate> Load(const ResourceFile& file);
};

// Makes a kind of element known to layouts under its name: CONTROL(Slider) in its source.
using ElementKinds = Kinds<Held<Element>>;
#define CONTROL(Type)                                                                                        \
    static const ElementKinds JOIN_NAMES(control, __COUNTER__)(                                              \
        #Type, []() -> Held<Element> { return Make<Type>(); });
#define JOIN_NAMES(a, b) JOIN_NAMES_OF(a, b)
#define JOIN_NAMES_OF(a, b) a##b

// For Fields() of elements: gives the attribute to the setter that code uses too, if the layout sets it.
template <class T, class C, class V>
void Set(Archive& archive, const char* attribute, T* control, void (C::*setter)(V)) {
    using Value = std::decay_t<V>;
    std::optional<std::conditional_t<std::is_same_v<Value, std::string_view>, std::string, Value>> value;
    archive(attribute, value);
    if (value) (control->*setter)(*value);
}
