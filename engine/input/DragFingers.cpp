#include "engine/input/DragFingers.h"
#include "engine/input/Input.h"

float DragFingers::InSlips(Vector2 way) { return way.Length() / Input::LongestSlip(); }

bool DragFingers::Take(int finger, Vector2 place) {
    const bool isFirst = fingers.empty();
    Add(finger, place);
    if (isFirst) Lead(finger);
    return isFirst;
}

void DragFingers::Add(int finger, Vector2 place) { fingers[finger] = {place, place}; }

void DragFingers::Lead(int finger) {
    leader = finger;
    takenAt = fingers[finger].at;
    lastDrag = Clock::LongAgo;
}

bool DragFingers::Follow(int finger, Vector2 to) {
    hasChanged = false;
    const auto found = fingers.find(finger);
    if (found == fingers.end()) return false;
    const Vector2 from = found->second.from, way = to - from;
    step = to - std::exchange(found->second.at, to);
    const float length = measure(way);
    if (length <= 1 || (finger != leader && !IsLeaderResting(length))) return finger == leader;
    hasChanged = finger != leader;
    if (hasChanged) {
        takenAt = from + way / length; // the slip doesn't count
        step = to - takenAt;
    }
    leader = finger;
    lastDrag = Clock::UnscaledTime();
    for (auto& [id, each] : fingers) each.from = each.at;
    return true;
}

// If two fingers drag side by side, one always reports first.
bool DragFingers::IsLeaderResting(float way) const {
    constexpr double moment = 0.1; // in seconds
    const auto found = fingers.find(leader);
    if (found == fingers.end()) return true;
    const Finger& now = found->second;
    return measure(now.at - now.from) < way / 2 && Clock::UnscaledTime() - lastDrag > moment;
}

bool DragFingers::Remove(int finger) {
    if (finger == leader) leader = Nobody, lastDrag = Clock::LongAgo;
    return fingers.erase(finger) > 0;
}

Vector2 DragFingers::Way() const {
    const auto found = fingers.find(leader);
    return found == fingers.end() ? Vector2() : found->second.at - takenAt;
}

std::optional<Vector2> DragFingers::CameFrom(int finger) const {
    const auto found = fingers.find(finger);
    return found == fingers.end() ? std::nullopt : std::optional(found->second.from);
}
