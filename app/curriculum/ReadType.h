// ReadType: reads list entries whose type is their element's name: <Find> means SuggestedActivityType::Find.
#pragma once

#include "engine/base/Fields.h"

template <class T> void ReadType(Archive& archive, T& type) {
    if (auto found = FindEnum<T>(archive.Type()))
        type = *found;
    else
        archive.Report("there is no '" + archive.Type() + "' here");
}

// Reads an element whose entries have different types. For each of them, archive.Type() says which it is.
inline void ReadMixedContent(Archive& archive, const std::function<void()>& readEntry) {
    constexpr size_t unusedSize = 0; // only matters when writing
    archive.Enter(Content);
    archive.List(unusedSize, [&](size_t) { readEntry(); });
    archive.Leave();
}
