// EnvironmentConfigs: what a manager needs for each scenery, and what it needs for the one that is played in.
//
//     <environmentConfigs><River tileTemplate="Tile"/><Space tileTemplate="Bubble"/></environmentConfigs>
#pragma once

#include "app/curriculum/GameContents.h"
#include "engine/base/Log.h"

template <class T> class EnvironmentConfigs {
public:
    // Without one for that environment, the last stays in use.
    void Choose(WordBuildEnvironment environment, const char* manager) {
        const auto found = all.find(environment);
        if (found == all.end())
            return Log::Error("Cannot find {} config for environment {}", manager, EnumName(environment));
        current = found->second;
    }
    T* operator->() { return &current; }

private:
    friend struct Field<EnvironmentConfigs>;
    std::map<WordBuildEnvironment, T> all;
    T current;
};

template <class T> struct Field<EnvironmentConfigs<T>> {
    static void Visit(Archive& archive, EnvironmentConfigs<T>& configs) {
        Field<std::map<WordBuildEnvironment, T>>::Visit(archive, configs.all);
    }
};
