#include "engine/device/Calendar.h"
#include "engine/device/Language.h"
#include "engine/device/Screen.h"
#include "engine/device/SimulatedDevice.h"
#include "tests/engine/EngineTest.h"

#include <SDL2/SDL.h>
#include <set>

using namespace std::chrono;

class DeviceTest : public EngineTest {
protected:
    SimulatedDevice& device = SimulatedDevice::I();
};

TEST_F(DeviceTest, TheScreenTurnsAsTheAppAndThePersonWant) {
    device.safeAreaInsets = {.left = 2, .top = 40, .right = 1, .bottom = 20};
    Frames(1);
    int changes = 0;
    HandlerId listening = Screen::Changed.Add([&] { ++changes; });

    Screen::Allow({ScreenOrientation::Portrait});
    EXPECT_EQ(Screen::Size(), (Vector2{768, 1024}));
    EXPECT_EQ(Screen::SafeArea(), (Rect{2, 20, 765, 964}));
    EXPECT_FALSE(Screen::Turn(ScreenOrientation::LandscapeLeft));
    Frames(2);
    EXPECT_EQ(changes, 1);

    Screen::Allow({ScreenOrientation::LandscapeLeft, ScreenOrientation::LandscapeRight});
    EXPECT_EQ(Screen::Orientation(), ScreenOrientation::LandscapeLeft);
    EXPECT_EQ(Screen::SafeArea(), (Rect{40, 2, 964, 765}));
    Frames(1);
    EXPECT_TRUE(Screen::Turn(ScreenOrientation::LandscapeRight));
    EXPECT_EQ(Screen::SafeArea(), (Rect{20, 1, 964, 765}));
    Frames(1);
    EXPECT_EQ(changes, 3); // the size is the same, but the safe area has changed
    Screen::Changed.Remove(listening);
}

TEST_F(DeviceTest, AWindowOnADesktopKeepsItsShape) {
    device.isHandheld = false;
    Screen::Allow({ScreenOrientation::Portrait});
    EXPECT_FALSE(Screen::Turn(ScreenOrientation::Portrait));
    EXPECT_EQ(Screen::Size(), (Vector2{1024, 768}));
}

TEST_F(DeviceTest, TheScreenMaySleepWhileNobodySeesTheApp) {
    Display::Open("Sleep", Window::Kind::Headless, {64, 48});
    for (const bool isHidden : {true, false}) {
        MainLoop::BackgroundEntered(isHidden);
        EXPECT_EQ(SDL_IsScreenSaverEnabled() == SDL_TRUE, isHidden);
    }
    Display::Close();
}

TEST_F(DeviceTest, TheCalendarKeepsTheDevicesTime) {
    device.timeZone = "Europe/Berlin";
    for (Clock::Moment moment = sys_days(2026y / 1 / 1); moment < sys_days(2026y / 1 / 2);
         moment += 97'003ms) {
        Clock::SetNow(moment);
        ASSERT_EQ(Clock::Now(), moment);
    }
    Clock::SetNow(sys_days(2026y / 3 / 28) + 23h + 30min); // daylight saving time starts that night
    EXPECT_EQ(Calendar::Today(), 2026y / 3 / 29);
    EXPECT_EQ(Calendar::UtcOffset(), 1h);
    EXPECT_EQ(Calendar::ZoneName(), "Central European Standard Time");
    EXPECT_EQ(Calendar::NextMidnight(), sys_days(2026y / 3 / 29) + 22h);
    EXPECT_EQ(Calendar::UtcOffset(Calendar::NextMidnight()), 2h);
    EXPECT_EQ(Calendar::ZoneName(Calendar::NextMidnight()), "Central European Summer Time");

    device.timeZone = "America/St_Johns";
    EXPECT_EQ(Calendar::UtcOffset(), -150min);

    EXPECT_EQ(Calendar::AddMonths(2026y / 8 / 31, 6), 2027y / 2 / 28);
    EXPECT_EQ(Calendar::AddMonths(2026y / 12 / 5, 1), 2027y / 1 / 5);
    device.locale = "de_DE";
    EXPECT_EQ(Calendar::MonthName(March), "March");
}

TEST_F(DeviceTest, TheSystemMayGiveItsTimeZoneAsAFile) {
    const std::pair<const char*, const char*> cases[] = {
        {"Asia/Tokyo", "Asia/Tokyo"},
        {":/usr/share/zoneinfo/Europe/Berlin", "Europe/Berlin"},
        {"ABC-7", "GMT+07:00"}};
    for (auto [setting, zone] : cases) {
        setenv("TZ", setting, true);
        Clock::SetNow(Clock::Now() + 1min); // the time zone isn't checked constantly
        EXPECT_EQ(Calendar::SystemZone(), zone);
    }
    unsetenv("TZ");
}

TEST_F(DeviceTest, NamesFollowTheLanguageAndTheAppSpeaksEnglish) {
    EXPECT_EQ(Language::Name(), "English");
    EXPECT_LT(Language::Compare("émile", "Zoe"), 0);
    EXPECT_LT(Language::Compare("Class 2", "Class 10"), 0);
    EXPECT_EQ(Language::Upper("zoë iris"), "ZOË IRIS");
    device.locale = "tr_TR";
    EXPECT_EQ(Language::Name(), "Turkish");
    EXPECT_EQ(Language::UpperName("iris"), "İRİS");
    EXPECT_EQ(Language::Upper("sixty"), "SIXTY");
}

TEST_F(DeviceTest, AnAccentBelongsToItsLetter) {
    std::u32string letters = Language::CodePoints("Zoe\u0308");
    ASSERT_EQ(letters, U"Zoe\u0308");
    EXPECT_TRUE(Language::IsCapital(letters[0]) && Language::IsAccent(letters[3]));
    EXPECT_FALSE(Language::IsCapital(letters[1]) || Language::IsAccent(letters[2]));
    EXPECT_TRUE(Language::IsBlank(U'\u00a0'));
    EXPECT_EQ(Language::JoinAccents(Language::FromCodePoints(letters)), "Zoë");

    std::string family = "e\u0308👩‍👧x"; // appears as three characters
    EXPECT_EQ(Language::Truncate(family, 1), "e\u0308");
    EXPECT_EQ(Language::Truncate(family, 2), "e\u0308👩‍👧");
    EXPECT_EQ(Language::Truncate(family, 9), family);
    EXPECT_EQ(Language::Truncate(family, 0), "");
}

TEST_F(DeviceTest, IdentifiersAreNew) {
    std::set<std::string> all;
    for (int i = 0; i < 100; ++i) {
        std::string id = NewGuid();
        EXPECT_TRUE(all.insert(id).second);
        EXPECT_THAT(
            id, testing::MatchesRegex("[0-9a-f]{8}-[0-9a-f]{4}-4[0-9a-f]{3}-[89ab][0-9a-f]{3}-[0-9a-f]{12}"));
    }
}
