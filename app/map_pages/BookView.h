// BookView: a book on its shelf. It leans a little, and its neighbors lean the other way.
#pragma once

#include "app/map_pages/CellView.h"

class BookView : public CellView {
public:
    BookView(const Ref<Element>& shelf, Asset<BookContentsSO> contents)
        : CellView(shelf, "BookCell"), bookContents(std::move(contents)) {}

protected:
    void SetVisualElements() override;
    void OnTapped(const PointerUp& event) override;

private:
    const Asset<BookContentsSO> bookContents;
};
