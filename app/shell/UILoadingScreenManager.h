// UILoadingScreenManager: the page of a loading overlay. It stays open while scenes load underneath.
#pragma once

#include "app/shell/LoadingScreenController.h"
#include "engine/scene/Script.h"
#include "engine/ui/Document.h"

class UILoadingScreenManager : public Script {
public:
    void Show(const LoadingScreenContent& content) { loadingScreenController->ShowLoadingScreen(content); }
    Task<> Hide(); // fades the page out, then destroys this script's object

    void Fields(Archive& archive) override { EACH_FIELD(archive, mainDocument); }

private:
    void Created() override;
    void Disabled() override { loadingScreenController = nullptr; }

    Ref<Document> mainDocument;
    Held<LoadingScreenController> loadingScreenController;
    bool isHiding = false;
};
