#include "app/grownups/WhatsNextContentProvider.h"

#include "app/base/ChildDataHelpers.h"
#include "app/grownups/WhatsNextData.h"
#include "engine/assets/Resources.h"
#include "engine/base/Json.h"
#include "engine/base/Singletons.h"

// The data is parsed only once. If the file is missing, each call tries again.
static const WhatsNextData* LoadData() {
    auto& data = Single<std::optional<WhatsNextData>>();
    if (data) return &*data;
    const auto text = Resources::Load<std::string>("Data/WhatsNext");
    if (!text) return nullptr;
    data = FromJson<WhatsNextData>(*text);
    return &*data;
}

std::optional<WhatsNextResult> WhatsNextContentProvider::GetContent(int lessonNumber,
                                                                    const std::string& childName,
                                                                    const std::string& childGender) {
    const WhatsNextData* data = LoadData();
    if (!data || size_t(lessonNumber) >= data->entries.size()) return std::nullopt;
    auto& items = data->entries[size_t(lessonNumber)].items;
    if (items.empty()) return std::nullopt;

    auto resolve = [&](const std::string& text) {
        return ChildDataHelpers::InsertChildData(text, childName, childGender);
    };
    WhatsNextResult result{resolve(items[0].title), resolve(items[0].body)};
    for (size_t i = 1; i < items.size(); ++i) {
        result.Body += "\n\n<b>" + resolve(items[i].title) + "</b>";
        if (!items[i].body.empty()) result.Body += "\n" + resolve(items[i].body);
    }
    return result;
}
