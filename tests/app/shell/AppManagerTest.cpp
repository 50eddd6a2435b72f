#include "app/shell/AppManager.h"
#include "tests/app/user/FamilyTest.h"

using AppManagerTest = FamilyTest;

TEST_F(AppManagerTest, TellsTabletsFromPhones) {
    for (auto& [size, isTablet] :
         {std::pair(Vector2{2048, 1536}, true), std::pair(Vector2{1080, 2400}, false),
          std::pair(Vector2{1340, 800}, true), std::pair(Vector2{1152, 720}, false)}) {
        Display::Resize(size);
        EXPECT_EQ(AppManager::IsTablet(), isTablet) << size.x << " by " << size.y;
    }
}

TEST_F(AppManagerTest, StaffNeedsTheRightChildOutsideOfDevelopment) {
    const struct {
        const char *email, *child;
        bool inDevelopment, inRelease;
    } cases[] = {{"Ann@BRENHAL.example", "QvAdm01", true, true},
                 {"ann@torvane.example", "Mila", true, false},
                 {"ann@family.example", "qvadm01", false, false},
                 {"", "qvadm01", false, false}};
    for (auto& one : cases) {
        Users().Grownup().emailAddr = one.email;
        Users().CurrentChild()->childsName = one.child;
        Device::isDevelopmentBuild = true;
        EXPECT_EQ(AppManager::IsUserAdmin(), one.inDevelopment) << one.email;
        Device::isDevelopmentBuild = false;
        EXPECT_EQ(AppManager::IsUserAdmin(), one.inRelease) << one.email;
    }
}

TEST_F(AppManagerTest, AsksOnceForNotifications) {
    EXPECT_TRUE(Finish(AppManager::RequestPushNotifications()));
    EXPECT_FALSE(Finish(AppManager::RequestPushNotifications()));
}
