#include "app/base/ChildDataHelpers.h"
#include "engine/draw/Markup.h"
#include "tests/engine/EngineTest.h"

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
