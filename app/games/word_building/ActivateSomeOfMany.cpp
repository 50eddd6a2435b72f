#include "app/games/word_building/ActivateSomeOfMany.h"

#include "app/base/HelpersAndExtensions.h"

COMPONENT(ActivateSomeOfMany)

void ActivateSomeOfMany::Fields(Archive& archive) {
    EACH_FIELD(archive, numOfObjectsToActivate, objectsToActivate);
}

void ActivateSomeOfMany::Randomize() {
    std::vector<Ref<Object>> left = objectsToActivate;
    for (auto& object : left) object->SetActive(false);
    for (int i = 0; i < numOfObjectsToActivate && !left.empty(); ++i) {
        const Ref<Object> object = CollectionExtensions::PopRandomListEntry(left);
        object->SetActive(true);
        if (auto some = object->Get<ActivateSomeOfMany>()) some->Randomize();
    }
}
