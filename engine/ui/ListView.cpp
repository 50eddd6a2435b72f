#include "engine/ui/ListView.h"

#include "engine/ui/InlineStyle.h"
#include "engine/ui/LayoutTemplate.h"

CONTROL(ListView)

ListView::ListView() {
    AddClass("list-view");
    Viewport()->On<GeometryChanged>(*this, [this](GeometryChanged&) { UpdateRows(); });
    On<PointerDown>({}, [this](PointerDown& event) { pressedIndex = IndexAt(event.target); });
    On<PointerUp>({}, [this](PointerUp& event) { EndPress(IndexAt(event.target)); });
}

// Selects the row where the finger went up if it's also the one where it went down. `releasedIndex` is empty
// if the finger wasn't on a row, or if the list has taken it over for scrolling.
void ListView::EndPress(std::optional<size_t> releasedIndex) {
    if (!releasedIndex) return; // keeps `pressedIndex`, which may belong to another finger
    const bool isTap = releasedIndex == pressedIndex;
    pressedIndex.reset();
    if (!isTap || releasedIndex == selection) return;
    Select(releasedIndex);
    RowSelected(*releasedIndex);
}

void ListView::SetRows(std::function<Held<Element>()> make, std::function<void(Element&, size_t)> bind) {
    for (Row& row : rows) row.element->RemoveFromParent();
    rows.clear();
    makeRow = std::move(make);
    bindRow = std::move(bind);
    UpdateRows();
}

void ListView::SetCount(size_t newCount) {
    count = newCount;
    selection.reset();
    Rebuild();
}

void ListView::SetRowHeight(float points) {
    rowHeight = std::max(points, 1.f);
    Rebuild();
}

void ListView::Rebuild() {
    Content()->Style().height = float(count) * rowHeight;
    for (Row& row : rows) row.index.reset();
    UpdateRows();
}

// Rows are reused in turn: with ten of them, each shows every tenth item. Those left over at the end of the
// list are hidden.
void ListView::UpdateRows() {
    constexpr size_t PartlyVisible = 2; // the first and the last one
    const size_t maxVisible = size_t(Viewport()->Box().height / rowHeight) + PartlyVisible;
    while (makeRow && rows.size() < std::min(maxVisible, count)) AddRow();

    const size_t firstIndex = size_t(std::max(0.f, Offset().y / rowHeight));
    for (size_t index = firstIndex; index < firstIndex + rows.size(); ++index)
        ShowItem(rows[index % rows.size()], index);
}

void ListView::AddRow() {
    const Held<Element> element = makeRow();
    element->AddClass("list-view__row");
    element->SetTakesHits(true);
    auto style = element->Style();
    style.position = PositionStyle::Absolute;
    style.left = 0;
    style.right = 0;
    rows.push_back({element, {}});
    Content()->Add(element);
    // Item i is shown by row i % rows.size(), so one more row changes which items each row shows.
    for (Row& row : rows) row.index.reset();
}

void ListView::ShowItem(Row& row, size_t index) {
    if (row.index == index) return;
    row.index = index;
    auto style = row.element->Style();
    style.display = index < count ? DisplayStyle::Flex : DisplayStyle::None;
    if (index >= count) return;
    style.top = float(index) * rowHeight;
    style.height = rowHeight;
    row.element->SetClass("list-view__row--selected", index == selection);
    bindRow(*row.element, index);
}

void ListView::Select(std::optional<size_t> newSelection) {
    selection = newSelection;
    for (Row& row : rows)
        row.element->SetClass("list-view__row--selected", newSelection && row.index == newSelection);
}

std::optional<size_t> ListView::IndexAt(const Ref<Element>& element) const {
    for (const Row& row : rows)
        if (element && element->IsInside(row.element)) return row.index;
    return {};
}

void ListView::Fields(Archive& archive) {
    ScrollView::Fields(archive);
    Set(archive, "rowHeight", this, &ListView::SetRowHeight);
}
