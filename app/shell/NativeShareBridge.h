// NativeShareBridge: shares text and a link through any app the family chooses. On computers, it only copies
// them and returns false.
#pragma once

#include "engine/device/Device.h"

struct NativeShareBridge {
    static bool Share(const std::string& text, const std::string& url) {
        return Device::I().Share(text.empty() ? url : text + " " + url);
    }
};
