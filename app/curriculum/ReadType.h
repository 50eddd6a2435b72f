// ReadType: reads a list entry's type, an enum value, from its element's name: <Find> means
// SuggestedActivityType::Find.
#pragma once

#include "engine/base/Fields.h"

template <class T> void ReadType(Archive& archive, T& type) {
    if (auto found = FindEnum<T>(archive.Type()))
        type = *found;
    else
        archive.Report("there is no '" + archive.Type() + "' here");
}
