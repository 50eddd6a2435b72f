#include "app/grownups/GrownupZoneDialogHelper.h"

#include "app/qvui/ToasterDataModel.h"
#include "app/qvui/events/LessonMapEvents.h"

void GrownupZoneDialogHelper::ShowToaster(const std::string& message) {
    LessonMapEvents::ShowingToasterMessage({.Message = message});
}
void GrownupZoneDialogHelper::ShowErrorToaster(const std::string& message) {
    LessonMapEvents::ShowingToasterMessage({.Message = message, .Variant = ToasterVariant::Error});
}
