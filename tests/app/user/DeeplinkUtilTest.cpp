#include "app/user/DeeplinkUtil.h"
#include "app/user/TemporaryDataPersistence.h"
#include "tests/app/user/FamilyTest.h"

namespace {
class DeeplinkUtilTest : public FamilyTest {};
} // namespace

TEST_F(DeeplinkUtilTest, ReadsLinksAndIgnoresWhatIsWrongInThem) {
    using enum DeeplinkDestination;
    const struct {
        const char* url;
        DeeplinkDestination destination;
        int index = -1;
        const char* email = "";
        LoginAccountType login = LoginAccountType::Parent;
    } good[] = {
        {"https://quorvel.test/?qvdest=bookstab&qvindex=3", BooksTab, 3},
        {"quorvel://open?QVDEST=GAMESTAB", GamesTab},
        {"q?deep_link_value=3&qvdest=lesson", Lesson},
        {"q?qvdest=nowhere&qvindex=three&qvlogintype=pirate", None, 0, "", LoginAccountType::Teacher},
        {"q?qvdest=login&qvemail=mia%40home.test&qvlogintype=1", Login, -1, "mia@home.test"},
        {"q?qvemail=mia&other=1", None},
        {"q?qvdest=15?qvdest=1", Login},
    };
    for (auto& link : good) {
        ASSERT_TRUE(DeeplinkUtil::SetDeeplinkDestination(link.url)) << link.url;
        auto& read = *TemporaryDataPersistence::Instance().PendingDeeplink;
        EXPECT_EQ(read.Destination, link.destination) << link.url;
        EXPECT_EQ(read.Index, link.index) << link.url;
        EXPECT_EQ(read.Email, link.email) << link.url;
        EXPECT_EQ(read.LoginType, link.login) << link.url;
    }
    for (const char* url : {"", "https://quorvel.test/", "q?", "q?qvdest", "q?qvdest=1&qvdest=2"})
        EXPECT_FALSE(DeeplinkUtil::SetDeeplinkDestination(url)) << url;
    EXPECT_EQ(TemporaryDataPersistence::Instance().PendingDeeplink->Destination, Login)
        << "the one before stays";
}

TEST_F(DeeplinkUtilTest, TheMapTakesWhatItOpensItself) {
    using enum DeeplinkDestination;
    const struct {
        DeeplinkDestination destination;
        SceneIndex scene;
        bool stays;
    } cases[] = {
        {BooksTab, SceneIndex::LessonsMap, true},
        {Lesson, SceneIndex::LessonsMap, true},
        {PlacementAssessment, SceneIndex::PlacementAssessment, false},
        {Login, SceneIndex::LessonsMap, false},
        {DeeplinkDestination(99), SceneIndex::LessonsMap, false},
    };
    auto& pending = TemporaryDataPersistence::Instance().PendingDeeplink;
    for (auto& one : cases) {
        pending = DeeplinkParseResult{.Destination = one.destination};
        EXPECT_EQ(DeeplinkUtil::GetTargetSceneFromDeepLink(), one.scene) << EnumName(one.destination);
        EXPECT_EQ(pending.has_value(), one.stays) << EnumName(one.destination);
    }
}
