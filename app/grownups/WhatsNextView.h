// WhatsNextView: what comes next for a child, shortened until someone taps to read more, and a button for the
// placement assessment.
#pragma once

#include "app/qvui/UIView.h"

class ChildModel;

class WhatsNextView : public UIView {
public:
    static constexpr int BodyTruncateLength = 130; // in visible characters

    using UIView::UIView;

    void SetData(const ChildModel& child);

    static bool NeedsTruncation(const std::string& text);
    // Only for text that needs truncation. Breaks at a space; bold text stays bold.
    static std::string TruncateText(const std::string& text);

protected:
    void RegisterButtonCallbacks() override;

private:
    void ShowBody();

    std::string childId, body;
    bool isExpanded = false;
};
