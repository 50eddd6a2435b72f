// The answers of a family are kept for its account, and reported.

#include "app/base/HelpersAndExtensions.h"
#include "app/base/PrefsUtil.h"
#include "app/engagement/AnalyticsManager.h"
#include "app/onboarding/FtueFlowControllerBase.h"
#include "app/onboarding/FtueManager.h"
#include "app/user/UserManager.h"
#include "engine/base/Log.h"

#include <set>

static GrownupModel& Grownup() { return UserManager::Instance().Grownup(); }

// The names of those that were answered with yes.
static std::vector<std::string> Affirmed(const auto& responses) {
    std::vector<std::string> names;
    for (auto& [question, response] : responses)
        if (response) names.push_back(StringExtensions::ToSnakeCase(question));
    return names;
}

void FtueManager::CollectAnswers() {
    FtueChildModel& family = ftueAccountData;
    const auto keep = [this](Event<std::string>& entered, std::string& answer) {
        entered.Add(*this, [&answer](const std::string& text) { answer = text; });
    };
    keep(FtueEvents::AgeEntered, family.age);
    FtueEvents::NameEntered.Add(*this, [this, &family](const std::string& name) {
        const std::string entered = name.empty() ? ChildModel::DefaultChildName : name;
        if (entered != family.name) hasNameFromClass = false;
        family.name = entered;
    });
    keep(FtueEvents::GenderEntered, family.gender);
    keep(FtueEvents::EmailEntered, family.email);
    keep(FtueEvents::GrownupNameEntered, family.grownupName);
    keep(FtueEvents::GrownupNameEntered, Grownup().grownupName);
    keep(FtueEvents::GrownupAgeEntered, family.grownupAge);
    keep(FtueEvents::GrownupAgeEntered, Grownup().grownupAge);
    keep(FtueEvents::RelationshipSelected, family.grownupRelation);
    keep(FtueEvents::RelationshipSelected, Grownup().grownupRelation);
    FtueEvents::NameCleared.Add(*this, [&family] { family.name.clear(); });
    FtueEvents::AvatarSelected.Add(*this, [&family](int index) { family.avatarIndex = index; });
    FtueEvents::TeacherNameSet.Add(*this,
                                   [&family](const FtueTeacher& teacher) { family.teacher = teacher; });
    CollectAptitudesAndMotivations();
    CollectLearningAtSchool();
    ReportOtherAnswers();
}

template <class T> void FtueManager::Report(Event<FtueReply<T>>& selected, std::vector<const char*> keys) {
    selected.Add(*this, [this, keys](const FtueReply<T>& reply) {
        RecordSingleAnswerSurvey({reply.asked, keys.at(size_t(reply.answer))});
    });
}

// Gathers the child's skills and the family's reasons to be here.
void FtueManager::CollectAptitudesAndMotivations() {
    FtueChildModel& family = ftueAccountData;
    FtueEvents::AptitudeOrderSet.Add(*this, [&family](const auto& questions) {
        for (auto question : questions) family.aptitudes.push_back({EnumName(question), false});
    });
    FtueEvents::AptitudeSurveySet.Add(*this, [&family](int index, bool value) {
        family.aptitudes.at(size_t(index)).response = value;
        family.respondedToQuestions = true;
    });
    FtueEvents::AptitudeSurveyComplete.Add(*this, [this](const FtueAsked& asked) {
        RecordMultiAnswerSurvey({asked, Affirmed(ftueAccountData.aptitudes)});
        flowController->SetReadinessText(ftueAccountData.Readiness());
    });
    FtueEvents::MotivationOrderSet.Add(*this, [&family](const auto& questions) {
        for (auto question : questions) family.motivations.push_back({EnumName(question), false});
    });
    FtueEvents::MotivationSurveySet.Add(*this, [this, &family](MotivationQuestion question, bool value) {
        if (value) selectedMotivation = question;
        for (auto& motivation : family.motivations)
            if (motivation.question == EnumName(question)) motivation.response = value;
    });
    FtueEvents::AnalyticsMotivationSurveyRequested.Add(*this, [this](const FtueAsked& asked) {
        RecordMultiAnswerSurvey({asked, Affirmed(ftueAccountData.motivations)});
    });
}

// Whether the child learns to read already. The answer is reported together with the method.
void FtueManager::CollectLearningAtSchool() {
    FtueChildModel& family = ftueAccountData;
    static const std::vector<const char*> atSchool{"yes", "not_really", "not_yet", "homeschooled"},
        started{"at_school", "at_home", "both", "not_yet"},
        methods{"phonics", "whole_language", "balanced_literacy", "dont_know", "not_yet"};
    const auto keepForMethod = [this, &family](auto& selected, const auto& keys) {
        selected.Add(*this, [&family, &keys](const auto& reply) {
            family.learningAtSchool = {reply.asked, keys.at(size_t(reply.answer))};
        });
    };
    keepForMethod(FtueEvents::LearningInSchoolSelected, atSchool);
    keepForMethod(FtueEvents::LearningStartedSelected, started);
    FtueEvents::LearningMethodSelected.Add(*this, [this, &family](LearningAtSchoolMethodQuestion method) {
        const auto& [asked, atSchoolToo] = family.learningAtSchool;
        RecordMultiAnswerSurvey({asked, {atSchoolToo, methods.at(size_t(method))}});
    });
}

