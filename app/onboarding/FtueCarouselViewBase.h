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
    // Despite the name, a fraction: 0.5 if half of the slides are done.
    virtual float ProgressPercentage() const { return float(CurrentSlideIndex()) / float(TotalSlides()); }
    bool HasOneMoreSlide() const { return TotalSlides() == CurrentSlideIndex() + 2; } // exactly one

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
    // Makes the slide reply to the latest answer. In content/Onboarding/Responses.xml, each reply has a name
    // and a text for every answer.
    template <class T> static void ReplyWhenAnswered(const Ref<CarouselItemFtue>& slide,
                                                     const char* replyName, Event<T>& answered) {
        answered.Add(*slide, [slide, replyName](const T& answer) {
            FtueTexts::FillReply(slide->Top(), replyName, NameOf(answer));
        });
    }
    // Same, but for answers that can be ticked and unticked.
    template <class T> static void ReplyWhenAnswered(const Ref<CarouselItemFtue>& slide,
                                                     const char* replyName, Event<T, bool>& ticked) {
        ticked.Add(*slide, [slide, replyName](const T& answer, bool isTicked) {
            if (isTicked) FtueTexts::FillReply(slide->Top(), replyName, NameOf(answer));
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
