// PageNotices: shows dialogs and short messages in older scenes, where pages can't show their own, and opens
// the guides for grown-ups.
#pragma once

#include "app/qvui/Dialog.h"
#include "app/qvui/Toaster.h"
#include "engine/scene/Script.h"
#include "engine/ui/Document.h"

class PageNotices : public Script {
public:
    void Fields(Archive& archive) override { EACH_FIELD(archive, mainDocument); }

private:
    void Created() override;

    Ref<Document> mainDocument;
    Held<Dialog> dialog;
    Held<Toaster> toaster;
};
