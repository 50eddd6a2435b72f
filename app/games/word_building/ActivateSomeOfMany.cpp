#include "app/games/word_building/ActivateSomeOfMany.h"

#include "app/base/HelpersAndExtensions.h"

COMPONENT(ActivateSomeOfMany)

void ActivateSomeOfMany::Fields(Archive& archive) {
    EACH_FIELD(archive, numOfObjectsToActivate, objectsToActivate);
}

void ActivateSomeOfMany::Randomize() {
    std::vector<Ref<Object>> hidden = objectsToActivate;
    for (auto& object : hidden) object->SetActive(false);
    for (int i = 0; i < numOfObjectsToActivate && !hidden.empty(); ++i) {
        const Ref<Object> object = CollectionExtensions::PopRandomListEntry(hidden);
        object->SetActive(true);
        if (auto nested = object->Get<ActivateSomeOfMany>()) nested->Randomize();
    }
}
