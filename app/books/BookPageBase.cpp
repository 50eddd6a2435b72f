#include "app/books/BookPageBase.h"

#include "engine/ui/InlineStyle.h"

static constexpr double PagePeelEntranceAnimationDuration = 0.35, PagePeelExitAnimationDuration = 0.1,
                        PagePeelJiggleDuration = 0.2;
static constexpr float PagePeelJiggleStrength = 0.15f;
static constexpr int PagePeelJiggleCount = 2;

void BookPageBase::SetVisualElements() {
    background = TopElement->Q("Background");
    pagePeel = TopElement->Q("PagePeel");
    HidePagePeelInstantly();
}

void BookPageBase::SetBackgroundColors(BookPageColor pageColor, BookPageColor backPageColor,
                                       BookCoverColor coverColor) {
    auto addClass = [](const Ref<Element>& element, const std::string& colorClass) {
        if (!colorClass.empty()) element->AddClass(colorClass);
    };
    addClass(background, BookColors::ConvertPageColorEnumToClassName(pageColor));
    addClass(pagePeel, BookColors::ConvertPageColorEnumToClassName(backPageColor));
    addClass(pagePeel, BookColors::ConvertCoverColorEnumToClassName(coverColor));
}

Color BookPageBase::GetBackgroundColor() const { return background->Resolved().backgroundColor; }

// --- The corner ---

static Vector2 ScaleOf(const Ref<Element>& element) {
    const Magnification scale = element->Style().scale.Get();
    return {scale.x, scale.y};
}

Tween BookPageBase::ScalePagePeel(Vector2 end, double seconds) {
    pagePeelTween.Stop();
    auto getScale = [peel = pagePeel] { return ScaleOf(peel); };
    auto setScale = [peel = pagePeel](Vector2 scale) { peel->Style().scale = scale; };
    pagePeelTween = Tweens::To(getScale, setScale, end, seconds).SetOwner(*this);
    return pagePeelTween;
}

void BookPageBase::AnimatePagePeelEntrance() {
    const bool isLeft = pagePeel->HasClass("book__page-peel--left");
    ScalePagePeel({isLeft ? -1.f : 1.f, 1}, PagePeelEntranceAnimationDuration).SetEase(Ease::OutBack);
}

void BookPageBase::AnimatePagePeelExit() {
    ScalePagePeel({}, PagePeelExitAnimationDuration).SetEase(Ease::OutCirc);
}

void BookPageBase::AnimatePagePeelJiggle() {
    ScalePagePeel(ScaleOf(pagePeel) * (1 + PagePeelJiggleStrength), PagePeelJiggleDuration)
        .SetEase(Ease::InOutQuad)
        .SetLoops(2 * PagePeelJiggleCount, Tween::Loop::BackAndForth);
}

void BookPageBase::HidePagePeelInstantly() {
    pagePeelTween.Stop();
    pagePeel->Style().scale = 0;
}
