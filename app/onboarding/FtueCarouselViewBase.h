// FtueCarouselViewBase: slides side by side, one in view at a time. The family's answers add and remove
// slides along the way.
#pragma once

#include "app/onboarding/CarouselItemFtue.h"
#include "app/onboarding/FtueTexts.h"
#include "app/qvui/CarouselView.h"

class FtueChildModel;

class FtueCarouselViewBase : public CarouselView<CarouselItemFtue> {
public:
    FtueCarouselViewBase(Held<Element> topElement, const FtueChildModel& familyAnswers,
                         bool hideOnAwake = false)
        : CarouselView(std::move(topElement), hideOnAwake), answers(familyAnswers) {}

    std::string CurrentSlideAnalyticName() const { return ActiveSlide()->AnalyticName; }
    virtual float ProgressPercentage() const { return float(CurrentSlideIndex()) / float(TotalSlides()); }
    bool HasOneMoreSlide() const { return TotalSlides() == CurrentSlideIndex() + 2; }

    void HandleDeviceRotated() { ActiveSlide()->HandleDeviceRotated(); }

    Task<> FadeOut(); // the carousel stops responding to taps
    void FadeIn();

protected:
    void SetVisualElements() override;
    void PrepareSlide() override;
    virtual void BuildCarouselItems() = 0;

    // Turns the named element into a slide and appends it.
    template <class T = CarouselItemFtue, class... A>
    Ref<T> AddSlide(const char* element, const char* analyticName, A&&... arguments) {
        auto slide = Make<T>(CarouselItemContainer->Q(element), analyticName, std::forward<A>(arguments)...);
        slides.push_back(slide);
        CarouselItems.push_back(slide.Get());
        return slide;
    }
    // Makes the slide reply to the latest answer, using the text in content/Onboarding/Responses.xml.
    template <class T>
    static void ReplyWhenAnswered(const Ref<CarouselItemFtue>& slide, const char* reply, Event<T>& answered) {
        answered.Add(*slide, [slide, reply](const T& answer) {
            FtueTexts::Answer(slide->Top(), reply, NameOf(answer));
        });
    }
    // Same, but for answers that can be ticked and unticked.
    template <class T> static void ReplyWhenAnswered(const Ref<CarouselItemFtue>& slide, const char* reply,
                                                     Event<T, bool>& ticked) {
        ticked.Add(*slide, [slide, reply](const T& answer, bool isTicked) {
            if (isTicked) FtueTexts::Answer(slide->Top(), reply, NameOf(answer));
        });
    }

    // These do nothing if the slide is already shown or hidden, or has been removed.
    void HideCarouselItem(const Ref<CarouselItemFtue>& item);
    void ShowCarouselItem(const Ref<CarouselItemFtue>& item, int index);
    void ShowCarouselItemAfter(const Ref<CarouselItemFtue>& item, const Ref<CarouselItemFtue>& previous);
    // Removes the slide permanently.
    void RemoveCarouselItem(const Ref<CarouselItemFtue>& item);
    void RemoveAllBut(const std::vector<Ref<CarouselItemFtue>>& kept); // doesn't touch hidden slides

    int IndexOf(const Ref<CarouselItemFtue>& item) const;

    const FtueChildModel& answers;

private:
    static std::string NameOf(const std::string& answer) { return answer; }
    template <NamedEnum T> static std::string NameOf(T answer) { return EnumName(answer); }
    template <class T> static std::string NameOf(const FtueGivenAnswer<T>& reply) {
        return NameOf(reply.answer);
    }

    std::vector<Held<CarouselItemFtue>> slides; // including hidden ones
};
