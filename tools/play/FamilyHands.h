// FamilyHands: what a family that lives around does, step by step, and its ways back to the map.
#pragma once

#include <random>
#include <string>
#include <vector>

class App;

class FamilyHands {
public:
    explicit FamilyHands(App& playedApp) : app(playedApp) {}
    void Begin(bool asNewFamily);

    // Whether the step could be done: "any" taps anything in reach that hears taps, "card" one of a book, a
    // film or a game, "stone", "child" (who plays) and "sibling" what they say, "gate" passes one if it is
    // open, "answer" answers what onboarding asks, "complete" ends a lesson. All others are steps of `play`.
    // Who is hasty taps twice, or two things at once.
    bool Do(const std::string& step, bool hastily = false);
    void Fidget(); // now and then presses Back, while something opens perhaps

    void GoHome();
    void StayHome(); // until nothing more opens by itself
    void Rest();     // until nothing changes

    bool IsNew() const; // nobody has an account yet, nor has asked for one

    template <class T> const T& Choose(const std::vector<T>& things) {
        return things.at(random() % things.size());
    }
    int Pick(int below) { return int(random() % unsigned(below)); }

    std::mt19937 random;
    std::string told;  // all that was done
    std::string pupil; // by name, whom a teacher lets play

private:
    bool Try(const std::string& step);
    bool Tap(const std::string& thing);
    bool TapAny();
    bool TapCard();
    bool TapStone();
    bool TapChild(bool whoPlays);
    bool Answer();
    void AnswerQuestions();
    bool TakeAWayOut();
    bool ChoosePupil();
    void OpenGift();

    static constexpr int MostTries = 60; // to come home, past gifts, a survey and Ruzu
    static constexpr int MostAnswers = 200;

    App& app;
    bool isNew = false, isHasty = false;
    std::string address; // of the family's account, which changes
};
