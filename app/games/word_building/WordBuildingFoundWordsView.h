// WordBuildingFoundWordsView: the words built in a level, in order. Tapping a word explains it.
#pragma once

#include "app/qvui/UIView.h"

class WordBuildingFoundWordsView : public UIView {
public:
    explicit WordBuildingFoundWordsView(Held<Element> topElement) : UIView(std::move(topElement), true) {}

    void ShowWord(const std::string& word);    // if there's room
    void AnimateWord(const std::string& word); // when the child builds it again
    void Reset();
    void SetTabletLayout(bool isTablet); // on tablets, the list is filled by column instead of by row

protected:
    void SetVisualElements() override;

private:
    static constexpr int MaxFoundWords = 8;

    std::vector<Ref<Element>> items; // in the order they're filled
    size_t nextItem = 0;
};
