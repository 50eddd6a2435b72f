// WhatsNextContentProvider: what comes next for a child, told to the grown-up.
#pragma once

#include <optional>
#include <string>

struct WhatsNextResult {
    std::string Title, Body;
};

struct WhatsNextContentProvider {
    // None for a number without an entry. `lessonNumber` is the child's current lesson index.
    static std::optional<WhatsNextResult> GetContent(int lessonNumber, const std::string& childName,
                                                     const std::string& childGender);
};
