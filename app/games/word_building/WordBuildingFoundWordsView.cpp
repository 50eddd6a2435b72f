#include "app/games/word_building/WordBuildingFoundWordsView.h"

#include "app/qvui/ElementExtensions.h"
#include "app/qvui/events/WordBuildingEvents.h"
#include "engine/ui/InlineStyle.h"
#include "engine/ui/Label.h"

#include <algorithm>

using Motion = UIElementTweenExtensions;

void WordBuildingFoundWordsView::SetVisualElements() {
    for (int i = 0; i < MaxFoundWords; ++i) {
        auto item = TopElement->Q("Item" + std::to_string(i));
        item->On<Click>(
            *this, [item](Click&) { WordBuildingEvents::FoundWordTapped(item->Q<Label>("Text")->Text()); });
        items.push_back(item);
    }
    Reset();
}

void WordBuildingFoundWordsView::Reset() {
    for (auto& item : items) {
        Tweens::Stop(*item);
        item->Style().scale = 1;
        item->SetDisplayed(false);
    }
    nextItem = 0;
    Hide();
}

void WordBuildingFoundWordsView::ShowWord(const std::string& word) {
    if (nextItem == items.size()) return;
    Show();
    const auto item = items[nextItem];
    ++nextItem;
    item->SetDisplayed(true);
    item->Q<Label>("Text")->SetText(word);
}

void WordBuildingFoundWordsView::AnimateWord(const std::string& word) {
    for (size_t i = 0; i < nextItem; ++i) {
        const auto item = items[i];
        if (item->Q<Label>("Text")->Text() != word) continue;
        Tweens::Stop(*item);
        Motion::Swell(item, 1.2f, 0.15);
        return;
    }
}

void WordBuildingFoundWordsView::SetTabletLayout(bool isTablet) {
    TopElement->SetClass("found-words--tablet", isTablet);
    // Tablets have two columns, filled one after the other: items 0, 2, 4 and 6, and then 1, 3, 5 and 7.
    std::ranges::sort(items, {}, [isTablet](const Ref<Element>& item) {
        const int index = item->Name().back() - '0'; // items are named "Item0", "Item1" and so on
        const int column = isTablet ? index % 2 : 0;
        return std::pair(column, index);
    });
}
