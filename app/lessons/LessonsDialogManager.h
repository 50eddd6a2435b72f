// LessonsDialogManager: opens the dialogs requested with LessonEvents::OpenDialog. Its object comes before
// the lesson's in the scene, since the lesson may open a dialog as soon as it's created.
#pragma once

#include "app/qvui/Dialog.h"
#include "engine/scene/Script.h"
#include "engine/ui/Document.h"

class LessonsDialogManager : public Script {
public:
    void Fields(Archive& archive) override { EACH_FIELD(archive, mainDocument); }

private:
    void Created() override;

    Ref<Document> mainDocument;
    Held<Dialog> dialog;
};
