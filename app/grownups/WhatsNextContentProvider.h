// WhatsNextContentProvider: tells the grown-up what comes next for a child.
#pragma once

#include <optional>
#include <string>

struct WhatsNextResult {
    std::string Title, Body;
};

struct WhatsNextContentProvider {
    // Empty if the number has no entry. `lessonNumber` is the child's current lesson index.
    static std::optional<WhatsNextResult> GetContent(int lessonNumber, const std::string& childName,
                                                     const std::string& childGender);
};
