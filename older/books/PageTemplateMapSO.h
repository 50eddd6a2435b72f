// PageTemplateMapSO: the object templates of an older book's pages.
#pragma once

#include "engine/assets/DataAsset.h"

ENUM(PageType, Cover, ScratchOff, Text, Blank)

class PageTemplateMapSO : public DataAsset {
public:
    // The path of its object template, or "".
    std::string GetTemplate(PageType type) const;

    void Fields(Archive& archive) override;

private:
    std::map<PageType, std::string> templates;
};
