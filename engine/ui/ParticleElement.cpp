#include "engine/ui/ParticleElement.h"

#include "engine/base/Clock.h"
#include "engine/draw/Painter.h"
#include "engine/ui/LayoutTemplate.h"
#include "engine/ui/Panel.h"

CONTROL(ParticleElement)

void ParticleElement::PanelChanged() {
    isShown = false;
    advancing.Cancel();
    if (GetPanel()) advancing = ScheduleEvery(*this, 0, [this] { Advance(); });
}

void ParticleElement::Advance() {
    if (particles.IsPlaying()) GetPanel()->RequestRedraw();
    particles.Advance(float(Clock::UnscaledFrameLength()));
    const bool wasShown = isShown;
    isShown = IsDisplayed();
    if (isShown && !wasShown) Appeared();
}

void ParticleElement::Appeared() {
    const bool isFirstTime = !hasBeenShown;
    hasBeenShown = true;
    if (restartsWhenShown || (playsByItself && isFirstTime)) Play();
}

void ParticleElement::Draw(Painter& painter) {
    const Element& source = origin ? *origin : *this;
    const Vector2 center = source.ToPanel(source.Box().Size() / 2);
    painter.PushTransform(Affine::Move(FromPanel(center)));
    particles.Draw(painter);
    painter.PopTransform();
}

void ParticleElement::Fields(Archive& archive) {
    Element::Fields(archive);
    particles.Fields(archive);
    EACH_FIELD(archive, playsByItself, restartsWhenShown);
}
