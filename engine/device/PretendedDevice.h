// PretendedDevice: a tablet that isn't there. Tests and `play` run on it, choose what it is like, and read in
// the log what the app has asked of it.
#pragma once

#include "engine/device/Device.h"

class PretendedDevice : public Device {
public:
    static PretendedDevice& I();

    std::string id = "6f1d3c52-8a0b-4c7e-9d44-2b7a90e5c1f3";
    std::string locale = "en_US", timeZone = "UTC";
    NetworkKind network = NetworkKind::LocalNetwork;
    float dotsPerInch = 264;
    Sides<float> unsafeEdges;
    bool isHandheld = true; // a desktop can't be turned, nor does it vibrate
    bool hasVibrationEffects = true;
    float keyboardHeight = 0; // while it is open
    bool isKeyboardOpen = false;
    KeyboardKind keyboardKind = KeyboardKind::Text;
    std::string clipboard;

    std::string Id() override { return id; }
    std::string Model() const override { return "Pretended tablet"; }
    std::string OperatingSystem() const override { return "Stepped time"; }
    std::string Locale() const override { return locale; }
    std::string TimeZone() const override { return timeZone; }
    NetworkKind Network() const override { return network; }
    float DotsPerInch() const override { return dotsPerInch; }
    Sides<float> UnsafeEdges() const override { return unsafeEdges; }
    bool CanBeTurned() const override { return isHandheld; }

    void OpenAddress(const std::string& address) override;
    bool Share(const std::string& line) override;
    std::string Clipboard() const override { return clipboard; }
    void SetClipboard(const std::string& text) override { clipboard = text; }
    bool CanVibrate() const override { return isHandheld; }
    bool HasVibrationEffects() const override { return hasVibrationEffects; }
    void Vibrate(int milliseconds, int strength) override;
    void Vibrate(VibrationEffect effect) override;
    Task<std::string> PrepareReview() override;
    Task<std::string> ShowReview() override;

    void OpenKeyboard(KeyboardKind kind) override { isKeyboardOpen = true, keyboardKind = kind; }
    void CloseKeyboard() override { isKeyboardOpen = false; }
    float KeyboardHeight() const override { return isKeyboardOpen ? keyboardHeight : 0; }
};
