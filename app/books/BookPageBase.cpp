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
    auto paint = [](const Ref<Element>& element, const std::string& name) {
        if (!name.empty()) element->AddClass(name);
    };
    paint(background, BookColors::ConvertPageColorEnumToClassName(pageColor));
    paint(pagePeel, BookColors::ConvertPageColorEnumToClassName(backPageColor));
    paint(pagePeel, BookColors::ConvertCoverColorEnumToClassName(coverColor));
}

Color BookPageBase::GetBackgroundColor() const { return background->Resolved().backgroundColor; }

// --- The corner ---

Tween BookPageBase::ScalePagePeel(Vector2 end, double seconds) {
    pagePeelTween.Stop();
    auto scale = [peel = pagePeel] {
        const Magnification now = peel->Style().scale.Get();
        return Vector2{now.x, now.y};
    };
    auto setScale = [peel = pagePeel](Vector2 value) { peel->Style().scale = value; };
    return pagePeelTween = Tweens::To(scale, setScale, end, seconds).SetOwner(*this);
}

void BookPageBase::AnimatePagePeelEntrance() {
    const bool isLeft = pagePeel->HasClass("book__page-peel--left");
    ScalePagePeel({isLeft ? -1.f : 1.f, 1}, PagePeelEntranceAnimationDuration).SetEase(Ease::OutBack);
}

void BookPageBase::AnimatePagePeelExit() {
    ScalePagePeel({}, PagePeelExitAnimationDuration).SetEase(Ease::OutCirc);
}

void BookPageBase::AnimatePagePeelJiggle() {
    const Magnification now = pagePeel->Style().scale.Get();
    ScalePagePeel(Vector2{now.x, now.y} * (1 + PagePeelJiggleStrength), PagePeelJiggleDuration)
        .SetEase(Ease::InOutQuad)
        .SetLoops(2 * PagePeelJiggleCount, Tween::Loop::BackAndForth);
}

void BookPageBase::HidePagePeelInstantly() {
    pagePeelTween.Stop();
    pagePeel->Style().scale = 0;
}
