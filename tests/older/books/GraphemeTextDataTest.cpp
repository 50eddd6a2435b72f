#include "older/books/GraphemeTextData.h"

#include <gmock/gmock.h>

namespace {

TEST(GraphemeTextDataTest, KnowsWhichLettersAreReadTogether) {
    struct Case {
        std::string raw, decoded, graphemes;
    };
    for (const Case& c : {
             Case{"(sh)ip", "ship", "s child 0, h child 1, sh DIGRAPH 0-1, i 2, p 3"},
             Case{"ca*ke^", "cake", "c 0, a LONG_VOWEL 1, k 2, e SILENT_E 3"},
             Case{"[the] cat.", "the cat.",
                  "t child 0, h child 1, e child 2, the SIGHT_WORD 0-2, c 4, a 5, t 6, . 7"},
             Case{"s{e*e*}n", "seen", "s 0, e LONG_VOWEL child 1, e LONG_VOWEL child 2, ee DOUBLE 1-2, n 3"},
             Case{"[Zoë] ran", "Zoë ran",
                  "Z child 0, o child 1, ë child 2, Zoë SIGHT_WORD 0-2, r 4, a 5, n 6"},
             // Groups that the author forgot to close, or opened inside another one
             Case{"a *b", "a b", "a 0, b child 2"},
             Case{"[(sh)e]", "she", "s child 0, h child 1, sh DIGRAPH 0-1, e 2"},
             Case{"", "", ""},
         }) {
        const GraphemeTextData text(c.raw);
        std::string all;
        for (const Grapheme& one : text.Graphemes) {
            all += all.empty() ? one.text : ", " + one.text;
            if (one.type != GraphemeType::NORMAL) all += " " + EnumName(one.type);
            all += (one.isChild ? " child " : " ") + std::to_string(one.startIndex);
            if (one.endIndex != one.startIndex) all += "-" + std::to_string(one.endIndex);
        }
        EXPECT_EQ(text.DecodedText, c.decoded);
        EXPECT_EQ(all, c.graphemes) << c.raw;
    }
    EXPECT_EQ(GraphemeTextData::StripPhoneticSyntax("[The] qu(ee)n / ma*de^"), "The queen / made");
}

} // namespace
