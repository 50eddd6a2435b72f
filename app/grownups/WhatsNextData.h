// WhatsNextData: tells grown-ups what comes next, with an entry for each lesson in the plan.
#pragma once

#include "engine/base/Fields.h"

struct WhatsNextItem {
    std::string title; // like the body, may contain placeholders for the child's name and pronouns
    std::string body;
    FIELDS(title, body)
};

struct WhatsNextLessonEntry {
    std::vector<WhatsNextItem> items; // shown as one text, under the first item's title
    FIELDS(items)
};

struct WhatsNextData {
    std::vector<WhatsNextLessonEntry> entries; // indexed by the child's current lesson index
    FIELDS(entries)
};
