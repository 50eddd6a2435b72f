// EnvironmentConfigs: a manager's settings for each scenery, and the ones in use.
//
//     <environmentConfigs><River tileTemplate="Tile"/><Space tileTemplate="Bubble"/></environmentConfigs>
#pragma once

#include "app/curriculum/GameContents.h"
#include "engine/base/Log.h"

template <class T> class EnvironmentConfigs {
public:
    // If the environment has no settings, the previous ones stay in use.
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
