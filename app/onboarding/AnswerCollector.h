// AnswerCollector: gets a family's answers from FtueEvents, stores them in an FtueChildModel and reports them
// to analytics.
#pragma once

#include "app/onboarding/FtueChildModel.h"

#include <set>

class AnswerCollector : public Kept {
public:
    explicit AnswerCollector(FtueChildModel& familyAnswers) : answers(familyAnswers) {}

protected:
    void Initialize() override;

private:
    void CollectAptitudes();
    void CollectMotivations();
    void CollectLearningAtSchool();
    void CollectSurveyAnswers();
    template <const auto& Answers> void ReportWhenSelected(auto& selected);
    void RecordSingleAnswerSurvey(const FtueGivenAnswer<std::string>& reply);
    void RecordMultiAnswerSurvey(const FtueGivenAnswer<FtueTicks>& reply);
    void LogAnalyticsProgress(const std::string& screenName);

    FtueChildModel& answers;
    std::set<std::string> analyticScreensSent;
};
