// LessonMapPreviewModalManager: opens a lesson's card over the map, and asks for confirmation before starting
// a lesson a day early.
#pragma once

#include "app/map_pages/LessonPreviewModalView.h"
#include "engine/scene/Script.h"
#include "engine/ui/Document.h"

class LessonMapPreviewModalManager : public Script {
public:
    void Fields(Archive& archive) override { EACH_FIELD(archive, mainDocument); }

private:
    void Created() override;
    static void HandleUnlockedEarly(int lessonIndex); // asks for confirmation after the slider

    Ref<Document> mainDocument;
    Held<LessonPreviewModalView> modal;
};
