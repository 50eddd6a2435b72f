// FtueCarouselViewBase: slides side by side, of which one is in view. A flow takes slides out and puts them
// in while the family goes through them, as the answers want it.
#pragma once

#include "app/onboarding/CarouselItemFtue.h"
#include "app/onboarding/FtueTexts.h"
#include "app/qvui/CarouselView.h"

class FtueChildModel;

class FtueCarouselViewBase : public CarouselView<CarouselItemFtue> {
public:
    FtueCarouselViewBase(Held<Element> topElement, const FtueChildModel& ofFamily, bool hideOnAwake = false)
        : CarouselView(std::move(topElement), hideOnAwake), family(ofFamily) {}

    std::string CurrentSlideAnalyticName() const { return ActiveSlide()->AnalyticName; }
    virtual float ProgressPercentage() const { return float(CurrentSlideIndex()) / float(TotalSlides()); }
    bool HasOneMoreSlide() const { return TotalSlides() == CurrentSlideIndex() + 2; }

    void HandleDeviceRotated() { ActiveSlide()->HandleDeviceRotated(); }

    Task<> FadeOut(); // the carousel takes no taps any more
    void FadeIn();

protected:
    void SetVisualElements() override;
    void PrepareSlide() override;
    virtual void BuildCarouselItems() = 0;

    // A new slide over the element of that name, behind the others.
    template <class T = CarouselItemFtue, class... A>
    Ref<T> AddSlide(const char* element, const char* analyticName, A&&... arguments) {
        auto slide = Make<T>(CarouselItemContainer->Q(element), analyticName, std::forward<A>(arguments)...);
        slides.push_back(slide);
        CarouselItems.push_back(slide.Get());
        return slide;
    }
    // The slide says what its reply in content/Onboarding/Responses.xml has for the newest answer.
    template <class T>
    static void LetReply(const Ref<CarouselItemFtue>& slide, const char* reply, Event<T>& answered) {
        answered.Add(*slide, [slide, reply](const T& answer) {
            FtueTexts::Answer(slide->Top(), reply, NameOf(answer));
        });
    }
    // The same for answers that can be ticked and taken back.
    template <class T>
    static void LetReply(const Ref<CarouselItemFtue>& slide, const char* reply, Event<T, bool>& ticked) {
        ticked.Add(*slide, [slide, reply](const T& answer, bool isTicked) {
            if (isTicked) FtueTexts::Answer(slide->Top(), reply, NameOf(answer));
        });
    }

    // Slides that are shown or hidden already, or that have been removed, stay as they are.
    void HideCarouselItem(const Ref<CarouselItemFtue>& item);
    void ShowCarouselItem(const Ref<CarouselItemFtue>& item, int index);
    void ShowCarouselItemAfter(const Ref<CarouselItemFtue>& item, const Ref<CarouselItemFtue>& previous);
    // For good.
    void RemoveCarouselItem(const Ref<CarouselItemFtue>& item);
    void RemoveAllBut(const std::vector<Ref<CarouselItemFtue>>& kept); // of those that are shown

    int IndexOf(const Ref<CarouselItemFtue>& item) const;

    const FtueChildModel& family;

private:
    static std::string NameOf(const std::string& answer) { return answer; }
    template <NamedEnum T> static std::string NameOf(T answer) { return EnumName(answer); }
    template <class T> static std::string NameOf(const FtueReply<T>& reply) { return NameOf(reply.answer); }

    std::vector<Held<CarouselItemFtue>> slides; // with those that are not part of the flow now
};
