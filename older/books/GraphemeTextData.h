// GraphemeTextData: a line of an older book: its text without marks, and groups of letters read together.
//
//     GraphemeTextData("(sh)ip").DecodedText   is "ship", and its graphemes are s, h, sh, i and p
#pragma once

#include "older/lessons/GraphemeGraphicRulesSO.h"

struct Grapheme {
    GraphemeType type = GraphemeType::NORMAL;
    std::string text;
    int startIndex = 0, endIndex = 0; // first and last character in the decoded text
    bool isChild = false;             // one letter of a group; the group itself follows its letters
};

class GraphemeTextData {
public:
    explicit GraphemeTextData(std::string text = {});

    std::string RawText, DecodedText;
    std::vector<Grapheme> Graphemes;      // excludes white space
    int Length() const { return length; } // number of characters in the decoded text

    static GraphemeType ToGraphemeType(char symbol); // throws for white space
    static bool IsCharAGraphemeSymbol(char symbol);  // whether the symbol starts or marks a grapheme
    static char GetStartSymbol(GraphemeType type);   // throws for types without a symbol
    static std::optional<char> GetEndSymbol(GraphemeType type);
    static std::string StripPhoneticSyntax(std::string text);

    std::string ToString() const;

private:
    void BuildGraphemes();
    void BeginOrEndGroup(std::optional<Grapheme>& group, char symbol);
    // Also adds the character to the decoded text.
    void AddGrapheme(GraphemeType type, const std::string& character, bool isChild);

    int length = 0;
};
