// SourceKind: what becomes of a kind of file.
#pragma once

#include "tools/content_build/Job.h"
#include <string_view>
#include <vector>

struct SourceKind {
    const char* source;       // its path, where * stands for anything; one source may be of several kinds
    std::string_view product; // its ending, or its path, where * stands for a text's name
    void (*make)(Job&);       // none: notes for people
    // For sources that hold several texts, each a product of its own. Without a path it lies beside the
    // source.
    decltype(&EachLine) each = nullptr;

    static std::vector<SourceKind>& All();
};

// A table of kinds. Any file of this program can have one.
struct SourceKinds {
    SourceKinds(std::initializer_list<SourceKind> more);
};

void WriteText(Job& job); // the job's text is the product
