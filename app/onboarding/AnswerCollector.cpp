#include "app/onboarding/AnswerCollector.h"

#include "app/base/HelpersAndExtensions.h"
#include "app/base/PrefsUtil.h"
#include "app/engagement/AnalyticsManager.h"
#include "app/user/UserManager.h"

static GrownupModel& Grownup() { return Users().Grownup(); }

// Questions answered with yes.
static std::vector<std::string> Affirmed(const auto& responses) {
    std::vector<std::string> names;
    for (auto& [question, response] : responses)
        if (response) names.push_back(StringExtensions::ToSnakeCase(question));
    return names;
}

void AnswerCollector::Initialize() {
    const auto keep = [this](Event<std::string>& entered, std::string& answer) {
        entered.Add(*this, [&answer](const std::string& text) { answer = text; });
    };
    keep(FtueEvents::AgeEntered, family.age);
    FtueEvents::NameEntered.Add(*this, [this](const std::string& name) {
        family.name = name.empty() ? ChildModel::DefaultChildName : name;
    });
    keep(FtueEvents::GenderEntered, family.gender);
    keep(FtueEvents::EmailEntered, family.email);
    keep(FtueEvents::GrownupNameEntered, family.grownupName);
    keep(FtueEvents::GrownupNameEntered, Grownup().grownupName);
    keep(FtueEvents::GrownupAgeEntered, family.grownupAge);
    keep(FtueEvents::GrownupAgeEntered, Grownup().grownupAge);
    keep(FtueEvents::RelationshipSelected, family.grownupRelation);
    keep(FtueEvents::RelationshipSelected, Grownup().grownupRelation);
    FtueEvents::NameCleared.Add(*this, [this] { family.name.clear(); });
    FtueEvents::AvatarSelected.Add(*this, [this](int index) { family.avatarIndex = index; });
    FtueEvents::TeacherNameSet.Add(*this, [this](const FtueTeacher& teacher) { family.teacher = teacher; });
    CollectAptitudesAndMotivations();
    CollectLearningAtSchool();
    ReportOtherAnswers();
}

template <const auto& Answers> void AnswerCollector::Report(auto& selected) {
    selected.Add(*this, [this](const auto& reply) {
        RecordSingleAnswerSurvey({reply.asked, Answers[reply.answer].reported});
    });
}

// Collects the child's skills and the family's reasons for using the app.
void AnswerCollector::CollectAptitudesAndMotivations() {
    FtueEvents::AptitudeOrderSet.Add(*this, [this](const auto& questions) {
        for (auto question : questions) family.aptitudes.push_back({.question = EnumName(question)});
    });
    FtueEvents::AptitudeSurveySet.Add(*this, [this](int index, bool value) {
        family.aptitudes.at(size_t(index)).response = value;
        family.respondedToQuestions = true;
    });
    FtueEvents::AptitudeSurveyComplete.Add(*this, [this](const FtueAsked& asked) {
        RecordMultiAnswerSurvey({asked, Affirmed(family.aptitudes)});
    });
    FtueEvents::MotivationOrderSet.Add(*this, [this](const auto& questions) {
        for (auto question : questions) family.motivations.push_back({.question = EnumName(question)});
    });
    FtueEvents::MotivationSurveySet.Add(*this, [this](MotivationQuestion question, bool value) {
        for (auto& motivation : family.motivations)
            if (motivation.question == EnumName(question)) motivation.response = value;
    });
    FtueEvents::AnalyticsMotivationSurveyRequested.Add(*this, [this](const FtueAsked& asked) {
        RecordMultiAnswerSurvey({asked, Affirmed(family.motivations)});
    });
}

// Records whether the child is already learning to read, which is reported along with the method.
void AnswerCollector::CollectLearningAtSchool() {
    FtueEvents::LearningInSchoolSelected.Add(*this, [this](const auto& reply) {
        family.learningAtSchool = {reply.asked, LearningAtSchool[reply.answer].reported};
    });
    FtueEvents::LearningStartedSelected.Add(*this, [this](const auto& reply) {
        family.learningAtSchool = {reply.asked, LearningStarted[reply.answer].reported};
    });
    FtueEvents::LearningMethodSelected.Add(*this, [this](LearningAtSchoolMethodQuestion method) {
        const auto& [asked, atSchool] = family.learningAtSchool;
        RecordMultiAnswerSurvey({asked, {atSchool, ReadingMethods[method].reported}});
    });
}

void AnswerCollector::ReportOtherAnswers() {
    Report<MainChallenges>(FtueEvents::MainChallengeSelected);
    Report<ReadingStages>(FtueEvents::ReadingStageSelected);
    Report<LearningDifferences>(FtueEvents::LearningDifferencesSelected);
    Report<ScreenUses>(FtueEvents::ScreenUseSelected);
    Report<FocusDurations>(FtueEvents::FocusDurationSelected);
    Report<ReadingPlans>(FtueEvents::LessonsPerWeekSelected);
    FtueEvents::LessonsPerWeekSelected.Add(
        *this, [](const auto& lessons) { PrefsUtil::SetFtueLessonsPerWeek(lessons.answer); });
    FtueEvents::SelectedHowDidYouHearResponse.Add(*this, [this](const FtueReply<std::string>& reply) {
        family.howDidYouHearResponse = reply.answer;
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

void AnswerCollector::RecordSingleAnswerSurvey(const FtueReply<std::string>& reply) {
    AnalyticsManager::I().RecordFtueSingleAnswerSurveyResponse(reply.asked.slide, reply.asked.question,
                                                               reply.answer, family.ToReport());
}
void AnswerCollector::RecordMultiAnswerSurvey(const FtueReply<FtueTicks>& reply) {
    AnalyticsManager::I().RecordFtueMultiAnswerSurveyResponse(reply.asked.slide, reply.asked.question,
                                                              reply.answer, family.ToReport());
}
// Reports each screen only once, even if the family returns to it.
void AnswerCollector::LogAnalyticsProgress(const std::string& screenName) {
    if (analyticScreensSent.insert(screenName).second)
        AnalyticsManager::I().RecordFtueProgress(screenName, family.ToReport());
}
