// SourceKind: what to build from a kind of file.
#pragma once

#include "tools/content_build/Job.h"
#include <string_view>
#include <vector>

struct SourceKind {
    const char* source;       // path pattern, with * as a wildcard; a source can match several kinds
    std::string_view product; // its extension, or its path, with * for the name of a text
    void (*make)(Job&);       // null for notes that aren't built
    // For sources with several texts, each of which becomes a product. If `product` is just an extension, the
    // products go next to the source.
    decltype(&EachLine) each = nullptr;

    static std::vector<SourceKind>& All();
};

// Registers source kinds. Any file of this program can do this.
struct SourceKinds {
    SourceKinds(std::initializer_list<SourceKind> more);
};

void WriteText(Job& job); // writes the job's text unchanged
