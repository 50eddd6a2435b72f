// FtuePageMultipleChoice: a question of which one answer is tapped. Its buttons stand in a table:
//
//     inline const FtueAnswers<bool> YesOrNo{{"ButtonYes", true}, {"ButtonNo", false}};
//     using HasCode = FtueQuestion<bool, YesOrNo, FtueEvents::ClassJoinCodeProvidedSet>;
//
// A tap leads on at once, unless the slide has a "ContinueButton": then the first answer brings a tip to
// read.
#pragma once

#include "app/onboarding/CarouselItemFtue.h"
#include "app/qvui/events/FtueEvents.h"
#include "engine/ui/Button.h"

template <class T> using FtueAnswers = std::vector<std::pair<const char*, T>>;

template <class T, const FtueAnswers<T>& Answers> class FtuePageMultipleChoice : public CarouselItemFtue {
public:
    using CarouselItemFtue::CarouselItemFtue;

protected:
    virtual void ProcessButtonData(T answer) = 0;

    void SetVisualElements() override {
        for (auto& [name, answer] : Answers) Buttons.push_back(TopElement->Q<Button>(name));
        ShowTipAndContinue(false);
    }
    void RegisterButtonCallbacks() override {
        CarouselItemFtue::RegisterButtonCallbacks();
        for (size_t i = 0; i < Answers.size(); ++i) WhenTapped(Buttons[i], [this, i] { Choose(i); });
    }

    std::vector<Ref<Button>> Buttons; // in the order of the answers

private:
    void Choose(size_t index) {
        for (size_t i = 0; i < Buttons.size(); ++i)
            Buttons[i]->SetClass(StyleClassConsts::ButtonSelected, i == index);
        ProcessButtonData(Answers[index].second);
        FtueEvents::HapticRequested(FtueHapticType::Selection);
        if (!ShowTipAndContinue(true)) FtueEvents::ContinueButtonPressed();
    }
    // Whether the slide has a button to go on.
    bool ShowTipAndContinue(bool on) {
        if (auto tip = TopElement->Q("TipLabel")) tip->SetClass(StyleClassConsts::FadeOut, !on);
        auto button = TopElement->Q("ContinueButton");
        if (button) button->SetEnabled(on);
        return bool(button);
    }
};

// Tells the answer by an event, alone or with the slide's name and the question as it was shown.
template <class T, const FtueAnswers<T>& Answers, auto& Selected> class FtueQuestion
    : public FtuePageMultipleChoice<T, Answers> {
public:
    using FtuePageMultipleChoice<T, Answers>::FtuePageMultipleChoice;

protected:
    void ProcessButtonData(T answer) override {
        if constexpr (std::is_same_v<decltype(Selected), Event<T>&>)
            Selected(answer);
        else
            Selected({this->Asked(), answer});
    }
};
