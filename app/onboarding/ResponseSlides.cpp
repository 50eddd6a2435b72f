#include "app/onboarding/ResponseSlides.h"

#include "app/onboarding/FtueTexts.h"
#include "app/qvui/DeviceOrientationUtility.h"
#include "app/qvui/events/FtueEvents.h"
#include "engine/base/Clock.h"

#include <cmath>
#include <map>

// --- The first page, and whoever has been here before ---

void FtuePageGetStartedAb::RegisterButtonCallbacks() {
    WhenTapped(TopElement->Q("GetStartedButton"), [] { FtueEvents::ContinueButtonPressed(); });
    WhenTapped(TopElement->Q("LoginButtonAB"), [] { FtueEvents::LoginButtonPressed(); });
    // On phones the picture reaches up to the edge of the screen.
    FtueEvents::SafeAreaTopChanged.Add(*this, [this](float height) {
        TopElement->Q("TopImage")->Style().marginTop = DeviceOrientationUtility::IsPhone() ? -height : 0;
    });
}

void FtuePageGetStartedAbNew::ItemCameIntoView() {
    FtuePageGetStartedAb::ItemCameIntoView();
    intro.Stop();
    Task<> play = PlayIntro();
    play.BindTo(*this);
    intro = play;
}

Task<> FtuePageGetStartedAbNew::PlayIntro() {
    static constexpr double DelayIntro = 600, DelayFinal = 400; // in milliseconds
    static constexpr float FillingDuration = 4.5f, FadeInBegin = 0.75f;
    co_await Delay(DelayIntro);
    for (float time = 0; time < FillingDuration; co_await NextFrame()) {
        time += float(Clock::FrameLength());
        const float t = std::min(time / FillingDuration, 1.f);
        TopElement->Q("LoadingFill")->Style().width = Length::Percent((1 - std::sqrt(1 - t * t)) * 100);
        if (time > FadeInBegin) TopElement->Q("JoinContainer")->RemoveClass(StyleClassConsts::FadeOut);
    }
    co_await Delay(DelayFinal);
    if (InputEnabled) FtueEvents::ContinueButtonPressed(); // else somebody was faster
}

void FtuePageLearnAboutTeam::RegisterButtonCallbacks() {
    CarouselItemFtue::RegisterButtonCallbacks();
    WhenTapped(TopElement->Q("ClassCodeTextHolder"), [] {
        FtueEvents::ClassJoinCodeProvidedSet(true);
        FtueEvents::ContinueButtonPressed();
    });
}

void FtuePageLearnAboutTeam::HandleContinueButtonClicked() {
    FtueEvents::ClassJoinCodeProvidedSet(false);
    FtueEvents::ContinueButtonPressed();
}

void FtuePageNoPrepRequiredV2::RegisterButtonCallbacks() {
    FtuePageLearnAboutTeam::RegisterButtonCallbacks();
    FtueEvents::AgeEntered.Add(*this, [this](const std::string& age) { SetChildAge(age); });
}

void FtuePageNoPrepRequiredV2::SetChildAge(const std::string& age) {
    static constexpr const char* BodyFourPlus = "Our program is based on the best of the Science of Reading "
                                                "and empowers parents to teach their child "
                                                "how to read.\n\nIt will work for your child as well!";
    const char* header = "Your child will learn to read!\nNo training or prep required.";
    const char* body = BodyFourPlus;
    if (age == "2.5") {
        header = "Reading success starts here";
        body = "Help your child build their pre-reading skills with our ABC song and the other learning "
               "activities we offer.\n\nThey'll have a head start for when you start our lessons!";
    } else if (age < "5") {
        header = "Reading success starts here.\nNo training or prep required!";
        if (age < "4")
            body =
                "Start with the pre-reading skills activities like our ABC Song and move on to the lessons "
                "as soon as they are ready.";
    }
    for (auto& label : TopElement->QAll<Label>("HeaderLabel")) label->SetText(header);
    for (auto& label : TopElement->QAll<Label>("BodyLabel")) label->SetText(body);
}

// --- Answers with a text for each ---

void FtuePageResponse::Say(const FtueResponse& response) {
    FtueTexts::Set(TopElement->Q<Label>("HeaderLabel"), response.header);
    FtueTexts::Set(TopElement->Q<Label>("DescriptionLabel"), response.description);
}

