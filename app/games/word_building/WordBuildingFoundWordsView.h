// WordBuildingFoundWordsView: the words that were built in a level, in their order. One that is tapped tells
// what it means.
#pragma once

#include "app/qvui/UIView.h"

class WordBuildingFoundWordsView : public UIView {
public:
    explicit WordBuildingFoundWordsView(Held<Element> topElement) : UIView(std::move(topElement), true) {}

    void ShowWord(const std::string& word); // as long as there is room
    void AnimateWord(const std::string& word);
    void Reset();
    void SetTabletLayout(bool on); // fills one column after the other, not line by line

protected:
    void SetVisualElements() override;

private:
    static constexpr int MaxFoundWords = 8;

    std::vector<Ref<Element>> items; // in the order in which they are filled
    size_t nextItem = 0;
};
