// AnswerCollector: stores a family's answers in an FtueChildModel and reports them.
#pragma once

#include "app/onboarding/FtueChildModel.h"

#include <set>

class AnswerCollector : public Kept {
public:
    explicit AnswerCollector(FtueChildModel& familyAnswers) : answers(familyAnswers) {}

protected:
    void Initialize() override;

private:
    void CollectAptitudesAndMotivations();
    void CollectLearningAtSchool();
    void ReportOtherAnswers();
    template <const auto& Answers> void ReportWhenSelected(auto& selected);
    void RecordSingleAnswerSurvey(const FtueGivenAnswer<std::string>& reply);
    void RecordMultiAnswerSurvey(const FtueGivenAnswer<FtueTicks>& reply);
    void LogAnalyticsProgress(const std::string& screenName);

    FtueChildModel& answers;
    std::set<std::string> analyticScreensSent;
};
