#include "engine/ui/ListView.h"

#include "engine/ui/InlineStyle.h"
#include "engine/ui/LayoutTemplate.h"

CONTROL(ListView)

ListView::ListView() {
    AddClass("list-view");
    Viewport()->On<GeometryChanged>(*this, [this](GeometryChanged&) { Follow(); });
    On<PointerDown>({}, [this](PointerDown& event) { pressed = RowAt(event.target); });
    On<PointerUp>({}, [this](PointerUp& event) {
        auto index = RowAt(event.target); // empty if the list has taken over the finger for scrolling
        if (!index || index != std::exchange(pressed, {}) || index == selection) return;
        Select(index);
        RowSelected(*index);
    });
}

void ListView::SetRows(std::function<Held<Element>()> m, std::function<void(Element&, size_t)> b) {
    for (Row& row : rows) row.element->RemoveFromParent();
    rows.clear();
    make = std::move(m);
    bind = std::move(b);
    Follow();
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
    Follow();
}

// Rows are reused in turn: with ten of them, each shows every tenth item.
void ListView::Follow() {
    size_t fitting = size_t(Viewport()->Box().height / rowHeight) + 2;
    while (make && rows.size() < std::min(fitting, count)) {
        Row& row = rows.emplace_back(Row{make(), {}});
        row.element->AddClass("list-view__row");
        row.element->SetTakesHits(true);
        auto style = row.element->Style();
        style.position = PositionStyle::Absolute;
        style.left = 0, style.right = 0;
        Content()->Add(row.element);
        for (Row& each : rows) each.index.reset();
    }
    size_t first = size_t(std::max(0.f, Offset().y / rowHeight));
    for (size_t index = first; index < first + rows.size(); ++index) Show(rows[index % rows.size()], index);
}

void ListView::Show(Row& row, size_t index) {
    if (row.index == index) return;
    row.index = index;
    auto style = row.element->Style();
    style.display = index < count ? DisplayStyle::Flex : DisplayStyle::None;
    if (index >= count) return;
    style.top = float(index) * rowHeight;
    style.height = rowHeight;
    row.element->SetClass("list-view__row--selected", index == selection);
    bind(*row.element, index);
}

void ListView::Select(std::optional<size_t> newSelection) {
    selection = newSelection;
    for (Row& row : rows)
        row.element->SetClass("list-view__row--selected", newSelection && row.index == newSelection);
}

std::optional<size_t> ListView::RowAt(const Ref<Element>& element) const {
    for (const Row& row : rows)
        if (element && element->IsInside(row.element)) return row.index;
    return {};
}

void ListView::Fields(Archive& archive) {
    ScrollView::Fields(archive);
    Set(archive, "rowHeight", this, &ListView::SetRowHeight);
}
