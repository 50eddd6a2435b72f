// ParticleElement: particles that fly over a page.
//
//     <ParticleElement name="Stars" class="fullscreen" effect="Effects/Stars" playsByItself="true"/>
//
// The particles start from the center of this element or another one.
#pragma once

#include "engine/draw/Particles.h"
#include "engine/ui/Element.h"

class ParticleElement : public Element {
public:
    bool playsByItself = false;     // when it is first shown
    bool restartsWhenShown = false; // every time it's shown

    // The element's own copy of the effect, which can be changed at any time. Lengths are in points.
    ParticleEffect& Effect() { return particles.effect; }
    void SetOrigin(Ref<Element> element) { origin = std::move(element); }

    void Play() { particles.Play(); }
    void Stop() { particles.Stop(); } // no new ones appear; existing ones finish
    bool IsPlaying() const { return particles.IsPlaying(); }

    void Fields(Archive& archive) override;

protected:
    void Initialize() override { SetTakesHits(false); }
    void PanelChanged() override;
    void Draw(Painter& painter) override;

private:
    void Advance();
    void Appeared();

    Particles particles;
    Ref<Element> origin;
    ScheduledStep advancing;
    bool isShown = false, hasBeenShown = false;
};
