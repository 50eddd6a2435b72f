// UIBooksSelection: shelves with all books in the curriculum. Grown-ups can open books that the child hasn't
// earned yet. The owner gets "BookReadRequestedMsg" with the book.
#pragma once

#include "older/map/UIBooksSelectionButton.h"
#include "older/map/UIContentShelves.h"

class UIBooksSelection : public UIContentShelves {
public:
    void BookRequestedMsg(Ref<UIBooksSelectionButton> button);
    void OnBookClicked(Asset<BookDataObjectSO> book); // even if it is locked

    const Messages& Handlers() const override;

private:
    void FillShelves() override;
    void RefreshLocks() override;

    std::vector<Ref<UIBooksSelectionButton>> bookButtons;
};
