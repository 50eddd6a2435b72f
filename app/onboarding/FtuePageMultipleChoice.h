// FtuePageMultipleChoice: a multiple-choice question with a single answer. The choices are listed in a table:
//
//     inline constexpr FtueButton<bool> YesOrNo[] = {{true, "ButtonYes"}, {false, "ButtonNo"}};
//     using HasCode = FtueQuestion<YesOrNo, FtueEvents::ClassJoinCodeProvidedSet>;
//
// The slide offers the choices whose buttons are in its layout. A tap leads straight to the next slide,
// unless there is a "ContinueButton". In that case, a tip appears first.
#pragma once

#include "app/onboarding/CarouselItemFtue.h"
#include "app/onboarding/FtueQuestions.h"
#include "app/qvui/events/FtueEvents.h"
#include "engine/base/Log.h"
#include "engine/ui/Button.h"

template <const auto& Answers> class FtuePageMultipleChoice : public CarouselItemFtue {
public:
    using CarouselItemFtue::CarouselItemFtue;

protected:
    using Answer = std::remove_const_t<decltype(std::begin(Answers)->answer)>;

    virtual void ProcessButtonData(Answer answer) = 0;

    void SetVisualElements() override {
        for (auto& row : Answers)
            if (auto button = TopElement->Q<Button>(row.button)) Offered.push_back({button, row.answer});
        if (Offered.size() < TopElement->QAll<Button>({}, "answer").size())
            Log::Error("The slide '{}' has a button without an answer.", AnalyticName);
        ShowTipAndContinue(/*on*/ false);
    }
    void RegisterButtonCallbacks() override {
        CarouselItemFtue::RegisterButtonCallbacks();
        for (auto& choice : Offered) WhenTapped(choice.button, [this, choice] { Choose(choice); });
    }

    struct Choice {
        Ref<Button> button;
        Answer answer;
    };
    std::vector<Choice> Offered;

private:
    void Choose(const Choice& chosen) {
        for (auto& [button, answer] : Offered)
            button->SetClass(StyleClassConsts::ButtonSelected, button == chosen.button);
        ProcessButtonData(chosen.answer);
        FtueEvents::HapticRequested(FtueHapticType::Selection);
        ShowTipAndContinue(/*on*/ true);
        // On slides without a continue button, the answer itself leads to the next slide.
        if (!TopElement->Q("ContinueButton")) FtueEvents::ContinueButtonPressed();
    }
    // Shows the tip and enables the continue button, on slides that have them.
    void ShowTipAndContinue(bool on) {
        if (auto tip = TopElement->Q("TipLabel")) tip->SetClass(StyleClassConsts::FadeOut, !on);
        if (auto button = TopElement->Q("ContinueButton")) button->SetEnabled(on);
    }
};

// Reports the answer with an event, either alone or with the slide's name and the question as shown.
template <const auto& Answers, auto& Selected> class FtueQuestion : public FtuePageMultipleChoice<Answers> {
public:
    using FtuePageMultipleChoice<Answers>::FtuePageMultipleChoice;

protected:
    void ProcessButtonData(FtueQuestion::Answer answer) override {
        if constexpr (requires { Selected(answer); })
            Selected(answer);
        else
            Selected({this->Asked(), answer});
    }
};
