#include "older/widgets/ToasterMessage.h"

#include "older/widgets/ChildNamePopulator.h"
#include "older/widgets/UIHelpers.h"

COMPONENT(ToasterMessage)

void ToasterMessage::Fields(Archive& archive) {
    EACH_FIELD(archive, messageText, leftSideIcon, raisedYPosition, loweredYPosition, moveTime);
}

void ToasterMessage::SetMessage(const std::string& message, bool showCheckmark) {
    UIHelpers::Show(leftSideIcon, showCheckmark);
    messageText->text = message;
    ChildNamePopulator::PopulateText(messageText);
}

Tween ToasterMessage::MoveTo(float y) {
    Tweens::Stop(*this);
    auto rect = GetObject()->Get<CanvasRect>();
    return Tweens::To([rect] { return rect->AnchoredPosition().y; },
                      [rect](float value) { rect->SetAnchoredPosition({rect->AnchoredPosition().x, value}); },
                      y, moveTime)
        .SetEase(Ease::Spring)
        .SetOwner(*this);
}

Task<> ToasterMessage::Show(int showTimeMs) {
    ++lastShowing;
    const int thisShowing = lastShowing;
    isShown = true;
    GetObject()->SetActive(true);
    MoveTo(raisedYPosition);
    if (showTimeMs <= 0) co_return;
    co_await Delay(showTimeMs + int(moveTime * 1000));
    if (IsAlive() && thisShowing == lastShowing) Hide();
}

void ToasterMessage::Hide() {
    if (!isShown || !GetObject()->IsActiveSelf()) return;
    ++lastShowing; // invalidates the timer in Show
    MoveTo(loweredYPosition).OnComplete([this] {
        isShown = false;
        GetObject()->SetActive(false);
    });
}
