// WhatsNextData: what comes next, for the grown-up: an entry for each lesson of the plan.
#pragma once

#include "engine/base/Fields.h"

struct WhatsNextItem {
    std::string title; // may hold the placeholders for the child's name and pronouns, like the body
    std::string body;
    FIELDS(title, body)
};

struct WhatsNextLessonEntry {
    std::vector<WhatsNextItem> items;
    FIELDS(items)
};

struct WhatsNextData {
    std::vector<WhatsNextLessonEntry> entries; // by the child's current lesson index
    FIELDS(entries)
};
