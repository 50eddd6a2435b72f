// UIVideoWatching: plays a film on the older map until somebody closes it.
#pragma once

#include "app/base/VideoNameKey.h"
#include "engine/scene/ObjectTemplate.h"
#include "engine/scene/Script.h"

class UIVideoWatching : public Script {
public:
    void Show(VideoNameKey film, bool isVideoUnlocked);
    void Hide();

    const Messages& Handlers() const override;
    void Fields(Archive& archive) override { EACH_FIELD(archive, videoTemplate); }

private:
    Asset<ObjectTemplate> videoTemplate;
    Ref<Object> activityVideo;
};
