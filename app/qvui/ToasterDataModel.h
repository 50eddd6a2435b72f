// ToasterDataModel: a short message, and how long it stays.
#pragma once

#include "engine/base/Enum.h"

#include <functional>

ENUM(ToasterVariant, Default, Error)

// A toast leaves after five seconds, unless it waits to be closed or offers a button.
struct ToasterDataModel {
    std::string Message = {};
    ToasterVariant Variant = ToasterVariant::Default;
    bool IsDismissible = false; // with a button that closes it
    bool IsBanner = false;      // with a button of its own
    std::string BannerButtonText = {};
    std::function<void()> OnClosedCallback = {}; // not if another message takes its place

    bool HasBanner() const { return !IsDismissible && IsBanner && !BannerButtonText.empty(); }
    bool Stays() const { return IsDismissible || HasBanner(); }
};
