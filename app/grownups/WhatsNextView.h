// WhatsNextView: what comes next for a child, shortened until somebody wants to read on, and the way to the
// placement assessment.
#pragma once

#include "app/qvui/UIView.h"

class ChildModel;

class WhatsNextView : public UIView {
public:
    static constexpr int BodyTruncateLength = 130; // characters that are seen

    using UIView::UIView;

    void SetData(const ChildModel& child);

    static bool NeedsTruncation(const std::string& text);
    static std::string TruncateText(const std::string& text); // at a blank; bold parts stay bold

protected:
    void RegisterButtonCallbacks() override;

private:
    void ShowBody();

    std::string childId, body;
    bool isExpanded = false;
};
