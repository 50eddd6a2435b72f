// NativeShareBridge: hands a text with a link to whatever the family shares things with. A computer only
// copies it, and answers false.
#pragma once

#include "engine/device/Device.h"

struct NativeShareBridge {
    static bool Share(const std::string& text, const std::string& url) {
        return Device::I().Share(text.empty() ? url : text + " " + url);
    }
};
