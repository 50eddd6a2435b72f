// WordBuildingUIManager: the button for leaving a level.
#pragma once

#include "engine/scene/Script.h"
#include "engine/ui/Document.h"

class WordBuildingUIManager : public Script {
public:
    void Fields(Archive& archive) override { EACH_FIELD(archive, uiDocument); }

private:
    void Created() override;
    Ref<Document> uiDocument;
};
