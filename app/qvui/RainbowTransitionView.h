// RainbowTransitionView: a rainbow rises until a single color covers the page, then sinks to reveal the next
// one.
//
//     <Template class="fullscreen" layout="Layouts/Components/RainbowTakeover"/>
#pragma once

#include "app/qvui/QvColor.h"
#include "app/qvui/UIView.h"

enum class TaskType : int32_t;

class RainbowTransitionView : public UIView {
public:
    using UIView::UIView;

    // Ends when the page is covered or another call takes over. Nothing underneath can be tapped.
    Task<> EngageRainbowTakeover(QvColor color = QvColor::White);
    Task<> EngageRainbowTakeover(TaskType taskType); // each type of task has its own color
    // Ends when the rainbow is gone. The page underneath can be tapped right away.
    Task<> DisengageRainbowTakeover();

private:
    Task<> Engage(std::string colorClass);
};
