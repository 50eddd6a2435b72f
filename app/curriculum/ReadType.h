// ReadType: in a list whose entries are told apart by an enumeration, an entry is named by its member.
#pragma once

#include "engine/base/Fields.h"

template <class T> void ReadType(Archive& archive, T& type) {
    if (auto found = FindEnum<T>(archive.Type()))
        type = *found;
    else
        archive.Report("there is no '" + archive.Type() + "' here");
}
