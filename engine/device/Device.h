// Device: what the app runs on, what can be known of it and asked of it.
//
// All that the app asks of the operating system goes through this class. While a person plays, it is that of
// the desktop; a stepped run has a PretendedDevice instead, which opens, copies and vibrates nothing real.
#pragma once

#include "engine/base/Enum.h"
#include "engine/base/Task.h"
#include "engine/base/Vector.h"

#include <string>

ENUM(NetworkKind, None, MobileData, LocalNetwork)
ENUM(VibrationEffect, Tick, Click, HeavyClick, Light, Medium, Success, Warning)
ENUM(KeyboardKind, Text, Email, Number) // what the keyboard on the screen offers

class Device {
public:
    static Device& I();
    virtual ~Device() = default;

    // --- Facts ---

    static std::string AppVersion();
    static bool isDevelopmentBuild; // as it is compiled, unless the app is started as the other kind
    // The same over restarts and updates; lies with the lasting data. With the number of an account it is a
    // login, so logs and reports name the device by its alias.
    virtual std::string Id();
    std::string Alias();
    virtual std::string Model() const = 0;
    virtual std::string OperatingSystem() const = 0;
    virtual std::string Locale() const = 0;   // such as "en_US"
    virtual std::string TimeZone() const = 0; // such as "Europe/Berlin"
    virtual NetworkKind Network() const = 0;  // as it is now
    static inline bool isServerHere = false;  // on this machine, which it answers without any network
    // Of the screen, as it is held upright.
    virtual float DotsPerInch() const = 0;
    virtual Sides<float> UnsafeEdges() const { return {}; } // in pixels, behind notches and round corners
    virtual bool CanBeTurned() const { return true; }       // a desktop can't; its window has any shape

    // --- What the system does for the app ---

    virtual void KeepScreenOn() {}
    virtual void OpenAddress(const std::string& address) = 0; // a web page, or mailto: for a new mail
    // Whether the system asks where to. Otherwise the line has only been copied.
    virtual bool Share(const std::string& line) = 0;

    // The text that was copied last, in any app.
    virtual std::string Clipboard() const = 0;
    virtual void SetClipboard(const std::string& text) = 0;

    // Nothing happens without a motor. A strength goes from 1 to 255; 0 is silence.
    virtual bool CanVibrate() const { return false; }
    virtual void Vibrate(int /*milliseconds*/, int /*strength*/) {}
    virtual void Vibrate(VibrationEffect) {}
    virtual bool HasVibrationEffects() const { return false; } // older phones know only times and strengths

    // The store's prompt for a review, in two steps. Each gives the name of its error, or nothing.
    virtual Task<std::string> PrepareReview() { return Answer("NoStore"); }
    virtual Task<std::string> ShowReview() { return Answer("NoStore"); }

    // --- The keyboard on the screen ---

    virtual void OpenKeyboard(KeyboardKind kind) = 0;
    virtual void CloseKeyboard() = 0;
    virtual float KeyboardHeight() const { return 0; } // in pixels, as it rises

    // --- Links that lead into the app ---

    static void OpenLink(const std::string& link);
    static inline Event<const std::string&> LinkOpened;
    // That the app was started with, or that has come before anybody heard of LinkOpened.
    static inline std::string launchLink;

protected:
    static Task<std::string> Answer(std::string text); // at once
};

// A new identifier such as "0b8ef2a1-4a6c-4a3e-9b0e-6f3f4f1c2d5e".
std::string NewGuid();
