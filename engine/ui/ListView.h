// ListView: rows of equal height. It creates only as many as can be seen and reuses them as it scrolls.
//
//     list->SetRows([] { return layout->Instantiate(); },
//                   [this](Element& row, size_t index) { row.Q<Label>()->SetText(children[index].name); });
//     list->SetCount(children.size());
//     list->RowSelected.Add(*this, [this](size_t index) { Open(children[index]); });
//
// In style sheets, its rows are .list-view__row, and the selected one .list-view__row--selected.
#pragma once

#include "engine/ui/ScrollView.h"

class ListView : public ScrollView {
public:
    ListView();

    void SetRows(std::function<Held<Element>()> make, std::function<void(Element& row, size_t index)> bind);
    void SetCount(size_t rows); // also call this when the rows are replaced by others
    void Rebuild();             // call this when the contents of rows have changed
    void SetRowHeight(float points);

    // Tapping a row selects it instead of any other, unless a handler in the row stops PointerDown or
    // PointerUp. A handler may clear the selection so the same row can be selected again.
    Event<size_t> RowSelected;
    std::optional<size_t> Selection() const { return selection; }
    void ClearSelection() { Select({}); }

    void Fields(Archive& archive) override;

protected:
    void Scrolled() override { UpdateRows(); }

private:
    struct Row {
        Held<Element> element;
        std::optional<size_t> index; // of the item it shows
    };
    void UpdateRows(); // so that they show the items that are now visible
    void AddRow();
    void ShowItem(Row& row, size_t index);
    void EndPress(std::optional<size_t> releasedIndex);
    void Select(std::optional<size_t> index);
    std::optional<size_t> IndexAt(const Ref<Element>& element) const;

    std::function<Held<Element>()> makeRow;
    std::function<void(Element&, size_t)> bindRow;
    std::vector<Row> rows;
    size_t count = 0;
    float rowHeight = 66;
    std::optional<size_t> selection, pressedIndex;
};
