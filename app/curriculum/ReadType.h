// ReadType: reads the kind of a list entry, a member of an enumeration, from the name of its element: <Find>
// stands for SuggestedActivityType::Find.
#pragma once

#include "engine/base/Fields.h"

template <class T> void ReadType(Archive& archive, T& type) {
    if (auto found = FindEnum<T>(archive.Type()))
        type = *found;
    else
        archive.Report("there is no '" + archive.Type() + "' here");
}
