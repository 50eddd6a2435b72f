// UnsyncedDataPersistence: data that stays on this device, even after restarting or logging out: each child's
// lesson times, and the device's settings. SetGameLevelCompleted also informs the server.
#pragma once

#include "app/user/ChildModel.h"
#include "engine/store/Preferences.h"

class UnsyncedDataPersistence {
public:
    // Times are in Unix seconds; 0 or -1 means none. StartLessonDT is when the child last started or finished
    // a lesson, and NextLessonDT when the next one opens.
    static int GetLastOpenedLessonIndex(const std::string& childsId) {
        return Get(LastOpenedLessonIndexes, childsId, -1);
    }
    static void SetLastOpenedLessonIndex(const std::string& childsId, int index) {
        Set(LastOpenedLessonIndexes, childsId, index);
    }
    static int64_t GetStartLessonDT(const std::string& childsId) {
        return Get<int64_t>(StartLessonDTs, childsId, 0);
    }
    static void SetStartLessonDT(const std::string& childsId, int64_t dt) {
        Set(StartLessonDTs, childsId, dt);
    }
    static int64_t GetNextLessonDT(const std::string& childsId) {
        return Get<int64_t>(NextLessonDTs, childsId, 0);
    }
    static void SetNextLessonDT(const std::string& childsId, int64_t dt) { Set(NextLessonDTs, childsId, dt); }
    static bool BackgroundMusicEnabled() { return Preferences::Get(BackgroundMusic, 1) == 1; }
    static void SetBackgroundMusicEnabled(bool on) { Preferences::Set(BackgroundMusic, int(on)); }
    static bool HapticVibrationEnabled() { return Preferences::Get(HapticVibration, 1) == 1; }
    static void SetHapticVibrationEnabled(bool on) { Preferences::Set(HapticVibration, int(on)); }

    // Resets everything except game levels, as on a new device.
    static void ResetAll();

    // `gameId` is the name of a MinigameType.
    static bool IsGameLevelCompleted(const std::string& childId, const std::string& gameId, int levelIndex);
    static void SetGameLevelCompleted(const std::string& childId, const std::string& gameId, int levelIndex);

private:
    static constexpr auto LastOpenedLessonIndexes = "Unsynced_LastOpenedLessonIndexes";
    static constexpr auto StartLessonDTs = "Unsynced_StartLessonDTIndexes";
    static constexpr auto NextLessonDTs = "Unsynced_NextLessonDTIndexes";
    static constexpr auto BackgroundMusic = "Unsynced_BackgroundMusicEnabled";
    static constexpr auto HapticVibration = "Unsynced_HapticVibrationEnabled";

    template <class T> using ByChild = std::map<std::string, T>;
    template <class T> static T Get(const char* key, const std::string& childsId, T defaultValue) {
        const auto values = Preferences::GetJson<ByChild<T>>(key);
        const auto found = values.find(childsId);
        return found == values.end() ? defaultValue : found->second;
    }
    template <class T> static void Set(const char* key, const std::string& childsId, T value) {
        auto values = Preferences::GetJson<ByChild<T>>(key);
        values[childsId] = value;
        Preferences::SetJson(key, values);
    }
};
