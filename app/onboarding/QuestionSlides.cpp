#include "app/onboarding/QuestionSlides.h"

#include "app/onboarding/FtueTexts.h"

void FtuePageReadingMethodSelect::SetChildStartedReading(LearningStartedQuestion response) {
    FtueTexts::Set(TopElement->Q<Label>("HeaderLabel"),
                   response == LearningStartedQuestion::AtHome
                       ? "What method of teaching reading do you use?"
                       : "What reading method are they teaching at your child's {school}?");
}

void FtuePageLessonsPerWeekSelect::RegisterButtonCallbacks() {
    FtueQuestion::RegisterButtonCallbacks();
    FtueEvents::AgeEntered.Add(*this, [this](const std::string& age) { SetChildAge(age); });
}

void FtuePageLessonsPerWeekSelect::SetChildAge(const std::string& age) {
    const char* tip = "For children 7 and up, regular practice supports strong progress — but breaks still "
                      "matter. <b>Up to "
                      "4–5 lessons a week</b> is usually ideal to avoid fatigue and keep learning enjoyable. "
                      "Following your "
                      "child’s rhythm leads to the best results!";
    if (age == "2.5")
        tip = "For young learners under 3, short and playful moments matter more than frequency. We usually "
              "recommend <b>1–2 short lessons a week</b>, following your child’s interest and energy. Little "
              "wins add up over time!";
    else if (age < "5")
        tip =
            "At ages 3–4, children learn best through short, joyful sessions. <b>2–3 lessons a week</b> is "
            "usually plenty to build skills without pressure. Going at your child’s pace helps keep learning "
            "fun and stress-free!";
    else if (age < "7")
        tip = "For ages 5–6, consistency is more important than speed. <b>3–4 lessons</b> a week is a great "
              "balance to build confidence and focus. Small, steady progress helps children feel proud and "
              "motivated!";
    TopElement->Q<Label>("TipLabel")->SetText(tip);
}

void FtuePageMainChallengeSelectV2::RegisterButtonCallbacks() {
    FtueQuestion::RegisterButtonCallbacks();
    FtueEvents::LearningStartedSelected.Add(
        *this, [this](const auto& started) { SetLearningStarted(started.answer); });
}

void FtuePageMainChallengeSelectV2::SetLearningStarted(LearningStartedQuestion response) {
    TopElement->Q<Label>("HeaderLabel")
        ->SetText(response == LearningStartedQuestion::NotYet
                      ? "What is the main reason why you haven’t started teaching your child to read yet?"
                      : "What’s the main challenge you’ve faced when teaching your child to read?");
}
