// NativeShareBridge: hands a text with a link to whatever the family shares things with.
#pragma once

#include "engine/device/Device.h"

struct NativeShareBridge {
    static void Share(const std::string& text, const std::string& url) {
        Device::I().Share(text.empty() ? url : text + " " + url);
    }
};
