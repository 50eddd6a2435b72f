// Device: facts about what the app runs on, and what it can do for the app.
//
// Everything the app asks of the operating system goes through this class. In normal use, it's the desktop;
// stepped runs have a SimulatedDevice, which doesn't really open, copy or vibrate anything.
#pragma once

#include "engine/base/Enum.h"
#include "engine/base/Task.h"
#include "engine/base/Vector.h"

#include <string>

ENUM(NetworkKind, None, MobileData, LocalNetwork)
ENUM(VibrationEffect, Tick, Click, HeavyClick, Light, Medium, Success, Warning)
ENUM(KeyboardKind, Text, Email, Number) // for the on-screen keyboard

class Device {
public:
    static Device& I();
    virtual ~Device() = default;

    // --- Facts ---

    static std::string AppVersion();
    static bool isDevelopmentBuild; // set by the build, unless overridden at startup
    // Stays the same across restarts and updates; stored with the saved data. Together with an account
    // number, it's a login, so logs and reports use the device's alias.
    virtual std::string Id();
    std::string Alias();
    virtual std::string Model() const = 0;
    virtual std::string OperatingSystem() const = 0;
    virtual std::string Locale() const = 0;           // such as "en_US"
    virtual std::string TimeZone() const = 0;         // such as "Europe/Berlin"
    virtual NetworkKind Network() const = 0;          // right now
    static inline bool isServerOnThisMachine = false; // so reachable without a network
    virtual float DotsPerInch() const = 0;
    // The margins for notches and round corners, in pixels, when the device is held upright.
    // Screen::SafeAreaInsets returns them for the current orientation.
    virtual Sides<float> SafeAreaInsets() const { return {}; }
    virtual bool CanBeTurned() const { return true; } // false on desktops: windows can have any shape

    // --- What the system does for the app ---

    virtual void KeepScreenOn() {}
    virtual void OpenUrl(const std::string& url) = 0; // a web page, or mailto: for a new email
    // Whether the system asks where to share it. If not, the line was only copied.
    virtual bool Share(const std::string& line) = 0;

    // The last text copied, in any app.
    virtual std::string Clipboard() const = 0;
    virtual void SetClipboard(const std::string& text) = 0;

    // Does nothing without a motor. The strength is from 1 to 255; 0 is off.
    virtual bool CanVibrate() const { return false; }
    virtual void Vibrate(int /*milliseconds*/, int /*strength*/) {}
    virtual void Vibrate(VibrationEffect) {}
    virtual bool HasVibrationEffects() const { return false; } // older phones only take a time and strength

    // The store's review prompt, in two steps. Each returns the name of its error, or "".
    virtual Task<std::string> PrepareReview() { return Answer("NoStore"); }
    virtual Task<std::string> ShowReview() { return Answer("NoStore"); }

    // --- On-screen keyboard ---

    virtual void OpenKeyboard(KeyboardKind kind) = 0;
    virtual void CloseKeyboard() = 0;
    virtual float KeyboardHeight() const { return 0; } // in pixels; grows as it slides up

    // --- Links that open the app ---

    static void OpenLink(const std::string& link);
    static inline Event<const std::string&> LinkOpened;
    // The link the app was started with, or one that came before LinkOpened had a handler.
    static inline std::string launchLink;

protected:
    static Task<std::string> Answer(std::string text); // a task that's already done, with this result
};

// A new identifier such as "0b8ef2a1-4a6c-4a3e-9b0e-6f3f4f1c2d5e".
std::string NewGuid();
