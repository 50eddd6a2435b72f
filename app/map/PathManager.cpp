#include "app/map/PathManager.h"

#include "engine/base/Clock.h"

#include <cmath>

COMPONENT(PathManager)

void PathManager::Fields(Archive& archive) { EACH_FIELD(archive, pathNodes, animationNode); }

static float Fraction(float index) { return index - std::floor(index); }

Vector2 PathManager::GetPositionAtPseudoIndex(float index) const {
    const float lastNode = float(pathNodes.size() - 1);
    const float node = std::clamp(std::ceil(index) - 1, 0.f, lastNode); // a stone is where its node ends
    const float progress = std::min(index - node, 1.f);
    return pathNodes.at(size_t(node))->GetWorldPositionAtProgress(progress);
}

// An index of 0.5 ends the line halfway between the first two stones.
void PathManager::DrawLineUpTo(float index) {
    lineProgress = index;
    const int completeNodes = int(index);
    for (int i = 0; i < int(pathNodes.size()); ++i)
        pathNodes[size_t(i)]->GetObject()->SetActive(i < completeNodes);
    const float partOfNextNode = Fraction(index);
    // At a stone, the line ends with a complete node. animationNode is hidden, since it may still show the
    // end of an earlier line.
    if (partOfNextNode == 0) return animationNode->GetObject()->SetActive(false);
    animationNode->TargetNewLine();
    MoveAnimationNode(completeNodes, partOfNextNode);
}

void PathManager::MoveAnimationNode(int index, float progress) {
    const bool isOnPath = index < int(pathNodes.size());
    animationNode->GetObject()->SetActive(isOnPath);
    if (!isOnPath) return;
    auto& node = pathNodes[size_t(index)];
    node->ActivatePathsUpToProgress(progress);
    const SplineFollowInfo info = node->GetSplineAtProgress(progress);
    // TargetNewLine makes animationNode copy the color and pictures of info.Spline below.
    if (info.Spline != followedSpline) animationNode->TargetNewLine();
    followedSpline = info.Spline;
    animationNode->GotoPercentOfSpline(info);
    animationNode->MoveEndPoint(info);
}

Routine PathManager::AnimateLineTo(float index, float duration, std::optional<Curve> easingCurve) {
    const float start = lineProgress, distance = index - start;
    animationNode->SetEndPointActive(true);
    float elapsed = 0;
    while (elapsed < duration) {
        elapsed += float(Clock::FrameLength());
        float fraction = std::clamp(elapsed / duration, 0.f, 1.f); // of the distance
        if (easingCurve) fraction = (*easingCurve)(fraction);

        const int nodeBefore = int(lineProgress); // where the line ended in the last frame
        lineProgress = start + fraction * distance;
        const int nodeNow = int(lineProgress);
        // Completes the nodes that the line has passed.
        for (int i = nodeBefore; i < std::min(nodeNow, int(pathNodes.size())); ++i)
            pathNodes[size_t(i)]->ActivatePathsUpToProgress(1);
        MoveAnimationNode(nodeNow, Fraction(lineProgress));
        co_await NextFrame();
    }
    lineProgress = index;
    animationNode->SetEndPointActive(false);
}
