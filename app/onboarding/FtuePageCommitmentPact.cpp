#include "app/onboarding/FtuePageCommitmentPact.h"

#include "app/qvui/ElementExtensions.h"
#include "app/qvui/events/FtueEvents.h"
#include "engine/base/Clock.h"
#include "engine/base/Maths.h"
#include "engine/ui/InlineStyle.h"
#include "engine/ui/Panel.h"

void FtuePageCommitmentPact::SetVisualElements() {
    holdButton = TopElement->Q("HoldButton");
    circle = TopElement->Q("CommitmentPactExpandingCircle");
    keepHoldingLabel = TopElement->Q("KeepHoldingLabel");
    ShowProgress();
    PulseRings();
}

void FtuePageCommitmentPact::RegisterButtonCallbacks() {
    holdButton->On<PointerDown>(*this, [this](PointerDown& event) {
        fingers.insert(event.pointer);
        holdButton->CapturePointer(event.pointer); // sliding off doesn't release the button
        SetHolding(true);
    });
    holdButton->On<CaptureLost>(*this, [this](CaptureLost& event) {
        fingers.erase(event.pointer);
        SetHolding(!fingers.empty());
    });
    WhenTapped(TopElement->Q("CommittedContinueButton"), [this] {
        TopElement->Q("CommittedContinueButton")->SetEnabled(false);
        FtueEvents::HapticRequested(FtueHapticType::Success);
        FtueEvents::CommitmentPactComplete();
    });
}

void FtuePageCommitmentPact::SetHolding(bool on) {
    isHolding = on && InputEnabled;
    const bool isCircleMoving = !circleMovement.IsOver();
    if (isCircleMoving) return; // MoveCircle reads isHolding in every frame
    if (!isHolding) return;
    pulse.Stop();
    ShowRings(0);
    circleMovement = MoveCircle().BindTo(*this);
}

// Grows the circle while the button is held and shrinks it otherwise, until it fills the page or is gone.
Task<> FtuePageCommitmentPact::MoveCircle() {
    do {
        co_await NextFrame();
        const double change = isHolding ? Clock::FrameLength() : -Clock::FrameLength();
        heldSeconds = std::clamp(heldSeconds + float(change), 0.f, HoldDurationSeconds);
        ShowProgress();
        if (heldSeconds == HoldDurationSeconds) {
            co_await Commit();
            co_return;
        }
    } while (heldSeconds > 0);
    PulseRings();
}

void FtuePageCommitmentPact::ShowProgress() {
    static constexpr float KeepHoldingLabelDelaySeconds = 0.3f, KeepHoldingLabelFadeDurationSeconds = 0.2f;
    const float width = circle->Box().width; // 0 before the first layout
    // At its full scale, the circle covers the whole page, wherever the button is.
    const float fullScale = width > 0 ? 2 * TopElement->GetPanel()->Size().Length() / width : 1;
    circle->Style().scale = 1 + (fullScale - 1) * heldSeconds / HoldDurationSeconds;

    const float fadingSeconds = heldSeconds - KeepHoldingLabelDelaySeconds;
    keepHoldingLabel->Style().opacity =
        std::clamp(fadingSeconds / KeepHoldingLabelFadeDurationSeconds, 0.f, 1.f);
}

void FtuePageCommitmentPact::PulseRings() {
    static constexpr double PulseDurationSeconds = 1; // in each direction
    pulse = Tweens::To([] { return 0.f; }, [this](float nearness) { ShowRings(nearness); }, 1,
                       PulseDurationSeconds)
                .SetEase(Ease::Linear)
                .SetLoops(Tween::Endless, Tween::Loop::BackAndForth)
                .SetOwner(*this);
}

void FtuePageCommitmentPact::ShowRings(float nearness) {
    static constexpr float PulseScaleMin = 1, PulseScaleMax = 1.15f;
    const auto showRing = [&](const char* name, float maxOpacity) {
        auto style = TopElement->Q(name)->Style();
        style.opacity = maxOpacity * nearness;
        style.scale = Lerp(PulseScaleMax, PulseScaleMin, nearness);
    };
    showRing("HoldButtonMiddle", 0.5f);
    showRing("HoldButtonOuter", 0.25f);
}

// Fades out the check mark, then shows that the pact is made.
Task<> FtuePageCommitmentPact::Commit() {
    static constexpr double FadeSeconds = 0.5;
    holdButton->SetEnabled(false);
    keepHoldingLabel->Style().opacity = 0;
    UIElementTweenExtensions::TweenFade(TopElement->Q("CheckmarkIcon"), 0, FadeSeconds).SetEase(Ease::Linear);
    co_await Delay(FadeSeconds * 1000);
    TopElement->AddClass("pact--committed");
    FtueEvents::HapticRequested(FtueHapticType::Success);
    FtueEvents::CommitmentPactLockedIn();
}
