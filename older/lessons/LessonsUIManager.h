// LessonsUIManager: dialogs, confetti and the preview banner on top of the older lesson pages.
#pragma once

#include "app/lessons/LessonPreviewInfoController.h"
#include "app/qvui/Dialog.h"
#include "engine/scene/Script.h"
#include "engine/ui/Document.h"

class LessonsUIManager : public Script {
public:
    void Fields(Archive& archive) override { EACH_FIELD(archive, mainDocument); }

private:
    void Created() override;

    Ref<Document> mainDocument;
    Held<Dialog> dialog;
    Held<LessonPreviewInfoController> preview;
};
