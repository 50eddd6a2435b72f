#include "app/qvui/DeviceOrientationUtility.h"
#include "app/qvui/ThemeManager.h"
#include "engine/draw/Display.h"
#include "engine/scene/Scenes.h"
#include "tests/engine/EngineTest.h"

class ThemeTest : public EngineTest {};

TEST_F(ThemeTest, EveryScreenHasItsClass) {
    struct {
        Vector2 size;
        const char *settings, *crossover;
    } screens[] = {
        {{2048, 1536}, "TabletLandscape", ""},
        {{1536, 2048}, "TabletPortrait", ""},
        {{1920, 1080}, "PhoneLandscape", ""},
        {{750, 1334}, "PhonePortrait", ""},
        {{1280, 800}, "TabletLandscape", "tablet-landscape-crossover"},
        {{666, 1066}, "PhonePortrait", "mobile-portrait-crossover"},
        {{1000, 1000}, "TabletLandscape", ""},
        {{1590, 1000}, "TabletLandscape", "tablet-landscape-crossover"},
        {{1700, 1000}, "PhoneLandscape", "tablet-landscape-crossover"},
        {{749, 1236}, "PhonePortrait", "mobile-portrait-crossover"},
        {{750, 1237}, "TabletPortrait", "tablet-portrait-crossover"},
    };
    for (auto& [size, settings, crossover] : screens) {
        Display::Resize(size);
        EXPECT_EQ(ThemeManager::GetCalculatedPanelSettings()->name, settings) << size.x << " x " << size.y;
        EXPECT_EQ(DeviceOrientationUtility::GetCalculatedCrossoverClassName(), crossover)
            << size.x << " x " << size.y;
    }
}

TEST_F(ThemeTest, PagesFollowTheDeviceAsItIsTurned) {
    Display::Resize({1024, 768});
    Object::New("Page")->Add<Document>();
    auto document = Scenes::Find<Document>();
    ThemeManager::KeepFittedToScreen(document);
    Frames(1);
    for (auto [size, look] :
         {std::pair(Vector2{750, 1334}, "portrait-phone"), {{1334, 750}, "landscape-phone"}}) {
        Display::Resize(size);
        Frames(1);
        EXPECT_THAT(document->Root()->Classes(), testing::ElementsAre(look));
        EXPECT_EQ(document->GetPanel()->Settings(), ThemeManager::GetCalculatedPanelSettings());
    }
}