void FtuePageAgeResponse::RegisterButtonCallbacks() {
    CarouselItemFtue::RegisterButtonCallbacks();
    FtueEvents::AgeEntered.Add(*this, [this](const std::string& age) { SetAgeResponse(age); });
}
void FtuePageAgeResponse::SetAgeResponse(const std::string& age) {
    static constexpr FtueResponse early{
        "{b}It might be a bit early, but you can get started{/b}",
        "This is a bit early for most children to learn to read, but many have done so with our program. "
        "Continue through the quiz to make sure our lessons are a good fit for your child. If not yet, "
        "we have other activities to build their pre-reading skills!"},
        great{"{b}This age is a great time to start our program!{/b}",
              "We love to see parents/guardians that want to develop their children's reading skills early."},
        late{"{b}We can help!{/b}",
             "Learners complete our program at an early 2nd grade reading level. {b}Make sure to take our "
             "placement assessment to find the perfect starting lesson{/b} for your child!"};
    static const std::map<std::string, FtueResponse> responses{
        {"2.5",
         {early.header,
          "Even if your child is under 3 years old, you can help them build their {b}pre-reading skills with "
          "our ABC song and other activities.{/b} However, it is probably still a bit early to walk them "
          "through our lessons."}},
        {"3", early},
        {"3.5", early},
        {"4", great},
        {"4.5", great},
        {"5",
         {"{b}We've helped 59k+ 5-year-old children learn how to read{/b}",
          "Let's help your child as well!"}},
        {"6",
         {"{b}We've helped 57k+ 6-year-old children learn how to read{/b}",
          "Let's help your child as well!"}},
        {"7", late},
        {"8.5", late}};
    if (auto found = responses.find(age); found != responses.end()) Say(found->second);
}

void FtuePageLearningMethodResponse::RegisterButtonCallbacks() {
    CarouselItemFtue::RegisterButtonCallbacks();
    FtueEvents::LearningMethodSelected.Add(
        *this, [this](LearningAtSchoolMethodQuestion method) { SetLearningMethodResponse(method); });
}
void FtuePageLearningMethodResponse::SetLearningMethodResponse(LearningAtSchoolMethodQuestion method) {
    static constexpr const char* glad = "{b}We believe that's far from ideal... glad you found us!{/b}";
    static const std::map<LearningAtSchoolMethodQuestion, FtueResponse> responses{
        {LearningAtSchoolMethodQuestion::Phonics,
         {"{b}Phonics and beyond!{/b}",
          "Phonics-based methods are better because they adhere to how the brain actually learns to read. "
          "{b}Quorvel is phonics-based and includes the other pillars of reading, too:{/b} phonemic "
          "awareness, fluency, vocabulary, and comprehension."}},
        {LearningAtSchoolMethodQuestion::WholeLanguage,
         {glad,
          "Unfortunately, a lot of schools still use outdated and inadequate methods like \"whole "
          "language,\" often because of strong lobbies. {b}Our science-backed method has been proven to "
          "be more effective.{/b}"}},
        {LearningAtSchoolMethodQuestion::BalancedLiteracy,
         {glad,
          "Unfortunately, a lot of schools still use outdated and inadequate methods like \"balanced "
          "literacy,\" often because of strong lobbies. {b}Our science-backed method has been proven to "
          "be more effective.{/b}"}},
        {LearningAtSchoolMethodQuestion::DontKnow,
         {"{b}Phonics and beyond!{/b}",
          "{b}Phonics-based methods are better{/b} because they adhere to how the brain actually learns to "
          "read. Quorvel is phonics-based and includes the other pillars of reading, too: phonemic "
          "awareness, fluency, vocabulary, and comprehension."}},
        {LearningAtSchoolMethodQuestion::NotYet,
         {"{b}That's OK! Our program stands by itself.{/b}",
          "We allow you to teach {childname} how to read without any other resources or preparation."}}};
    Say(responses.at(method));
}

