// Kinds: the classes that authored files can name, with a way to create each. Macros such as
// COMPONENT(MapCamera) register each one in its source file.
#pragma once

#include "engine/base/Text.h"

#include <stdexcept>
#include <unordered_map>

template <class Made> class Kinds {
public:
    using Maker = Made (*)();
    // Namespaces are written with dots: QVUI.Controls.ProfileButton
    Kinds(std::string_view name, Maker maker) {
        const bool isNew = Makers().emplace(Replace(name, "::", "."), maker).second;
        if (!isNew) throw std::logic_error("two classes are called " + std::string(name));
    }

    // Null for an unknown name.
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
