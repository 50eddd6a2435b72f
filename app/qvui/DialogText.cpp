#include "app/qvui/DialogText.h"

#include "engine/assets/DataAsset.h"

struct DialogTextSO : DataAsset {
    std::map<DialogText, std::string> texts;
    void Fields(Archive& archive) override { archive(Content, texts); }
};
DATA_ASSET(DialogTextSO)

std::string TextOf(DialogText text) { return Resources::Load<DialogTextSO>("Data/Dialogs")->texts[text]; }