void FtueManager::ReportOtherAnswers() {
    Report(FtueEvents::MainChallengeSelected, {"first_time", "lack_time", "too_expensive",
                                               "ineffective_programs", "lack_motivation", "something_else"});
    Report(FtueEvents::ReadingStageSelected, {"just_starting", "letters_and_sounds", "blending_sounds",
                                              "sentences", "independent", "not_sure"});
    Report(FtueEvents::LearningDifferencesSelected,
           {"none", "adhd", "dyslexia", "autism", "another", "rather_not_say", "not_sure"});
    FtueEvents::LearningDifferencesSelected.Add(
        *this, [this](const auto& difference) { ChooseReviewPage(difference.answer); });
    Report(FtueEvents::ScreenUseSelected, {"alone", "with_parent", "depends"});
    Report(FtueEvents::FocusDurationSelected,
           {"less_than_five", "five_to_ten", "ten_to_twenty", "more_than_twenty", "depends"});
    Report(FtueEvents::LessonsPerWeekSelected,
           {"one_to_two", "two_to_three", "three_to_four", "five_or_more"});
    FtueEvents::LessonsPerWeekSelected.Add(
        *this, [](const auto& lessons) { PrefsUtil::SetFtueLessonsPerWeek(lessons.answer); });
    FtueEvents::SelectedHowDidYouHearResponse.Add(*this, [this](const FtueReply<std::string>& reply) {
        ftueAccountData.howDidYouHearResponse = reply.answer;
        RecordSingleAnswerSurvey(reply);
    });
    const auto record = [this](const FtueReply<FtueTicks>& reply, auto&&...) {
        RecordMultiAnswerSurvey(reply);
    };
    FtueEvents::HowSupportedSurveySubmitted.Add(*this, record);
    FtueEvents::StayEngagedSurveySubmitted.Add(*this, record);
    FtueEvents::YouTeachSurveySubmitted.Add(*this, record);
    FtueEvents::AnalyticsRequested.Add(
        *this, [this](int, const auto& screenName) { LogAnalyticsProgress(screenName); });
}

void FtueManager::ParseResponsePageData() const {
    if (!responsePageData || responsePageData->responsePages.empty())
        return Log::Warning("FtueResponsePageDataSO is not assigned or has no response pages.");
    std::set<FtueResponseSlideType> types;
    for (auto& page : responsePageData->responsePages)
        if (page.slideType == FtueResponseSlideType::None)
            Log::Warning("FtueResponsePageData has slideType set to None, skipping.");
        else if (!types.insert(page.slideType).second)
            Log::Warning("Duplicate FtueResponseSlideType '{}' found, skipping.", EnumName(page.slideType));
}

// A family without a worry is told about what it has come for.
void FtueManager::ChooseReviewPage(LearningDifferencesQuestion learningDifference) {
    using enum LearningDifferencesQuestion;
    const bool hasNone =
        learningDifference == No || learningDifference == RatherNotSay || learningDifference == NotSure;
    const auto difference = hasNone ? No : learningDifference;
    const auto motivation = hasNone ? selectedMotivation : MotivationQuestion::SomethingElse;
    for (auto& page : reviewPageData->reviewPages)
        if (page.learningDifference == difference && page.motivation == motivation)
            return flowController->SetReviewPageData(page);
    Log::Warning("No FtueReviewPageData found for learningDifference={}, motivation={}", EnumName(difference),
                 EnumName(motivation));
}

void FtueManager::RecordSingleAnswerSurvey(const FtueReply<std::string>& reply) {
    const FtueChildModel& f = ftueAccountData;
    AnalyticsManager::I().RecordFtueSingleAnswerSurveyResponse(
        reply.asked.slide, reply.asked.question, reply.answer, f.name, f.age, f.gender, f.email,
        f.grownupName, f.grownupAge, f.grownupRelation);
}
void FtueManager::RecordMultiAnswerSurvey(const FtueReply<FtueTicks>& reply) {
    const FtueChildModel& f = ftueAccountData;
    AnalyticsManager::I().RecordFtueMultiAnswerSurveyResponse(reply.asked.slide, reply.asked.question,
                                                              reply.answer, f.name, f.age, f.gender, f.email,
                                                              f.grownupName, f.grownupAge, f.grownupRelation);
}
// Each screen once, however often the family comes back to it.
void FtueManager::LogAnalyticsProgress(const std::string& screenName) {
    const FtueChildModel& f = ftueAccountData;
    if (!analyticScreensSent.insert(screenName).second) return;
    AnalyticsManager::I().RecordFtueProgress(screenName, f.name, f.age, f.gender, f.email, f.grownupName,
                                             f.grownupAge, f.grownupRelation);
}
