// Impulsive: a player who does whatever comes to mind, as children do. Remembers the last steps in case
// something goes wrong.
#pragma once

#include "tools/play/Finger.h"
#include "tools/play/Steps.h"

#include <fmt/format.h>

#include <random>

class Impulsive {
public:
    Impulsive(App& playedApp, unsigned seed) : app(playedApp), random(seed) {}

    int Pick(int below) { return int(random() % unsigned(below)); }
    template <class T> const T& Choose(const std::vector<T>& options) {
        return options.at(size_t(Pick(int(options.size()))));
    }

    void Follow(const std::string& step) {
        Note(step);
        FollowStep(app, step);
        LoggedErrors::ExpectNone();
    }
    void Note(const std::string& step) {
        last.push_back(step);
        if (last.size() > 15) last.erase(last.begin());
    }
    std::string Last() const { return fmt::format("the last steps were\n    {}", fmt::join(last, "\n    ")); }

    static std::string Point(Vector2 position) {
        return fmt::format("{:.0f} {:.0f}", position.x, position.y);
    }
    std::string Somewhere() { return Point(Finger::At(float(Pick(1000)) / 1000, float(Pick(1000)) / 1000)); }
    void TapSomewhere() { Follow("tap " + Somewhere()); }
    void DragSomewhere() {
        const std::string from = Somewhere(), to = Somewhere();
        Follow(fmt::format("drag {} {} {}", from, to, 0.1 * Pick(8)));
    }

private:
    App& app;
    std::mt19937 random;
    std::vector<std::string> last;
};
