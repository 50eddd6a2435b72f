#include "app/base/HelpersAndExtensions.h"
#include "app/base/LogUtil.h"
#include "engine/device/SimulatedDevice.h"
#include "tests/engine/EngineTest.h"

#include <set>

using HelpersTest = EngineTest;

ENUM(TestNames, FTUE, PlacementAssessment, ABTest, Lesson2Complete)

TEST_F(HelpersTest, TellsAddressesFromOtherTexts) {
    for (const char* good : {"ann@example.com", "a.n+n@mail.example.com.", "HideMyEmail", "jürgen@müller.de",
                             "\"ann lee\"@example.com", "a@b-c.d.ee", "a@1.com"})
        EXPECT_TRUE(HelpersAndExtensions::IsValidEmail(good)) << good;
    for (const char* bad :
         {"", " ", "hidemyemail", "ann", "ann@example", "@example.com", "a..b@example.com", ".a@example.com",
          "a.@example.com", "ann@example.c0", "ann@example.0c", "a b@example.com", "ann@-example.com",
          "ann@@example.com", "ann@exa mple.com", "ann@example.com "})
        EXPECT_FALSE(HelpersAndExtensions::IsValidEmail(bad)) << bad;
}

TEST_F(HelpersTest, ATextGivesTheSameNumberEverywhere) {
    EXPECT_EQ(HelpersAndExtensions::ConvertToConsistentInteger("", 1, 12), 1 + int(0x162A16FEu % 12));
    std::set<int> numbers;
    for (int i = 0; i < 200; ++i)
        numbers.insert(
            HelpersAndExtensions::ConvertToConsistentInteger("device " + std::to_string(i), 1, 12));
    EXPECT_EQ(numbers.size(), 12u);
    EXPECT_EQ(*numbers.begin(), 1);
    EXPECT_EQ(*numbers.rbegin(), 12);
}

TEST_F(HelpersTest, NamesInSnakeCase) {
    for (auto& [text, snake] :
         {std::pair("Lesson Map", "lesson_map"), std::pair("lessonMap", "lesson_map"),
          std::pair("ABTest", "abtest"), std::pair("pre-reader 2Go", "pre_reader_2_go")})
        EXPECT_EQ(StringExtensions::ToSnakeCase(text), snake);
    for (auto& [value, snake] : {std::pair(TestNames::FTUE, "ftue"),
                                 std::pair(TestNames::PlacementAssessment, "placement_assessment"),
                                 std::pair(TestNames::ABTest, "a_b_test"),
                                 std::pair(TestNames::Lesson2Complete, "lesson2_complete")})
        EXPECT_EQ(EnumExtensions::ToSnakeCase(value), snake);
}

TEST_F(HelpersTest, CapitalsOfAllAlphabets) {
    for (auto& [text, capital] :
         {std::pair("émile", "Émile"), std::pair("x", "X"), std::pair("", ""), std::pair("Mia", "Mia")})
        EXPECT_EQ(HelpersAndExtensions::CapitalizeFirstLetter(text), capital);
}

TEST_F(HelpersTest, RandomEntriesAreTakenOnce) {
    std::vector<int> list = {0, 1, 2, 3, 4}, taken;
    while (!list.empty()) taken.push_back(CollectionExtensions::PopRandomListEntry(list));
    EXPECT_EQ(std::set(taken.begin(), taken.end()).size(), 5u);
    EXPECT_THROW(CollectionExtensions::PopRandomListEntry(list), std::out_of_range);
}

TEST_F(HelpersTest, LogsShowListsAndTexts) {
    EXPECT_EQ(LogUtil::FormatDictionaryAsString(
                  {{"book", "Cats"}, {"spread", 3}, {"pages", std::vector{1, 2}}, {"film", nullptr}}),
              "book: Cats, spread: 3, pages: [1, 2], film: null");
    EXPECT_EQ(CollectionExtensions::ListToString(std::vector{1, 2}), "{ \n 1\n2\n } \n");
}

TEST_F(HelpersTest, LinesAreJoinedButParagraphsStayApart) {
    const struct {
        const char *text, *unlessPunctuation, *ifLower;
    } cases[] = {{"Read it\naloud.\nThen wait.", "Read it aloud.\nThen wait.", "Read it aloud.\nThen wait."},
                 {"Mia\r\nBen", "Mia Ben", "Mia\nBen"},
                 {"one\n\ntwo", "one\n\ntwo", "one\n\ntwo"},
                 {"Wait:\nsay m", "Wait:\nsay m", "Wait: say m"}};
    for (auto& one : cases) {
        EXPECT_EQ(StringExtensions::ReplaceLineBreaksWithSpaceUnlessAfterPunctuation(one.text),
                  one.unlessPunctuation);
        EXPECT_EQ(StringExtensions::ReplaceLineBreaksWithSpaceIfNextLetterIsLower(one.text), one.ifLower);
    }
    EXPECT_EQ(StringExtensions::CollapseMultipleSpaces("a  b   c d"), "a b c d");
}

TEST_F(HelpersTest, AColorTakesAnotherHueAndStaysAsPaleAndDark) {
    const Color pink{1, 0.5f, 0.5f, 0.3f}, blue{0.1f, 0.3f, 0.5f, 1};
    const Color skyBlue = HelpersAndExtensions::CopyHue(pink, blue);
    EXPECT_NEAR(skyBlue.r, 0.5f, 0.001f);
    EXPECT_NEAR(skyBlue.g, 0.75f, 0.001f);
    EXPECT_NEAR(skyBlue.b, 1, 0.001f);
    EXPECT_EQ(skyBlue.a, 0.3f);
    EXPECT_EQ(HelpersAndExtensions::CopyHue(pink, Color::White()), pink) << "grey counts as red";
    EXPECT_NEAR(HelpersAndExtensions::Desaturate({0, 1, 0, 1}, 7).r, 0.587f, 0.001f);
}

TEST_F(HelpersTest, AMaskNamesItsMembers) {
    const auto mask = TestNames(0b1010);
    EXPECT_EQ(EnumExtensions::GetSelectedIndexes(mask), std::vector({1, 3}));
    EXPECT_EQ(EnumExtensions::GetSelectedStrings(mask),
              std::vector<std::string>({"PlacementAssessment", "Lesson2Complete"}));
}

TEST_F(HelpersTest, AShuffleMovesEveryElement) {
    for (int times = 0; times < 50; ++times) {
        std::vector<int> list = {0, 1, 2, 3, 4};
        CollectionExtensions::ShuffleGuaranteeChanges(list);
        for (int i = 0; i < 5; ++i) EXPECT_NE(list[size_t(i)], i);
        EXPECT_EQ(std::set(list.begin(), list.end()).size(), 5u);
    }
}

TEST_F(HelpersTest, TimeZonesAreAbbreviated) {
    const auto winter = Clock::Moment(std::chrono::sys_days(std::chrono::year(2026) / 1 / 15));
    for (auto& [zone, letters] : {std::pair("Europe/Berlin", "CEST"), std::pair("America/New_York", "EST")}) {
        SimulatedDevice::I().timeZone = zone;
        EXPECT_EQ(TimezoneHelper::TimeZoneAbbreviation(winter), letters);
    }
    SimulatedDevice::I() = {};
}
