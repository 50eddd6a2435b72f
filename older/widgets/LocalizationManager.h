// LocalizationManager: looks up texts by key, from a file in the folder for plain files.
#pragma once

#include "app/base/Singleton.h"

class LocalizationManager : public Singleton<LocalizationManager> {
public:
    static constexpr const char* MissingText = "localize fail";

    LocalizationManager() { keepAcrossScenes = true; }

    // If the file is broken, nothing changes. Labels are updated immediately.
    void LoadLocalizedText(const std::string& fileName);
    std::string GetLocalizedValue(const std::string& key) const;
    bool GetIsReady() const { return !texts.empty(); }

    const Messages& Handlers() const override;

private:
    std::map<std::string, std::string> texts;
};

// Shows the text for its key on its object's label.
class LocalizedText : public Script {
public:
    void ReLocalize();
    void Fields(Archive& archive) override { EACH_FIELD(archive, key); }

private:
    void Enabled() override { ReLocalize(); }

    std::string key;
};
