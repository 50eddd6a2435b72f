#include "app/media/SoundButtonData.h"
#include "app/media/TextboxData.h"
#include "tests/engine/EngineTest.h"

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

class MarkupTest : public EngineTest {};

// The letter, the mark above it ('-' long, '~' group, '^' silent), and the bar below ('_' sight word, '.'
// covered), with '=' where bars are joined.
static std::string Show(const std::vector<GraphemeData>& graphemes) {
    std::string shown;
    for (auto& g : graphemes) {
        if (!shown.empty()) shown += ' ';
        if (g.mergeBottomBarLeft) shown += '=';
        shown += g.letter;
        if (g.topStyle != GraphemeTopStyle::None) shown += " -~^"[int(g.topStyle)];
        if (g.bottomStyle != GraphemeBottomStyle::None) shown += "   _."[int(g.bottomStyle)];
        if (g.mergeBottomBarRight) shown += '=';
    }
    return shown;
}

TEST_F(MarkupTest, GraphemesOfWordsAndLines) {
    struct {
        const char *input, *graphemes;
    } cases[] = {
        {"(sh)ip", "sh~ i p"},
        {"[the]", "t_= =h_= =e_"},
        {"be{ll}", "b e l= =l"},
        {"ca*ke^", "c a- k e^"},
        {"hi!", "h i =!."},
        {"don't", "d o n '= t"},
        {"\"Hi,\" he", "\".= H i =,. =\".  . h e"},
        {"caf\u00e9", "c a f \u00e9"},
        {"*]}^a", "a"}, // there's no letter to mark yet
    };
    for (auto& [input, graphemes] : cases)
        EXPECT_EQ(Show(GraphemeData::ParseGraphemesFromString(input)), graphemes) << input;
}

TEST_F(MarkupTest, GraphemeMistakesAreLoggedAndNothingIsLost) {
    EXPECT_EQ(Show(GraphemeData::ParseGraphemesFromString("[a(sh)]")), "a_= sh~");
    EXPECT_THAT(log, ElementsAre("Found opening '(' while inside another state - [a(sh)]",
                                 "Found closing ']' without matching opening '[' in string - [a(sh)]"));
}

TEST_F(MarkupTest, LettersThatMakeOneSoundHaveOneMarker) {
    for (const char* fast : {"{qu}", "{e^d}", "{ck}", "(ch)"})
        for (auto& letter : SoundButtonData::ParseWithMarkers(fast))
            EXPECT_EQ(letter.bottomStyle, GraphemeBottomStyle::Fast) << letter.letter << " of " << fast;
}

TEST_F(MarkupTest, EveryLetterSoundAndItsLettersBelongTogether) {
    int letterSounds = 0;
    for (auto& member : NamesOf(SoundFileType()).All()) {
        auto type = SoundFileType(member.value);
        if (!SoundButtonData::HasGrapheme(type)) continue;
        ++letterSounds;
        EXPECT_EQ(SoundButtonData::GetSoundFileType(SoundButtonData::GetGrapheme(type)), type) << member.name;
    }
    EXPECT_EQ(letterSounds, 80);
    EXPECT_EQ(int(SoundFileType::Word_able_1), 77);
    EXPECT_EQ(int(SoundFileType::Word_zucchini), 1047);
    EXPECT_EQ(int(SoundFileType::Ppphhh), 1054);

    for (auto word : {"mat", "don't"})
        EXPECT_EQ(SoundButtonData::GetPathOfWord(word),
                  SoundButtonData::GetPath(SoundButtonData::SoundOfWord(word)));

    auto color = [](SoundFileType type) { return SoundButtonData::GetGrapheme(type).color; };
    EXPECT_EQ(color(SoundFileType::C), GraphemeTextColor::Red);
    EXPECT_EQ(color(SoundFileType::GLong), GraphemeTextColor::Red);
    EXPECT_EQ(color(SoundFileType::CLong), GraphemeTextColor::Blue);
    EXPECT_THROW(SoundButtonData::GetGrapheme(SoundFileType::SfxDing), std::out_of_range);
    EXPECT_THROW(SoundButtonData::GetSoundFileType({.letter = "e", .topStyle = GraphemeTopStyle::SilentE}),
                 std::invalid_argument);
}

// Lines are separated by '/' and runs by '|'. Gray text is in <>, and sound buttons look like {text:Sound}.
static std::string Show(const TextboxData& data) {
    std::string shown;
    for (auto& line : data.Lines) {
        if (&line != &data.Lines.front()) shown += '/';
        for (auto& run : line) {
            if (&run != &line.front()) shown += '|';
            if (run.TextType == TextboxSubstringType::Normal) shown += run.Text;
            if (run.TextType == TextboxSubstringType::Grey) shown += '<' + run.Text + '>';
            if (run.TextType == TextboxSubstringType::Button)
                shown += '{' + run.Text + ':' + EnumName(run.SoundFileType) + '}';
        }
    }
    return shown;
}

TEST_F(MarkupTest, TextboxesKeepWhatTheyCannotRead) {
    struct {
        const char *input, *runs, *message;
    } cases[] = {
        {"", "", nullptr},
        {"Say [m] then [[softly]]\n\nDone", "Say |{m:M}| then |<softly>/ /Done", nullptr},
        {"[a_long]", "{along:ALong}", nullptr},
        {"Hi\n", "Hi\n", nullptr},
        {"[xyz]", "xyz", "Failed to parse SoundFileType from string: xyz"},
        {"[Word_cat_1]", "Wordcat1", "Failed to parse"},
        {"[SfxDing]", "SfxDing", "Failed to parse"},
        {"[none]", "none", "Failed to parse"},
        {"Tap [sh", "Tap |sh", "unmatched [ -\nTap [sh"},
        {"Say [[quietly", "Say |<quietl>|y", "unmatched [[ -\nSay [[quietly"},
    };
    for (auto& [input, runs, message] : cases) {
        log.clear();
        TextboxData data = TextboxData::ParseSoundButtonsAndGreyText(input);
        EXPECT_EQ(Show(data), runs) << input;
        EXPECT_EQ(data.ParsedCorrectly, !message) << input;
        if (message)
            EXPECT_THAT(log, ElementsAre(HasSubstr(message))) << input;
        else
            EXPECT_THAT(log, IsEmpty()) << input;
    }
}

TEST_F(MarkupTest, ATextKeepsItsPlaceholdersForTheNextChild) {
    TextboxData text =
        TextboxData::ParseSoundButtonsAndGreyText("Help {child}. {Child-subjPronoun} says [m]");
    EXPECT_EQ(Show(text.InsertChildData("Mia", "female")), "Help Mia. She says |{m:M}");
    EXPECT_EQ(Show(text.InsertChildData("Tom", "male")), "Help Tom. He says |{m:M}");
}
