// UIProfiles: shows a list of profiles whenever its object becomes visible.

#include "engine/scene/Script.h"

class UIProfiles : public Script {
public:
    void Fields(Archive& archive) override { EACH_FIELD(archive, profileListObj); }

private:
    void Enabled() override { profileListObj->SetActive(true); }

    Ref<Object> profileListObj;
};
COMPONENT(UIProfiles)
