#include "app/base/WebUtils.h"
#include "tests/app/user/FamilyTest.h"

using testing::HasSubstr;
using WebUtilsTest = FamilyTest;

// As in a release build, which reports errors.
TEST_F(WebUtilsTest, ReportsServerErrorsButNotExpectedAnswers) {
    Device::isDevelopmentBuild = false;
    const struct {
        int64_t code;
        const char* body;
        const char* text;
        bool isReported;
    } cases[] = {
        {500, "no disk", "the error\nno disk\n", true},
        {500, "newGuidExistingEmail", "the error\nnewGuidExistingEmail\n", false},
        {503, "busy", "the error\nbusy\nthe error\nbusy\n", true},
        {404, "NO-ACCOUNT", "the error\nNO-ACCOUNT\n", false},
        {0, "", "the error\n", false},
        {200, R"({"sync":"incomplete"})", "{\"sync\":\"incomplete\"}\n", false},
        {302, "", "", false},
    };
    for (auto& one : cases) {
        log.clear();
        EXPECT_EQ(WebUtils::BuildErrorString({.code = one.code, .error = "the error", .text = one.body}),
                  one.text);
        EXPECT_EQ(!log.empty(), one.isReported) << one.code << one.body;
    }
}

TEST_F(WebUtilsTest, ANegativeTimeoutStandsForTheDefault) {
    server.Control("misbehave", R"({"delay": 60000})");
    const double begin = Clock::RealTime();
    EXPECT_EQ(Finish(WebUtils::PostJson(server.Url() + "api/v4/analytics", "{}", -1)).code, 0);
    EXPECT_NEAR(Clock::RealTime() - begin, WebUtils::kDefaultJsonTimeout, 1);
}

TEST_F(WebUtilsTest, DownloadsAFileUnlessItIsCancelled) {
    const auto file = folder / "page";
    int percent = 0;
    CancellationSource source;
    auto download = [&] {
        return WebUtils::DownloadFile(server.Url() + "link/old", file, source.Token(),
                                      [&](int value) { percent = value; });
    };
    EXPECT_EQ(Finish(download())->code, 200);
    EXPECT_EQ(percent, 100);
    EXPECT_THAT(Files::Read(file), HasSubstr("This link has been used already."));

    std::filesystem::remove(file);
    const auto cancelled = download();
    source.Cancel();
    EXPECT_FALSE(Finish(cancelled));
    EXPECT_FALSE(exists(file));

    Finish(WebUtils::GetRequest(server.Url() + "link/old"));
    EXPECT_THAT(log.back(), HasSubstr("old:\nReceived: This link"));
}
