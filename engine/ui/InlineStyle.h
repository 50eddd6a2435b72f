// Style values that code sets for one element. They override the style sheets until unset:
//
//     element->Style().opacity = 0.5f;
//     element->Style().opacity.Unset();
#pragma once

#include "engine/ui/Element.h"
#include "engine/ui/Style.h"

template <Property property> class InlineValue {
public:
    using Type = typename ValueOf<property>::Type;

    void operator=(const Type& value) const;
    template <class T>
        requires(!std::is_same_v<T, Type> && std::is_constructible_v<Type, const T&>)
    void operator=(const T& value) const {
        *this = Type(value);
    }
    template <class T>
        requires requires(const T& asset) { Type(asset.Shared()); }
    void operator=(const T& asset) const {
        *this = Type(asset.Shared());
    }

    void Unset() const; // goes back to the style sheets' value
    bool IsSet() const;
    // The value set by code, or the initial value. Element::Resolved() also includes the style sheets.
    Type Get() const;
    operator Type() const { return Get(); }

private:
    friend union InlineStyle;
    explicit InlineValue(Element* of) : element(of) {}
    Element* element;
};

// All members hold the same pointer to the element, but each type knows its own property.
union InlineStyle {
    explicit InlineStyle(Element* of) : display(of) {}

#define INLINE_VALUE(name, member) InlineValue<Property::name> name;
    STYLE_PROPERTIES(INLINE_VALUE)
#undef INLINE_VALUE
};

template <Property property> void InlineValue<property>::operator=(const Type& value) const {
    PartialStyle& style = element->Inlined();
    auto& current = ValueOf<property>::In(style.values);
    if (IsSet() && current == value) return;
    current = value;
    style.properties.set(size_t(property));
    element->InlineChanged(property);
}
template <Property property> void InlineValue<property>::Unset() const {
    if (!IsSet()) return;
    element->inlined->properties.reset(size_t(property));
    element->InlineChanged(property);
}
template <Property property> bool InlineValue<property>::IsSet() const {
    return element->inlined && element->inlined->properties[size_t(property)];
}
template <Property property> auto InlineValue<property>::Get() const -> Type {
    return IsSet() ? ValueOf<property>::In(element->inlined->values) : ValueOf<property>::In(InitialStyle());
}
