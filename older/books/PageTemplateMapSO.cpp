#include "older/books/PageTemplateMapSO.h"

DATA_ASSET(PageTemplateMapSO)

std::string PageTemplateMapSO::GetTemplate(PageType type) const {
    auto found = templates.find(type);
    return found == templates.end() ? "" : found->second;
}

void PageTemplateMapSO::Fields(Archive& archive) { EACH_FIELD(archive, templates); }
