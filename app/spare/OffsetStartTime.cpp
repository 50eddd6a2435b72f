// OffsetStartTime: starts its object's animation at a given point.

#include "engine/motion/Animator.h"
#include "engine/scene/Script.h"

class OffsetStartTime : public Script {
public:
    void Fields(Archive& archive) override { EACH_FIELD(archive, offsetAmount); }

private:
    void Started() override;
    float offsetAmount = 0; // from 0 to 1
};
COMPONENT(OffsetStartTime)

void OffsetStartTime::Started() {
    GetObject()->Get<Animator>()->Restart(offsetAmount);
    Object::Destroy(*this);
}
