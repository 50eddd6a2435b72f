#include "app/base/ChildDataHelpers.h"
#include "app/user/WhatsNextContentProvider.h"
#include "engine/assets/Resources.h"
#include "engine/draw/Markup.h"
#include "tests/engine/EngineTest.h"

#include <fstream>

class ChildDataHelpersTest : public EngineTest {};

TEST_F(ChildDataHelpersTest, TextsSpeakAboutTheChild) {
    const struct {
        const char *text, *name, *gender, *result;
    } cases[] = {
        {"{childname} and {gendersubject}", "Mia", "female", "Mia and she"},
        {"For {child-possessPronoun} day, {child}, {Childname}", "Mia", "male", "For his day, Mia, Mia"},
        {"Is it hard? {genderis} there. And {genderis}.", "", "",
         "Is it hard? They are there. And they are."},
        {"{b}{child's}{/b} day", "", "", "<color=#221750><b>Your child's</b></color> day"},
        {"We like{/s} and {likes/like} {a/b/c} {get/", "", "male", "We likes and likes {a/b/c} {get/"},
        {"{childname} {get/s} it.", "Mia", "female", "Mia gets it."},
        {"I ask: {child-SubjPronoun}? {Child}?", "Mia", "female", "I ask: She? Mia?"},
        {"{gendersubject} {get/s} it.", "Mia", "", "They get it."},
        {"Is {child} {here/there}?", "{likes/like} {child}", "", "Is {likes/like} {child} there?"},
        {"What {chidlname} needs", "Mia", "", "What {chidlname} needs"},
        {"{school}: ask {teachername}", "Mia", "", "School: ask Lee"},
    };
    for (auto& [text, name, gender, result] : cases)
        EXPECT_EQ(ChildDataHelpers::InsertChildData(text, name, gender,
                                                    {{"school", "school"}, {"teachername", "Lee"}}),
                  result)
            << text;
    EXPECT_EQ(ChildDataHelpers::InsertChildData("{child} reads.", "", "", {}, "Today"), "your child reads.");
    EXPECT_EQ(ChildDataHelpers::InsertChildNameBook("I am <child>!", "Mi(a)"), "I am [Mia]!");
}

TEST_F(ChildDataHelpersTest, ANameChangesNothingAroundIt) {
    const std::string text = ChildDataHelpers::InsertChildData("<b>{childname}</b> reads", "</b><i>", "");
    std::string bold;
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
    std::filesystem::remove_all(folder);
}
