#include "older/portal/PageNotices.h"

#include "app/map/MapLessonOpener.h"
#include "app/qvui/ThemeManager.h"
#include "app/qvui/events/GrownupZoneEvents.h"
#include "app/qvui/events/LessonMapEvents.h"

COMPONENT(PageNotices)

void PageNotices::Created() {
    ThemeManager::KeepFittedToScreen(mainDocument);
    dialog = Make<Dialog>(mainDocument->Root()->Q("Dialog"));
    toaster = Make<Toaster>(mainDocument->Root()->Q("Toaster"));
    LessonMapEvents::OpeningDialog.Add(*this, [this](auto model) { dialog->Open(model).Forget(); });
    LessonMapEvents::ShowingToasterMessage.Add(*this, [this](auto message) { toaster->Show(message); });
    GrownupZoneEvents::FormValidationFailed.Add(*this, [this](const std::string& problem) {
        toaster->Show({.Message = problem, .Variant = ToasterVariant::Error, .IsDismissible = true});
    });
    LessonMapEvents::ClickedGrownupGuideButton.Add(*this, &MapLessonOpener::OpenGrownupGuides);
}
