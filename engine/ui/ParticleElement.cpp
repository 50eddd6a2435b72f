#include "engine/ui/ParticleElement.h"

#include "engine/base/Clock.h"
#include "engine/draw/Painter.h"
#include "engine/ui/LayoutTemplate.h"
#include "engine/ui/Panel.h"

CONTROL(ParticleElement)

void ParticleElement::PanelChanged() {
    isShown = false;
    advancing.Pause();
    if (GetPanel()) advancing = ScheduleEvery(*this, 0, [this] { Advance(); });
}

void ParticleElement::Advance() {
    if (particles.IsPlaying()) GetPanel()->Changed();
    particles.Advance(float(Clock::UnscaledFrameLength()));
    if (std::exchange(isShown, IsDisplayed()) || !isShown) return;
    if (restartsWhenShown || (playsByItself && !hasBeenShown)) Play();
    hasBeenShown = true;
}

void ParticleElement::Draw(Painter& painter) {
    const Element& from = origin ? *origin : *this;
    Vector2 middle = from.ToPanel(from.Box().Size() / 2);
    painter.PushTransform(Affine::Move(FromPanel(middle)));
    particles.Draw(painter);
    painter.PopTransform();
}

void ParticleElement::Fields(Archive& archive) {
    Element::Fields(archive);
    particles.Fields(archive);
    EACH_FIELD(archive, playsByItself, restartsWhenShown);
}
