#include "older/lessons/Tooltip.h"

#include "app/base/PrefsUtil.h"
#include "engine/canvas/CanvasLayout.h"
#include "engine/motion/ObjectTweens.h"
#include "older/widgets/ChildNamePopulator.h"

COMPONENT(Tooltip)

const Messages& Tooltip::Handlers() const {
    static const Messages all{{"OnClicked", &Tooltip::OnClicked}};
    return all;
}

void Tooltip::Fields(Archive& archive) {
    EACH_FIELD(archive, text, tail, starsParticles, duration, orientation);
}

void Tooltip::Show(const TooltipInfo& info) {
    using enum TooltipOrientation;
    orientation = info.orientation;
    const bool isLeft = orientation == Left || orientation == UpsideDownLeft;
    const bool isUpsideDown = orientation == UpsideDownRight || orientation == UpsideDownLeft;
    const Vector2 corner{isLeft ? 0.25f : 0.75f, isUpsideDown ? 1.f : 0.f};
    tail->SetAnchors({corner, corner});
    tail->SetAnchoredPosition({});

    const auto rect = GetObject()->Get<CanvasRect>();
    rect->SetPivot(corner);
    info.position.Apply(rect);
    text->text = Replace(info.tooltipText, "\\n", "\n");
    ChildNamePopulator::PopulateText(text);
    // The bubble becomes narrower if the text is short.
    const auto textItem = text->GetObject()->Get<CanvasItem>();
    textItem->preferredSize.x = std::min(textItem->preferredSize.x, std::ceil(text->PreferredSize().x));
    PrefsUtil::RecordLessonTaskTooltipSeen(info.tooltipText);
}

void Tooltip::Enabled() {
    const auto group = GetObject()->Get<CanvasGroup>();
    const bool isTiltedClockwise =
        orientation == TooltipOrientation::Left || orientation == TooltipOrientation::UpsideDownRight;
    GetObject()->SetLocalRotation(isTiltedClockwise ? -OffsetAngle : OffsetAngle);
    group->alpha = 0;
    ObjectTweens::Fade(group, 1, 0.4 * duration).SetOwner(*this);
    ObjectTweens::LocalRotation(GetObject(), 0, duration).SetEase(Ease::OutElastic);
    for (auto& stars : starsParticles) stars->SetActive(false);
    After(0.2 * duration, [this] {
        for (auto& stars : starsParticles) stars->SetActive(true);
    });
}

void Tooltip::Hide(float fadeDuration) {
    ObjectTweens::Fade(GetObject()->Get<CanvasGroup>(), 0, fadeDuration).SetOwner(*this).OnComplete([this] {
        GetObject()->Destroy();
    });
}
