// Kinds: the classes that authored files can name, with a way to make each. They are entered by macros such
// as COMPONENT(MapCamera), which stand in the source of the class.
#pragma once

#include "engine/base/Text.h"

#include <stdexcept>
#include <unordered_map>

template <class Made> class Kinds {
public:
    using Maker = Made (*)();
    // A kind in a namespace is named with dots: QVUI.Controls.IconButton
    Kinds(std::string_view name, Maker maker) {
        const bool isNew = Makers().emplace(Replace(name, "::", "."), maker).second;
        if (!isNew) throw std::logic_error("two classes are called " + std::string(name));
    }

    // None for an unknown name.
    static Made New(const std::string& name) {
        auto found = Makers().find(name);
        return found == Makers().end() ? nullptr : found->second();
    }

private:
    static std::unordered_map<std::string, Maker>& Makers() {
        static std::unordered_map<std::string, Maker> makers;
        return makers;
    }
};
