// LessonsDialogManager: opens the dialogs that anybody in a lesson asks for with LessonEvents::OpenDialog.
// The dialogs' object stands before that of the lesson, which may ask as soon as it is there.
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
