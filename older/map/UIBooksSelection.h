// UIBooksSelection: the shelves with all books of the curriculum. One that the child hasn't earned yet is
// opened by a grown-up. The owner hears "BookReadRequestedMsg" with the book.
#pragma once

#include "older/map/UIBooksSelectionButton.h"
#include "older/map/UIContentShelves.h"

class UIBooksSelection : public UIContentShelves {
public:
    void BookRequestedMsg(Ref<UIBooksSelectionButton> button);
    void OnBookClicked(Asset<BookDataObjectSO> book); // whether it is locked or not

    const Messages& Handlers() const override;

private:
    void FillShelves() override;
    void RefreshLocks() override;

    std::vector<Ref<UIBooksSelectionButton>> bookButtons;
};
