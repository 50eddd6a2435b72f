// PageTemplateMapSO: lists the object templates for the pages of older books.
#pragma once

#include "engine/assets/DataAsset.h"

ENUM(PageType, Cover, ScratchOff, Text, Blank)

class PageTemplateMapSO : public DataAsset {
public:
    // The template's path, or "".
    std::string GetTemplate(PageType type) const;

    void Fields(Archive& archive) override;

private:
    std::map<PageType, std::string> templates;
};
