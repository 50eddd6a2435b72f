#include "older/widgets/LocalizationManager.h"

#include "app/base/WebUtils.h"
#include "engine/base/Log.h"
#include "engine/canvas/CanvasText.h"
#include "engine/scene/Scenes.h"

COMPONENT(LocalizationManager)
COMPONENT(LocalizedText)

namespace {
struct LocalizationItem {
    std::string key, value;
    FIELDS(key, value)
};
struct LocalizationData {
    std::vector<LocalizationItem> items;
    FIELDS(items)
};
} // namespace

const Messages& LocalizationManager::Handlers() const {
    static const Messages all{{"LoadLocalizedText", &LocalizationManager::LoadLocalizedText}};
    return all;
}

void LocalizationManager::LoadLocalizedText(const std::string& fileName) {
    std::map<std::string, std::string> newTexts;
    try {
        const auto data = WebUtils::DeserializeFromPackagedData<LocalizationData>(fileName);
        for (auto& item : data.items) newTexts[item.key] = item.value;
    } catch (const std::exception& error) {
        return Log::Error("{} can't be read: {}", fileName, error.what());
    }
    texts = std::move(newTexts);
    for (auto& label : Scenes::FindAll<LocalizedText>()) label->ReLocalize();
}

std::string LocalizationManager::GetLocalizedValue(const std::string& key) const {
    auto found = texts.find(key);
    return found == texts.end() ? MissingText : found->second;
}

void LocalizedText::ReLocalize() {
    auto label = GetObject()->Get<CanvasText>();
    if (label && LocalizationManager::HasCurrentInstance())
        label->text = LocalizationManager::I()->GetLocalizedValue(key);
}
