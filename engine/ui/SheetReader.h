// SheetReader: turns style sheets, and everything they import, into rules.
#pragma once

#include "engine/ui/StyleRule.h"

#include <map>
#include <set>

class SheetReader {
public:
    void Read(std::string_view text, const std::string& file);
    std::vector<StyleRule> TakeRules(); // everything read so far, in the order of the sheets

private:
    // Values are read later, once all variables are known.
    struct Declaration {
        std::string name, value;
        std::string file;
        int line;
    };
    struct Block {
        std::vector<StyleRule> rules;
        std::vector<Declaration> declarations;
    };
    struct Source;

    void ReadAtRule(Source& source); // such as @import
    void ReadBlock(Source& source);
    static void ReportMissingBlock(Source& source, int line, std::string_view selectors);
    static std::vector<StyleRule> ReadSelectors(Source& source, int line, std::string_view selectors);
    std::vector<Declaration> StoreVariables(Source& source, std::vector<Declaration> declarations,
                                            bool isRoot);
    void Import(Source& source, std::string_view address);
    std::vector<Declaration> ReadDeclarations(Source& source);
    void Apply(const Declaration& declaration, PartialStyle& style) const;
    std::optional<std::string> Resolve(std::string_view value, int depth = 0) const;
    std::optional<std::string> ResolveVariable(std::string_view arguments, int depth) const;

    std::vector<Block> blocks;
    std::map<std::string, std::string, std::less<>> variables;
    std::set<std::string> openSheets; // those being read, to find sheets that import themselves
};
