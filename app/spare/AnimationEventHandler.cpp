// AnimationEventHandler: passes an animation's events on to another object, as messages.

#include "engine/scene/Messages.h"
#include "engine/scene/Script.h"

class AnimationEventHandler : public Script {
public:
    void SendAnimationEvent(const std::string& eventMessage);
    const Messages& Handlers() const override;
    void Fields(Archive& archive) override { EACH_FIELD(archive, animEventReceiver); }

private:
    Ref<Object> animEventReceiver;
};
COMPONENT(AnimationEventHandler)

const Messages& AnimationEventHandler::Handlers() const {
    static const Messages all{{"SendAnimationEvent", &AnimationEventHandler::SendAnimationEvent}};
    return all;
}

void AnimationEventHandler::SendAnimationEvent(const std::string& eventMessage) {
    if (animEventReceiver) animEventReceiver->Send(eventMessage, 0);
}
