// UIVideoWatching: the film that plays on the older map.
#pragma once

#include "app/base/VideoNameKey.h"
#include "engine/scene/Script.h"

class UIVideoWatching : public Script {
public:
    void Show(Ref<Object> owner, VideoNameKey film, bool isVideoUnlocked);
    void Hide();
    void ExitRequestedMsg() { Hide(); }

    const Messages& Handlers() const override;
    void Fields(Archive& archive) override;

private:
    Ref<Object> activityVideo;
};
