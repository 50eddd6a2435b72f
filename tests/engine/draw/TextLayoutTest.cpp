#include "engine/draw/TextLayout.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <limits>
#include <numeric>

namespace {

TEST(MarkupTest, TagsStyleTextAndAllElseIsShown) {
    struct Case {
        std::string text, shown; // each run in brackets, preceded by its style
    };
    const Case cases[] = {
        {"plain", "[plain]"},
        {"a<b>b<u>c</u></b>d", "[a]b[b]bu[c][d]"},
        {"<b>over<u>lap</b>ping</u>", "b[over]bu[lap]u[ping]"},
        {"<color=#f00>r<color=#00FF00>g</color>r</color>", "#100[r]#010[g]#100[r]"},
        {"one<br>two", "[one][\n][two]"},
        {"a < b, <i>x</i>, <color=red>, <>", "[a < b, <i>x</i>, <color=red>, <>]"},
        {"<b>open, </u>closed", "[<b>open, </u>closed]"},
        {Literal("<b>Ann</b><br>"), "[<][b>Ann<][/b><][br>]"},
        {"", ""},
    };
    for (const Case& c : cases) {
        std::string shown;
        for (const TextRun& run : ParseMarkup(c.text)) {
            if (run.look.bold) shown += 'b';
            if (run.look.underlined) shown += 'u';
            if (auto color = run.look.color)
                shown += '#' + std::to_string(int(color->r)) + std::to_string(int(color->g)) +
                         std::to_string(int(color->b));
            shown += '[' + std::string(run.text) + ']';
        }
        EXPECT_EQ(shown, c.shown) << c.text;
    }
}

class TextLayoutTest : public testing::Test {
protected:
    // Breaks a text at the width of another one, and separates its lines with bars.
    std::string Broken(const std::string& words, const std::string& within) {
        text.Set(within, {});
        float width = text.Size().x;
        text.Set(words, {});
        Vector2 measured = text.Measure(width);
        text.Arrange(width);
        EXPECT_EQ(text.Size(), measured) << words;
        std::string lines;
        for (const auto& line : text.Lines()) {
            if (&line != &text.Lines().front()) lines += '|';
            lines += words.substr(line.begin, line.end - line.begin);
        }
        return lines;
    }

