#include "app/base/ChildDataHelpers.h"
#include "app/user/WhatsNextContentProvider.h"
#include "engine/assets/Resources.h"
#include "engine/draw/Markup.h"
#include "tests/engine/EngineTest.h"

#include <fstream>

class ChildDataHelpersTest : public EngineTest {
protected:
    using Operation = std::string (*)(const std::string&, const std::string&);
};

TEST_F(ChildDataHelpersTest, TextsSpeakAboutTheChild) {
    struct {
        Operation insert;
        const char *text, *value, *result;
    } cases[] = {
        {ChildDataHelpers::InsertGenderSubjectPronoun, "{Gendersubject} and {gendersubject}", "female",
         "She and she"},
        {ChildDataHelpers::InsertGenderIsPronoun, "{Genderis} ready", "unspecified", "They are ready"},
        {ChildDataHelpers::InsertGenderVerbPluralization, "{gendersubject} like{/s}", "male",
         "{gendersubject} likes"},
        {ChildDataHelpers::InsertGenderVerbConjugation, "{a} {likes/like} {/s} {a/b/c} {get/", "female",
         "{a} likes {/s} {a/b/c} {get/"},
        {ChildDataHelpers::InsertGenderVerbConjugation, "{likes/like}", "", "like"},
        {ChildDataHelpers::InsertGenderVerbConjugation, "{child} reads", "male", "{child} reads"},
        {ChildDataHelpers::InsertChildPossessiveNameLegacy, "{child's} {child}", "$1", "$1's {child}"},
        {ChildDataHelpers::InsertChildNameBook, "I am <child>!", "Mi(a)", "I am [Mia]!"},
    };
    for (auto& [insert, text, value, result] : cases) EXPECT_EQ(insert(text, value), result) << text;
    EXPECT_EQ(ChildDataHelpers::InsertTeacherName("{teachername}", "Ann", "Lee", ""), "Ann Lee");
    EXPECT_EQ(ChildDataHelpers::InsertTeacherPossessiveName("{teachernames}", "Ann", "Lee", "Ms. Lee"),
              "Ms. Lee's");
}

TEST_F(ChildDataHelpersTest, ANameChangesNothingAroundIt) {
    std::string text = ChildDataHelpers::InsertChildName("<b>{childname}</b> reads", "</b><i>"), bold;
    for (auto& run : ParseMarkup(text))
        if (run.look.bold) bold += run.text;
    EXPECT_EQ(bold, "</b><i>");
}

TEST_F(ChildDataHelpersTest, WhatComesNextIsToldForEachLesson) {
    std::filesystem::path folder = testing::TempDir() + "next";
    std::filesystem::create_directories(folder / "Data");
    Resources::SetFolder(folder);
    EXPECT_FALSE(WhatsNextContentProvider::GetContent(0, "Mia", "female")) << "no data yet";
    std::ofstream(folder / "Data/WhatsNext.json")
        << R"({"entries": [{"items": [{"title": "{Child}'s day", "body": "{child} {reads/read}."},
                                      {"title": "Afterwards", "body": ""}]}, {"items": []}]})";
    auto next = WhatsNextContentProvider::GetContent(0, "Mia", "female");
    EXPECT_EQ(next->Title, "Mia's day");
    EXPECT_EQ(next->Body, "Mia reads.\n\n<b>Afterwards</b>");
    EXPECT_EQ(WhatsNextContentProvider::GetContent(0, "{a/b}", "")->Title, "{a/b}'s day");
    for (int lesson : {-1, 1, 2}) EXPECT_FALSE(WhatsNextContentProvider::GetContent(lesson, "Mia", "female"));
    Resources::SetFolder("content");
    std::filesystem::remove_all(folder);
}
