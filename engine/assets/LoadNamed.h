// LoadNamed: loads an asset that a document names only in part, as "Sam" for "Characters/Audio Clips/Sam".
// The caller passes the full path. If there's no such asset, the document's author is told, as for Asset
// fields.
#pragma once

#include "engine/assets/Resources.h"

template <class T> Asset<T> LoadNamed(Archive& document, const std::string& path) {
    Asset<T> asset = Resources::Load<T>(path);
    if (!asset) document.Report("there is no " + std::string(TypeName<T>()) + " '" + path + "'");
    return asset;
}
