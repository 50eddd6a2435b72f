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
    const auto save = [this](Event<std::string>& entered, std::string& answer) {
        entered.Add(*this, [&answer](const std::string& text) { answer = text; });
    };
    save(FtueEvents::AgeEntered, answers.age);
    FtueEvents::NameEntered.Add(*this, [this](const std::string& name) {
        answers.name = name.empty() ? ChildModel::DefaultChildName : name;
    });
    save(FtueEvents::GenderEntered, answers.gender);
    save(FtueEvents::EmailEntered, answers.email);
    save(FtueEvents::GrownupNameEntered, answers.grownupName);
    save(FtueEvents::GrownupNameEntered, Grownup().grownupName);
    save(FtueEvents::GrownupAgeEntered, answers.grownupAge);
    save(FtueEvents::GrownupAgeEntered, Grownup().grownupAge);
    save(FtueEvents::RelationshipSelected, answers.grownupRelation);
    save(FtueEvents::RelationshipSelected, Grownup().grownupRelation);
    FtueEvents::NameCleared.Add(*this, [this] { answers.name.clear(); });
    FtueEvents::AvatarSelected.Add(*this, [this](int index) { answers.avatarIndex = index; });
    FtueEvents::TeacherNameSet.Add(*this, [this](const FtueTeacher& teacher) { answers.teacher = teacher; });
    CollectAptitudes();
    CollectMotivations();
    CollectLearningAtSchool();
    CollectSurveyAnswers();
    FtueEvents::AnalyticsRequested.Add(
        *this, [this](int, const auto& screenName) { LogAnalyticsProgress(screenName); });
}

template <const auto& Answers> void AnswerCollector::ReportWhenSelected(auto& selected) {
    selected.Add(*this, [this](const auto& reply) {
        RecordSingleAnswerSurvey({reply.asked, Answers[reply.answer].reported});
    });
}

// Collects what the child can do already.
void AnswerCollector::CollectAptitudes() {
    FtueEvents::AptitudeOrderSet.Add(*this, [this](const auto& questions) {
        for (auto question : questions) answers.aptitudes.push_back({.question = EnumName(question)});
    });
    FtueEvents::AptitudeSurveySet.Add(*this, [this](int index, bool value) {
        answers.aptitudes.at(size_t(index)).response = value;
        answers.respondedToQuestions = true;
    });
    FtueEvents::AptitudeSurveyComplete.Add(*this, [this](const FtueAsked& asked) {
        RecordMultiAnswerSurvey({asked, Affirmed(answers.aptitudes)});
    });
}

// Collects the family's reasons for using the app.
void AnswerCollector::CollectMotivations() {
    FtueEvents::MotivationOrderSet.Add(*this, [this](const auto& questions) {
        for (auto question : questions) answers.motivations.push_back({.question = EnumName(question)});
    });
    FtueEvents::MotivationSurveySet.Add(*this, [this](MotivationQuestion question, bool value) {
        for (auto& motivation : answers.motivations)
            if (motivation.question == EnumName(question)) motivation.response = value;
    });
    FtueEvents::AnalyticsMotivationSurveyRequested.Add(*this, [this](const FtueAsked& asked) {
        RecordMultiAnswerSurvey({asked, Affirmed(answers.motivations)});
    });
}

// Collects whether the child is already learning to read, and with which method. Each flow asks the first
// question in its own way. Both answers are reported together, under that question.
void AnswerCollector::CollectLearningAtSchool() {
    FtueEvents::LearningInSchoolSelected.Add(*this, [this](const auto& reply) {
        answers.learningAtSchool = {reply.asked, LearningAtSchool[reply.answer].reported};
    });
    FtueEvents::LearningStartedSelected.Add(*this, [this](const auto& reply) {
        answers.learningAtSchool = {reply.asked, LearningStarted[reply.answer].reported};
    });
    FtueEvents::LearningMethodSelected.Add(*this, [this](LearningAtSchoolMethodQuestion method) {
        const FtueGivenAnswer<std::string>& atSchool = answers.learningAtSchool;
        RecordMultiAnswerSurvey(
            {.asked = atSchool.asked, .answer = {atSchool.answer, ReadingMethods[method].reported}});
    });
}

void AnswerCollector::CollectSurveyAnswers() {
    ReportWhenSelected<MainChallenges>(FtueEvents::MainChallengeSelected);
    ReportWhenSelected<ReadingStages>(FtueEvents::ReadingStageSelected);
    ReportWhenSelected<LearningDifferences>(FtueEvents::LearningDifferencesSelected);
    ReportWhenSelected<ScreenUses>(FtueEvents::ScreenUseSelected);
    ReportWhenSelected<FocusDurations>(FtueEvents::FocusDurationSelected);
    ReportWhenSelected<ReadingPlans>(FtueEvents::LessonsPerWeekSelected);
    // Also stored on the device, since the reading plan needs this answer even if the app is closed first.
    FtueEvents::LessonsPerWeekSelected.Add(
        *this, [](const auto& lessons) { PrefsUtil::SetFtueLessonsPerWeek(lessons.answer); });
    FtueEvents::SelectedHowDidYouHearResponse.Add(*this, [this](const FtueGivenAnswer<std::string>& reply) {
        answers.howDidYouHearResponse = reply.answer;
        RecordSingleAnswerSurvey(reply);
    });
    const auto report = [this](const FtueGivenAnswer<FtueTicks>& reply) { RecordMultiAnswerSurvey(reply); };
    FtueEvents::HowSupportedSurveySubmitted.Add(*this, report);
    FtueEvents::StayEngagedSurveySubmitted.Add(
        *this, [report](const auto& reply, const auto& /*methods*/) { report(reply); });
    FtueEvents::YouTeachSurveySubmitted.Add(*this, report);
}

void AnswerCollector::RecordSingleAnswerSurvey(const FtueGivenAnswer<std::string>& reply) {
    AnalyticsManager::I().RecordFtueSingleAnswerSurveyResponse(reply.asked.slide, reply.asked.question,
                                                               reply.answer, answers.ToReport());
}
void AnswerCollector::RecordMultiAnswerSurvey(const FtueGivenAnswer<FtueTicks>& reply) {
    AnalyticsManager::I().RecordFtueMultiAnswerSurveyResponse(reply.asked.slide, reply.asked.question,
                                                              reply.answer, answers.ToReport());
}
// Reports each screen only once, even if the family returns to it.
void AnswerCollector::LogAnalyticsProgress(const std::string& screenName) {
    const bool isNew = analyticScreensSent.insert(screenName).second;
    if (isNew) AnalyticsManager::I().RecordFtueProgress(screenName, answers.ToReport());
}
