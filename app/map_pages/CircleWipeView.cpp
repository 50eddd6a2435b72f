#include "app/map_pages/CircleWipeView.h"

#include "app/qvui/ElementExtensions.h"
#include "engine/ui/InlineStyle.h"

#include <algorithm>

static constexpr double ExpandDuration = 0.5, FadeDuration = 0.75;
static constexpr float BaseCircleSize = 100, StartScale = 0.01f;

void CircleWipeView::PlayCircleWipe(Vector2 position, Color color, std::function<void()> onCoverComplete) {
    wipe.Stop();
    Show();
    auto style = TopElement->Style();
    style.backgroundColor = color;
    style.left = position.x - BaseCircleSize / 2;
    style.top = position.y - BaseCircleSize / 2;
    const Vector2 screen = TopElement->PanelRoot()->Box().Size();
    float radius = 0; // distance to the farthest corner
    for (Vector2 corner : {Vector2{0, 0}, {screen.x, 0}, {0, screen.y}, screen})
        radius = std::max(radius, (corner - position).Length());
    const float endScale = 2 * radius / BaseCircleSize;
    style.opacity = 1;
    auto grow = [element = TopElement](float value) { element->Style().scale = value; };
    wipe = Sequence()
               .Then(Tweens::Between(StartScale, endScale, grow, ExpandDuration).SetEase(Ease::OutCubic))
               .Call(std::move(onCoverComplete))
               .Then(UIElementTweenExtensions::TweenFade(TopElement, 0, FadeDuration).SetEase(Ease::OutCubic))
               .Call([this] { Hide(); })
               .SetOwner(*this);
}

void CircleWipeView::Hide() {
    wipe.Stop();
    UIView::Hide();
}
