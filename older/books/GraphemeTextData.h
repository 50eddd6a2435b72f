// GraphemeTextData: a line of an older book: its text without marks, and the letters that are read as one.
//
//     GraphemeTextData("(sh)ip").DecodedText   is "ship", and its graphemes are s, h, sh, i and p
#pragma once

#include "older/lessons/GraphemeGraphicRulesSO.h"

struct Grapheme {
    GraphemeType type = GraphemeType::NORMAL;
    std::string text;
    int startIndex = 0, endIndex = 0; // its first and its last character in the decoded text
    bool isChild = false;             // one letter of a group, which stands behind its letters
};

class GraphemeTextData {
public:
    explicit GraphemeTextData(std::string text = {});

    std::string RawText, DecodedText;
    std::vector<Grapheme> Graphemes;      // none for white space
    int Length() const { return length; } // of the decoded text, in characters

    static GraphemeType ToGraphemeType(char symbol); // throws for white space, which is none
    static bool IsCharAGraphemeSymbol(char symbol);  // one that begins or marks a grapheme
    static char GetStartSymbol(GraphemeType type);   // throws for a type that is never marked
    static std::optional<char> GetEndSymbol(GraphemeType type);
    static std::string StripPhoneticSyntax(std::string text);

    std::string ToString() const;

private:
    void BuildGraphemes();
    void AddGrapheme(GraphemeType type, const std::string& character, bool isChild);

    int length = 0;
};
