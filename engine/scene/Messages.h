// Messages: maps names to methods, for calls whose names come from data.
#pragma once

#include "engine/assets/Resources.h"

#include <any>
#include <functional>
#include <map>
#include <string>

class Script;

class Messages {
public:
    using Call = std::function<void(Script&, const std::any&)>;

    struct Entry {
        // If the method takes no parameter, the argument is dropped. If the argument is missing, the
        // parameter is 0, false or empty.
        template <class S> Entry(const char* n, void (S::*method)())
            : name(n), call([method](Script& script, const std::any&) {
                  S& receiver = static_cast<S&>(script);
                  (receiver.*method)();
              }) {}
        template <class S, class A> Entry(const char* n, void (S::*method)(A))
            : name(n), call([method](Script& script, const std::any& argument) {
                  S& receiver = static_cast<S&>(script);
                  (receiver.*method)(To<std::decay_t<A>>(argument));
              }) {}
        std::string name;
        Call call;
    };

    Messages() = default;
    Messages(std::initializer_list<Entry> own) : Messages(Messages(), own) {}
    // Includes the base class's messages, except for names that are redefined here.
    Messages(const Messages& base, std::initializer_list<Entry> own) : calls(base.calls) {
        for (auto& entry : own) calls[entry.name] = entry.call;
    }

    const Call* Find(const std::string& name) const {
        auto found = calls.find(name);
        return found == calls.end() ? nullptr : &found->second;
    }

private:
    // Converts a call's argument to the type of the method's parameter. If that isn't possible, returns 0,
    // false or an empty value.
    template <class T> static T To(const std::any& argument) {
        if (auto* same = std::any_cast<T>(&argument)) return *same;
        if constexpr (std::is_arithmetic_v<T>) {
            return ToNumber<T>(argument);
        } else if constexpr (std::is_same_v<T, std::string>) {
            if (auto* text = std::any_cast<const char*>(&argument)) return *text;
        } else if constexpr (IsAsset<T>) {
            T asset;
            if (auto* path = std::any_cast<std::string>(&argument)) Load(asset, *path);
            return asset;
        }
        return T();
    }
    template <class T> static T ToNumber(const std::any& argument) {
        if (auto* value = std::any_cast<int>(&argument)) return T(*value);
        if (auto* value = std::any_cast<float>(&argument)) return T(*value);
        if (auto* value = std::any_cast<double>(&argument)) return T(*value);
        if (auto* value = std::any_cast<bool>(&argument)) return T(*value);
        auto* text = std::any_cast<std::string>(&argument); // a constant from a scene
        if (!text) return T();
        if (*text == "true") return T(1);
        double number = 0;
        ParseNumber(*text, number);
        return T(number);
    }
    template <class T> static constexpr bool IsAsset = false;
    template <class A> static constexpr bool IsAsset<Asset<A>> = true;
    template <class A> static void Load(Asset<A>& asset, const std::string& path) {
        asset = Resources::Load<A>(path);
    }

    std::map<std::string, Call> calls;
};
