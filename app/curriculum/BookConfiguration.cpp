#include "app/curriculum/BookConfiguration.h"

#include "engine/base/Log.h"

#include <algorithm>

DATA_ASSET(BookUnlocksSO)
DATA_ASSET(GraphemeGraphicRulesSO)
DATA_ASSET(PageTemplateMapSO)

int BookUnlocksSO::GetLessonNumberForUnlock(int bookNumber) const {
    auto pair = std::ranges::find(unlockPairs, bookNumber, &BookUnlockPair::BookNumber);
    if (pair != unlockPairs.end()) return pair->LessonNumber;
    Log::Info("There's no lesson associated with book {}", bookNumber);
    return -1;
}

bool BookUnlocksSO::IsBookLocked(int bookNumber, int currLesson) const {
    return !unlockAllBooks && GetLessonNumberForUnlock(bookNumber) >= currLesson;
}

void BookUnlocksSO::Fields(Archive& archive) {
    archive("unlockAllBooks", unlockAllBooks);
    archive(Content, unlockPairs);
}

const GraphemeGraphicRule* GraphemeGraphicRulesSO::GetRule(GraphemeType type) const {
    auto rule = std::ranges::find(rules, type, &GraphemeGraphicRule::type);
    return rule == rules.end() ? nullptr : &*rule;
}

void GraphemeGraphicRulesSO::Fields(Archive& archive) { archive(Content, rules); }

std::string PageTemplateMapSO::GetTemplate(PageType type) const {
    auto found = templates.find(type);
    return found == templates.end() ? "" : found->second;
}

void PageTemplateMapSO::Fields(Archive& archive) { archive("templates", templates); }
