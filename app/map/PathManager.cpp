#include "app/map/PathManager.h"

#include "engine/base/Clock.h"

#include <cmath>

COMPONENT(PathManager)

void PathManager::Fields(Archive& archive) { EACH_FIELD(archive, pathNodes, animationNode); }

static float Fraction(float index) { return index - std::floor(index); }

Vector2 PathManager::GetPositionAtPseudoIndex(float index) const {
    const float node = std::clamp(std::ceil(index) - 1, 0.f, float(pathNodes.size() - 1));
    return pathNodes.at(size_t(node))->GetWorldPositionAtProgress(std::min(index - node, 1.f));
}

void PathManager::DrawLineUpTo(float index) {
    lineProgress = index;
    const int full = int(index);
    for (int i = 0; i < int(pathNodes.size()); ++i) pathNodes[size_t(i)]->GetObject()->SetActive(i < full);
    // The end of the line may still be showing from the previous child.
    if (Fraction(index) == 0) return animationNode->GetObject()->SetActive(false);
    animationNode->TargetNewLine();
    MoveAnimationNode(full, Fraction(index));
}

void PathManager::MoveAnimationNode(int index, float progress) {
    const bool isOnPath = index < int(pathNodes.size());
    animationNode->GetObject()->SetActive(isOnPath);
    if (!isOnPath) return;
    auto& node = pathNodes[size_t(index)];
    node->ActivatePathsUpToProgress(progress);
    const SplineFollowInfo info = node->GetSplineAtProgress(progress);
    if (info.Spline != followed) animationNode->TargetNewLine();
    followed = info.Spline;
    animationNode->GotoPercentOfSpline(info);
    animationNode->MoveEndPoint(info);
}

Routine PathManager::AnimateLineTo(float index, float duration, std::optional<Curve> easingCurve) {
    const float start = lineProgress, distance = index - start;
    animationNode->SetEndPointActive(true);
    for (float elapsed = 0; elapsed < duration;) {
        elapsed += float(Clock::FrameLength());
        float part = std::clamp(elapsed / duration, 0.f, 1.f);
        if (easingCurve) part = (*easingCurve)(part);
        const int before = int(lineProgress);
        lineProgress = start + part * distance;
        for (int i = before; i < int(lineProgress) && i < int(pathNodes.size()); ++i)
            pathNodes[size_t(i)]->ActivatePathsUpToProgress(1);
        MoveAnimationNode(int(lineProgress), Fraction(lineProgress));
        co_await NextFrame();
    }
    lineProgress = index;
    animationNode->SetEndPointActive(false);
}
