// SimulatedDevice: a virtual tablet. Tests and `play` run on it, set it up, and check the log for what the
// app asked it to do.
#pragma once

#include "engine/device/Device.h"

class SimulatedDevice : public Device {
public:
    static SimulatedDevice& I();

    std::string id = "6f1d3c52-8a0b-4c7e-9d44-2b7a90e5c1f3";
    std::string locale = "en_US", timeZone = "UTC";
    NetworkKind network = NetworkKind::LocalNetwork;
    float dotsPerInch = 264;
    Sides<float> safeAreaInsets;
    bool isHandheld = true; // desktops can't be turned and don't vibrate
    bool hasVibrationEffects = true;
    float keyboardHeight = 0; // while it is open
    bool isKeyboardOpen = false;
    KeyboardKind keyboardKind = KeyboardKind::Text;
    std::string clipboard;

    std::string Id() override { return id; }
    std::string Model() const override { return "Simulated tablet"; }
    std::string OperatingSystem() const override { return "Stepped time"; }
    std::string Locale() const override { return locale; }
    std::string TimeZone() const override { return timeZone; }
    NetworkKind Network() const override { return network; }
    float DotsPerInch() const override { return dotsPerInch; }
    Sides<float> SafeAreaInsets() const override { return safeAreaInsets; }
    bool CanBeTurned() const override { return isHandheld; }

    void OpenUrl(const std::string& url) override;
    bool Share(const std::string& line) override;
    std::string Clipboard() const override { return clipboard; }
    void SetClipboard(const std::string& text) override { clipboard = text; }
    bool CanVibrate() const override { return isHandheld; }
    bool HasVibrationEffects() const override { return hasVibrationEffects; }
    void Vibrate(int milliseconds, int strength) override;
    void Vibrate(VibrationEffect effect) override;
    Task<std::string> PrepareReview() override;
    Task<std::string> ShowReview() override;

    void OpenKeyboard(KeyboardKind kind) override {
        isKeyboardOpen = true;
        keyboardKind = kind;
    }
    void CloseKeyboard() override { isKeyboardOpen = false; }
    float KeyboardHeight() const override { return isKeyboardOpen ? keyboardHeight : 0; }
};
