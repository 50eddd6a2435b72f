// RainbowTransitionView: a rainbow rises over the page until one colour covers it, and sinks again over the
// next page.
//
//     <Template class="fullscreen" layout="Layouts/Components/RainbowTakeover"/>
#pragma once

#include "app/qvui/QvColor.h"
#include "app/qvui/UIView.h"

enum class TaskType : int32_t;

class RainbowTransitionView : public UIView {
public:
    using UIView::UIView;

    // Ends when the page is covered, or when another call takes over. Nothing below can be tapped.
    Task<> EngageRainbowTakeover(QvColor color = QvColor::White);
    Task<> EngageRainbowTakeover(TaskType taskType); // each kind of task has its colour
    // Ends when it has left. What lies below can be tapped at once.
    Task<> DisengageRainbowTakeover();

private:
    Task<> Engage(std::string colorClass);
};
