// SheetReader: turns style sheets, and everything they import, into rules.
#pragma once

#include "engine/ui/StyleRule.h"

#include <map>
#include <set>

class SheetReader {
public:
    void Read(std::string_view text, const std::string& file);
    std::vector<StyleRule> Rules(); // in the order of the sheets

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

    void ReadAt(Source& source);
    void ReadBlock(Source& source);
    void Import(Source& source, std::string_view address);
    std::vector<Declaration> ReadDeclarations(Source& source);
    std::optional<std::string> Resolve(std::string_view value, int depth = 0) const;

    std::vector<Block> blocks;
    std::map<std::string, std::string, std::less<>> variables;
    std::set<std::string> files; // currently being read
};
