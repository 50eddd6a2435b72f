// LocalizationManager: texts by their keys, from a file in the folder of plain files.
#pragma once

#include "app/base/Singleton.h"

class LocalizationManager : public Singleton<LocalizationManager> {
public:
    static constexpr const char* MissingText = "localize fail";

    LocalizationManager() { keepAcrossScenes = true; }

    // A broken file changes nothing. Labels show the new texts at once.
    void LoadLocalizedText(const std::string& fileName);
    std::string GetLocalizedValue(const std::string& key) const;
    bool GetIsReady() const { return !texts.empty(); }

    const Messages& Handlers() const override;

private:
    std::map<std::string, std::string> texts;
};

// Shows the text of its key on the label of its object.
class LocalizedText : public Script {
public:
    void ReLocalize();
    void Fields(Archive& archive) override { EACH_FIELD(archive, key); }

private:
    void Enabled() override { ReLocalize(); }

    std::string key;
};
