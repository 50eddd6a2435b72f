// LessonPath: how far a child is, and which of two devices is right if each has another answer.
#pragma once

#include <algorithm>
#include <compare>
#include <vector>

struct LessonPlace {
    int lesson = -1, task = 0; // by their indices; lesson -1: unknown
    auto operator<=>(const LessonPlace&) const = default;
};

// Where a child is, after the places from which a grown-up has taken her back. Two paths compare as two words
// in a dictionary do, and the greater one counts. Mila is at lesson 13:
//
//     13         the tablet, which stays offline
//     13 3       the phone, on which her mother takes her back to lesson 3: "13 3" comes after "13"
//     13 5       she has read on there: it counts on the tablet, too
//     14         unless she has finished lesson 13 on the tablet: whoever finishes a lesson keeps it
//     13 5 4     taken back once more
//     14         has got beyond lesson 13 again: how she came there no longer matters
//
// So does "Restart lesson" with the tasks of one lesson. Each step makes a path greater.
class LessonPath {
public:
    LessonPlace now;
    std::vector<LessonPlace> takenBackFrom; // the latest last

    // To go where she is already begins that task anew. Whoever is taken to an earlier lesson leaves all
    // tasks of this one.
    void GoTo(LessonPlace place) {
        static constexpr int LastTask = 1000;
        if (place.lesson < now.lesson) GoTo({now.lesson, LastTask});
        if (place <= now) takenBackFrom.push_back(now);
        while (!takenBackFrom.empty() && takenBackFrom.back() < place) takenBackFrom.pop_back();
        now = place;
    }
    // As a server or an older file tells it that knows only `now`: nobody falls behind a known path by
    // herself, so somebody has taken her back.
    LessonPath After(const LessonPath& known) const {
        if (*this >= known) return *this;
        LessonPath path = known;
        if (now != known.now) path.GoTo(now);
        return path;
    }
    // Without the places from which she was taken back already when `known` was the whole path.
    LessonPath Since(const LessonPath& known) const {
        const auto common = std::ranges::mismatch(takenBackFrom, known.takenBackFrom).in1;
        return {.now = now, .takenBackFrom = {common, takenBackFrom.end()}};
    }

    std::strong_ordering operator<=>(const LessonPath& other) const { return Places() <=> other.Places(); }
    bool operator==(const LessonPath& other) const = default;

private:
    std::vector<LessonPlace> Places() const {
        std::vector<LessonPlace> places = takenBackFrom;
        places.push_back(now);
        return places;
    }
};
