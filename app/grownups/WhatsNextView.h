// WhatsNextView: what comes next for a child, shortened until somebody wants to read on, and the way to the
// placement assessment.
#pragma once

#include "app/qvui/UIView.h"

#include <set>

class ChildModel;

class WhatsNextView : public UIView {
public:
    static constexpr int BodyTruncateLength = 130; // characters that are seen

    using ChildIds = std::set<std::string>;
    // Notes for which children somebody reads on. A view that takes the place of this one goes on from there.
    WhatsNextView(Held<Element> topElement, ChildIds& expanded)
        : UIView(std::move(topElement)), expanded(expanded) {}

    void SetData(const ChildModel& child);

    static bool NeedsTruncation(const std::string& text);
    static std::string TruncateText(const std::string& text); // at a blank; bold parts stay bold

protected:
    void RegisterButtonCallbacks() override;

private:
    void ShowBody();

    ChildIds& expanded;
    std::string childId, body;
};
