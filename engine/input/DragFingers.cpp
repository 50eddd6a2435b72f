#include "engine/input/DragFingers.h"
#include "engine/input/Input.h"

float DragFingers::InSlips(Vector2 movement) { return movement.Length() / Input::MaxSlip(); }

bool DragFingers::AddAndLeadIfFirst(int finger, Vector2 position) {
    const bool isFirst = fingers.empty();
    Add(finger, position);
    if (isFirst) Lead(finger);
    return isFirst;
}

void DragFingers::Add(int finger, Vector2 position) { fingers[finger] = {position, position}; }

void DragFingers::Lead(int finger) {
    leader = finger;
    leadFrom = fingers[finger].position;
    lastDragTime = Clock::LongAgo; // so far, it has only rested
}

// Records where the finger is now, then decides whether it leads.
bool DragFingers::Follow(int finger, Vector2 to) {
    hasNewLeader = false;
    const auto found = fingers.find(finger);
    if (found == fingers.end()) return false;
    Finger& followed = found->second;
    step = to - followed.position;
    followed.position = to;

    const Vector2 movement = to - followed.restPosition;
    const float lengthInSlips = measure(movement);
    const bool isDragging = lengthInSlips > 1;
    if (!isDragging) return finger == leader;

    if (finger != leader) {
        if (!IsLeaderResting(lengthInSlips)) return false;
        leader = finger;
        hasNewLeader = true;
        // What it drags starts moving where the slip ended, or it would jump by that much.
        const Vector2 slip = movement / lengthInSlips; // the longest one in this direction
        leadFrom = followed.restPosition + slip;
        step = to - leadFrom;
    }
    lastDragTime = Clock::UnscaledTime();
    // To take the lead, another finger has to move further than a slip from where it is now.
    for (auto& [id, each] : fingers) each.restPosition = each.position;
    return true;
}

bool DragFingers::IsLeaderResting(float otherLengthInSlips) const {
    // In seconds. If two fingers drag side by side, one always reports first; the other isn't resting.
    constexpr double MinRestTime = 0.1;
    const auto found = fingers.find(leader);
    if (found == fingers.end()) return true;
    const float lengthInSlips = measure(found->second.position - found->second.restPosition);
    const bool movesMuchLess = lengthInSlips < otherLengthInSlips / 2;
    return movesMuchLess && Clock::UnscaledTime() - lastDragTime > MinRestTime;
}

bool DragFingers::Remove(int finger) {
    if (finger == leader) {
        leader = Nobody;
        lastDragTime = Clock::LongAgo;
    }
    return fingers.erase(finger) > 0;
}

Vector2 DragFingers::LeaderMovement() const {
    const auto found = fingers.find(leader);
    return found == fingers.end() ? Vector2() : found->second.position - leadFrom;
}

std::optional<Vector2> DragFingers::StartOf(int finger) const {
    const auto found = fingers.find(finger);
    return found == fingers.end() ? std::nullopt : std::optional(found->second.restPosition);
}