void FtuePageMainChallengeResponse::RegisterButtonCallbacks() {
    CarouselItemFtue::RegisterButtonCallbacks();
    FtueEvents::MainChallengeSelected.Add(*this,
                                          [this](const auto&, const auto&, MainChallengeQuestion challenge) {
                                              SetMotivationResponse(challenge);
                                          });
}
void FtuePageMainChallengeResponse::SetMotivationResponse(MainChallengeQuestion challenge) {
    static constexpr const char* proven = "{b}Quorvel is research-backed and proven to work!{/b}";
    static const std::map<MainChallengeQuestion, FtueResponse> responses{
        {MainChallengeQuestion::FirstTime,
         {"{b}No training or preparation required. We love first-timers!{/b}",
          "We're confident we've built the best learn-to-read program on earth, so you never have to look "
          "anywhere else."}},
        {MainChallengeQuestion::LackOfTime,
         {"{b}We get it: life gets busy!{/b}",
          "That's why we've created {b}short 15-minute lessons{/b} that you can fit into your schedule a few "
          "times a week. Don't try to do too much. Consistency is key, and {b}slow and steady wins the "
          "race!{/b}"}},
        {MainChallengeQuestion::TooExpensive,
         {"{b}Learning to read needs very little{/b}",
          "A few minutes, somebody to sit beside, and the sounds of the letters: that is all {childname} "
          "needs. {b}Do the first lessons together, and see for yourself.{/b}"}},
        {MainChallengeQuestion::IneffectivePrograms,
         {proven, "Not to throw shade on other \"educational\" apps, but a lot of them provide entertainment "
                  "without real learning. Our co-learning method is based on the science of reading and "
                  "proven to work!"}},
        {MainChallengeQuestion::LackOfMotivationFromChild,
         {"{b}Quick progress + fun = motivation{/b}", "Our lessons are fun and built so that your child "
                                                      "progresses quickly, feels accomplished, and comes "
                                                      "back for more!"}},
        {MainChallengeQuestion::SomethingElse,
         {proven, "Most methods for teaching how to read are challenging. We're confident we've built the "
                  "best learn-to-read program on earth, so you never have to look anywhere else!"}}};
    Say(responses.at(challenge));
}

void FtuePageMotivationResponse::RegisterButtonCallbacks() {
    CarouselItemFtue::RegisterButtonCallbacks();
    FtueEvents::MotivationSurveySet.Add(*this, [this](MotivationQuestion motivation, bool isSet) {
        if (isSet) SetMotivationResponse(motivation);
    });
}
void FtuePageMotivationResponse::SetMotivationResponse(MotivationQuestion motivation) {
    struct Card {
        const char *header, *main, *footer, *description;
    };
    static constexpr Card taught{
        "One new sound at a time",
        "Today it is {b}t{/b}. You listen for it in a story, draw it with a finger, and find it on the "
        "breakfast table. Tomorrow you read with it.",
        "What a lesson is like", nullptr};
    static const std::map<MotivationQuestion, Card> cards{
        {MotivationQuestion::PreparingForSchool,
         {"The first word comes on day three",
          "The first two lessons are a song, a hum and two letters. Then m and a meet on a slider, and your "
          "child reads {b}am{/b}.",
          "What a lesson is like",
          "Thousands of parents have already prepared their children for school with Quorvel!"}},
        {MotivationQuestion::WorriedWontBeTaughtAtSchool,
         {taught.header, taught.main, taught.footer,
          "Unfortunately, some school districts don't teach our little ones how to read correctly. Our "
          "program is backed by science and proven to work!"}},
        {MotivationQuestion::StrugglingReader,
         {"Nothing has to be guessed",
          "Every word on the page is made of sounds that your child has met before. Whoever is stuck slides "
          "a "
          "finger along the letters and hears them {b}grow together{/b}.",
          "What a lesson is like",
          "Many parents have taken their children from struggling to confident readers with our program."}},
        {MotivationQuestion::SpecialBondingExperience,
         {"A lesson is made for two",
          "You sit side by side. The app tells you what to say, your child does the rest, and both of you "
          "find out {b}where Sam sat{/b}.",
          "What a lesson is like",
          "Our co-learning experience combines meaningful screen time and quality time with your child."}},
        {MotivationQuestion::Homeschooling,
         {taught.header, taught.main, taught.footer,
          "Our curriculum has become a homeschooling favorite and received rave reviews from teachers."}},
        {MotivationQuestion::SomethingElse,
         {"Ten to fifteen minutes",
          "A letter, a story, a game for the ears, a book that is short enough to finish. {b}Then it is "
          "over, "
          "and your child wants more.{/b}",
          "What a lesson is like",
          "No matter your motivation, you've found the best program to teach how to read in a fun and "
          "efficient way!"}}};
    const auto found = cards.find(motivation);
    if (found == cards.end()) return;
    const Card& card = found->second;
    for (auto [name, text] : {std::pair("HeaderCopy", card.header),
                              {"MainCopy", card.main},
                              {"FooterCopy", card.footer},
                              {"DescriptionLabel", card.description}})
        FtueTexts::Set(TopElement->Q<Label>(name), text);
}
