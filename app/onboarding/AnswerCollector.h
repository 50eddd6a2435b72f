// AnswerCollector: stores a family's answers in an FtueChildModel and reports them.
#pragma once

#include "app/onboarding/FtueChildModel.h"

#include <set>

class AnswerCollector : public Kept {
public:
    explicit AnswerCollector(FtueChildModel& ofFamily) : family(ofFamily) {}

protected:
    void Initialize() override;

private:
    void CollectAptitudesAndMotivations();
    void CollectLearningAtSchool();
    void ReportOtherAnswers();
    template <const auto& Answers> void ReportWhenSelected(auto& selected);
    void RecordSingleAnswerSurvey(const FtueReply<std::string>& reply);
    void RecordMultiAnswerSurvey(const FtueReply<FtueTicks>& reply);
    void LogAnalyticsProgress(const std::string& screenName);

    FtueChildModel& family;
    std::set<std::string> analyticScreensSent;
};
