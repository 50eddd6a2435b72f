// ListView: many rows of one height. Only as many as can be seen are made, and show others as it scrolls.
//
//     list->SetRows([] { return layout->Instantiate(); },
//                   [this](Element& row, size_t index) { row.Q<Label>()->SetText(children[index].name); });
//     list->SetCount(children.size());
//     list->RowSelected.Add(*this, [this](size_t index) { Open(children[index]); });
//
// Sheets reach its rows as .list-view__row, and the selected one as .list-view__row--selected.
#pragma once

#include "engine/ui/ScrollView.h"

class ListView : public ScrollView {
public:
    ListView();

    void SetRows(std::function<Held<Element>()> make, std::function<void(Element& row, size_t index)> bind);
    void SetCount(size_t rows); // or others than before
    void Rebuild();             // what the rows show has changed
    void SetRowHeight(float points);

    // One row is selected at a time, by a finger that taps it and by no handler in it that stops the event.
    // A handler may clear the selection, so that the same row can be selected again.
    Event<size_t> RowSelected;
    std::optional<size_t> Selection() const { return selection; }
    void ClearSelection() { Select({}); }

    void Fields(Archive& archive) override;

protected:
    void Scrolled() override { Follow(); }

private:
    struct Row {
        Held<Element> element;
        std::optional<size_t> index; // that it shows
    };
    void Follow();
    void Show(Row& row, size_t index);
    void Select(std::optional<size_t> index);
    std::optional<size_t> RowAt(const Ref<Element>& element) const;

    std::function<Held<Element>()> make;
    std::function<void(Element&, size_t)> bind;
    std::vector<Row> rows;
    size_t count = 0;
    float rowHeight = 66;
    std::optional<size_t> selection, pressed;
};
