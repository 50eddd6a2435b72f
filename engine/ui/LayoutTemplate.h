// LayoutTemplate: an authored page, or part of one, that can be copied any number of times.
//
//     <Element name="Page" class="page">
//         <Label class="title" text="Hello"/>
//         <Template name="Dialog" layout="Layouts/Components/Dialog"/>
//     </Element>
//
// Each tag is a kind of element, and its attributes are values that can be set on it.
#pragma once

#include "engine/assets/Resources.h"
#include "engine/base/Kinds.h"
#include "engine/base/Xml.h"
#include "engine/ui/Element.h"

// The root of a template's copy. It takes no hits, but the elements in it do.
class TemplateContainer : public Element {
public:
    TemplateContainer() { SetTakesHits(false); }
};

class LayoutTemplate {
public:
    LayoutTemplate(const XmlElement& root, std::string_view file);

    Held<TemplateContainer> Instantiate() const;
    Ref<Element> AddTo(Element& parent) const; // adds a copy without a container and returns it

private:
    struct Tag {
        XmlElement xml; // without its children, which are tags of their own
        std::vector<Tag> children;
        mutable bool hasCopies = false; // if so, its errors have been reported
    };
    Tag ReadTag(const XmlElement& element) const;
    Ref<Element> Add(const Tag& tag, Element& parent) const;

    Symbol file;
    Tag root;
};

template <> struct AssetKind<LayoutTemplate> {
    static constexpr const char* Endings = ".xml";
    static std::shared_ptr<LayoutTemplate> Load(const ResourceFile& file);
};

// Makes a kind of element available by name in layouts: write CONTROL(Slider) in its source file.
using ElementKinds = Kinds<Held<Element>>;
#define CONTROL(Type)                                                                                        \
    static const ElementKinds JOIN_NAMES(control, __COUNTER__)(                                              \
        #Type, []() -> Held<Element> { return Make<Type>(); });
#define JOIN_NAMES(a, b) JOIN_NAMES_OF(a, b)
#define JOIN_NAMES_OF(a, b) a##b

// For use in an element's Fields(): if the layout sets the attribute, passes it to the setter that code uses.
template <class T, class C, class V>
void Set(Archive& archive, const char* attribute, T* control, void (C::*setter)(V)) {
    using Parameter = std::decay_t<V>;
    // A string_view needs a string that holds its text.
    constexpr bool isView = std::is_same_v<Parameter, std::string_view>;
    using Value = std::conditional_t<isView, std::string, Parameter>;
    std::optional<Value> value;
    archive(attribute, value);
    if (value) (control->*setter)(*value);
}
