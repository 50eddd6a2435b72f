// ToasterDataModel: a short message and how long to show it.
#pragma once

#include "engine/base/Enum.h"

#include <functional>

ENUM(ToasterVariant, Default, Error)

// A message disappears after five seconds, unless it has a button.
struct ToasterDataModel {
    std::string Message = {};
    ToasterVariant Variant = ToasterVariant::Default;
    bool IsDismissible = false; // has a button that closes it
    bool IsBanner = false;      // has an action button
    std::string BannerButtonText = {};
    std::function<void()> OnClosedCallback = {}; // not called if another message replaces it

    bool HasBanner() const { return !IsDismissible && IsBanner && !BannerButtonText.empty(); }
    bool StaysUntilClosed() const { return IsDismissible || HasBanner(); }
};
