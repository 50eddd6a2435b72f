#include "app/onboarding/FtueCarouselViewBase.h"

#include "app/onboarding/FtueTexts.h"

void FtueCarouselViewBase::SetVisualElements() {
    CarouselView::SetVisualElements();
    BuildCarouselItems();
}

void FtueCarouselViewBase::PrepareSlide() { FtueTexts::Personalize(ActiveSlide()->Top(), answers); }

Task<> FtueCarouselViewBase::FadeOut() {
    TopElement->SetEnabled(false);
    TopElement->AddClass(StyleClassConsts::FadeOut);
    co_await TopElement->TransitionsDone();
}
void FtueCarouselViewBase::FadeIn() {
    Show();
    TopElement->SetEnabled(true);
    TopElement->RemoveClass(StyleClassConsts::FadeOut);
}

void FtueCarouselViewBase::HideCarouselItem(const Ref<CarouselItemFtue>& item) {
    if (!item || item->IsHidden()) return;
    item->Hide();
    std::erase(CarouselItems, item);
}

void FtueCarouselViewBase::ShowCarouselItem(const Ref<CarouselItemFtue>& item, int index) {
    if (!item || !item->IsHidden()) return;
    item->Show();
    CarouselItems.insert(CarouselItems.begin() + index, item);
}

void FtueCarouselViewBase::ShowCarouselItemAfter(const Ref<CarouselItemFtue>& item,
                                                 const Ref<CarouselItemFtue>& previous) {
    ShowCarouselItem(item, IndexOf(previous) + 1);
}

void FtueCarouselViewBase::RemoveCarouselItem(const Ref<CarouselItemFtue>& item) {
    HideCarouselItem(item);
    std::erase_if(slides, [&item](auto& slide) { return slide == item.Get(); });
}

void FtueCarouselViewBase::RemoveAllBut(const std::vector<Ref<CarouselItemFtue>>& kept) {
    const auto allItems = CarouselItems; // a copy, since removing items changes the list
    for (auto& item : allItems) {
        const bool isKept = std::ranges::find(kept, item) != kept.end();
        if (!isKept) RemoveCarouselItem(item);
    }
}

int FtueCarouselViewBase::IndexOf(const Ref<CarouselItemFtue>& item) const {
    return int(std::ranges::find(CarouselItems, item) - CarouselItems.begin());
}