    static constexpr float OpenWidth = std::numeric_limits<float>::infinity();
    TextLayout text;
};

TEST_F(TextLayoutTest, LinesEndBetweenWords) {
    EXPECT_EQ(Broken("one two three", "one two three"), "one two three");
    EXPECT_EQ(Broken("one two three", "one two thre"), "one two |three");
    EXPECT_EQ(Broken("one two   ", "one two"), "one two   ");
    EXPECT_EQ(Broken("well-known", "well-"), "well-|known");
    EXPECT_EQ(Broken("News/Article", "Article"), "News/|Article");
    EXPECT_EQ(Broken("extraordinary", "extra"), "extraordinary");
    EXPECT_EQ(Broken("Set Wolfeschlegelsteinhausen on", "Wolfeschlegelstein"),
              "Set |Wolfeschlegelstein|hausen on");
    EXPECT_EQ(Broken("Set Wolfeschlegelstein", "Wolfeschlegelstein"), "Set |Wolfeschlegelstein");
    EXPECT_EQ(Broken("one\ntwo\n\nthree\n", "three"), "one|two||three|");
    EXPECT_EQ(Broken("\none", ""), "|one");
    EXPECT_EQ(Broken("", "one"), "");
}

TEST_F(TextLayoutTest, ALongNameStaysInItsLinesWithWhatIsJoinedToIt) {
    for (const char* with : {"<b>Wolfeschlegelsteinhausen</b>’s turn", "“<b>Wolfeschlegelsteinhausen</b>”"}) {
        text.Set(with, {});
        for (float width = 60; width < 200; ++width) {
            text.Arrange(width);
            ASSERT_LE(text.Size().x, width + 1) << with;
        }
    }
}

TEST_F(TextLayoutTest, TagsInWordsDoNotSplitThem) {
    text.Set("a wo<b>nde</b>rful day", {});
    float narrowest = text.Measure(0).x;
    text.Set("wo<b>nde</b>rful", {});
    EXPECT_EQ(text.Size().x, narrowest);
}

TEST_F(TextLayoutTest, EachCharacterHasItsQuad) {
    text.Set("“Né\ne\u0301 – <b>O!</b>”", {.size = 20});
    auto quads = text.Quads();
    ASSERT_EQ(quads.size(), 11u); // “ N é, e with accent, space – space O ! ”
    auto center = [&](size_t k) { return (quads[k][0] + quads[k][2]) / 2; };
    for (size_t k = 1; k < quads.size(); k++) {
        if (k != 3) EXPECT_GE(center(k).x, center(k - 1).x) << k;
        EXPECT_EQ(center(k).y > 24, k >= 3) << k;
    }
    text.Set(std::string("é").substr(1), {.size = 20}); // only half of the character's bytes
    EXPECT_EQ(text.Quads().size(), 1u);
    text.Set("<space=3>", {.size = 20});
    EXPECT_EQ(text.Quads().size(), 0u);
}

TEST_F(TextLayoutTest, LettersDrawTogetherOrApart) {
    auto width = [&](const char* of, float spacing) {
        text.Set(of, {.size = 20, .spacing = spacing});
        EXPECT_EQ(text.Size(), text.Measure(OpenWidth));
        return text.Size().x;
    };
    const float plain = width("tch", 0);
    EXPECT_FLOAT_EQ(width("tch", 0.1f), plain + 6);
    EXPECT_FLOAT_EQ(width("t h", 0.1f), width("t h", 0) + 6);
    EXPECT_FLOAT_EQ(width("t<space=-3>ch", 0), plain - 3);
    ASSERT_EQ(text.Quads().size(), 3u);
    const float from = text.Quads()[1][0].x;
    width("tch", 0);
    EXPECT_FLOAT_EQ(text.Quads()[1][0].x, from + 3);
}

// If these were empty boxes, all would have the same width.
TEST_F(TextLayoutTest, LettersOfOtherScriptsComeFromTheDevice) {
    const auto width = [&](const char* letter) {
        text.Set(letter, {.size = 100});
        return text.Size().x;
    };
    EXPECT_GT(width("\u05D0"), width("\u05D5") + 5); // alef and vav
    EXPECT_NEAR(width("a\u05D0b"), width("a") + width("\u05D0") + width("b"), 0.1f);
}

TEST_F(TextLayoutTest, ApostrophesAreCurlyHoweverTheyWereTyped) {
    text.Set("don’t", {.size = 100});
    const float curly = text.Size().x;
    text.Set("don't", {.size = 100});
    EXPECT_EQ(text.Size().x, curly);
}

TEST_F(TextLayoutTest, CharactersThatNoFontHasAreShownOnlyIfTheyAreLetters) {
    text.Set("ab", {});
    const float width = text.Size().x;
    text.Set("a\u0378b", {}); // an unassigned character
    EXPECT_NEAR(text.Size().x, width, 0.01f);
    EXPECT_EQ(text.Quads().size(), 3u);
    text.Set("\u674E", {}); // might be in somebody's name, so it's shown even if no font has it
    EXPECT_GT(text.Size().x, 0);
}

TEST_F(TextLayoutTest, NamesAreReadFromTheRightWithinAnEnglishText) {
    text.Set("Hi \u05DE\u05E9\u05D4 <b>\u05DB\u05D4\u05DF</b>!", {.size = 20}); // Moshe Cohen
    const auto quads = text.Quads();
    std::vector<size_t> order(quads.size());
    std::iota(order.begin(), order.end(), 0);
    std::ranges::sort(order, {}, [&](size_t character) { return quads[character][0].x; });
    EXPECT_THAT(order, testing::ElementsAre(0, 1, 2, 9, 8, 7, 6, 5, 4, 3, 10));
    EXPECT_LT(text.Caret(9).x, text.Caret(4).x);
    text.Arrange(text.Measure(0).x);
    EXPECT_EQ(text.Lines().size(), 3u);
    for (const auto& quad : text.Quads()) EXPECT_GE(quad[0].x, -0.5f) << "spaces stay at the ends of lines";
}

TEST_F(TextLayoutTest, CaretsAndPointsAgree) {
    for (auto align : {TextAlign::Left, TextAlign::Center, TextAlign::Right}) {
        text.Set("to  be or\nnot", {.size = 20, .align = align, .spacing = 0.1f});
        text.Arrange(text.Measure(0).x + 30);
        EXPECT_EQ(text.Lines().size(), 3u);
        for (size_t index = 0; index <= 13; index++) {
            Rect caret = text.Caret(index);
            EXPECT_EQ(text.IndexAt({caret.x, caret.y + 5}), index);
        }
    }
    text.Set("", {.size = 20});
    EXPECT_EQ(text.Caret(0), (Rect{0, 0, 0, 24}));
    EXPECT_EQ(text.IndexAt({5, 5}), 0u);
}

} // namespace
