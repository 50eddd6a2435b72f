#include "engine/input/DragFingers.h"
#include "engine/input/Input.h"

float DragFingers::PixelsInSlips(Vector2 movement) { return movement.Length() / Input::MaxSlip(); }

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

bool DragFingers::Follow(int finger, Vector2 to) {
    hasNewLeader = false;
    const auto found = fingers.find(finger);
    if (found == fingers.end()) return false;
    Finger& followed = found->second;
    step = to - followed.position;
    followed.position = to;

    const Vector2 movement = to - followed.restPosition;
    const float length = lengthInSlips(movement);
    const bool isDragging = length > 1;
    if (!isDragging) return finger == leader;

    if (finger != leader) {
        if (!IsLeaderResting(length)) return false;
        // A finger may move by a slip without dragging. If that counted too, whatever it drags would jump.
        const Vector2 slip = movement / length;
        TakeLead(finger, followed.restPosition + slip);
    }
    lastDragTime = Clock::UnscaledTime();
    // To take the lead, another finger has to move further than a slip from where it is now.
    for (auto& [id, each] : fingers) each.restPosition = each.position;
    return true;
}

void DragFingers::TakeLead(int finger, Vector2 from) {
    leader = finger;
    hasNewLeader = true;
    leadFrom = from;
    step = fingers[finger].position - from;
}

bool DragFingers::IsLeaderResting(float otherLength) const {
    const auto found = fingers.find(leader);
    if (found == fingers.end()) return true;
    const Finger& leading = found->second;
    const float length = lengthInSlips(leading.position - leading.restPosition);
    const bool movesMuchLess = length < otherLength / 2;
    // Two fingers that drag side by side report their movements in turn. So the leader only counts as resting
    // if it hasn't dragged for a while.
    constexpr double MinRestTime = 0.1; // in seconds
    const bool hasPaused = Clock::UnscaledTime() - lastDragTime > MinRestTime;
    return movesMuchLess && hasPaused;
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
