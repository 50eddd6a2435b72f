// FamilyHands: carries out what the family in LivingFamily.cpp does, step by step, and gets back to the map.
#pragma once

#include <random>
#include <string>
#include <vector>

class App;

class FamilyHands {
public:
    explicit FamilyHands(App& playedApp) : app(playedApp) {}
    void Begin(bool asNewFamily);

    // Returns whether the step worked. "any" taps anything within reach that responds; "card" a book, a film
    // or a game; "stone" a stone on the map; "child" the current child's name, and "sibling" another's.
    // "gate" passes the gate if it's open, "answer" answers an onboarding question, and "complete" ends a
    // lesson. All others are steps of `play`. A hasty family taps twice, or two things at once.
    bool Do(const std::string& step, bool hastily = false);
    void Fidget(); // sometimes presses Back, perhaps while something is opening

    void GoHome();
    void StayHome();       // goes home, again if necessary, until nothing else opens there on its own
    void WaitUntilStill(); // until nothing changes, or for 8 seconds

    bool IsNew() const; // a new family that has no account yet

    template <class T> const T& Choose(const std::vector<T>& options) {
        return options.at(random() % options.size());
    }
    int Pick(int below) { return int(random() % unsigned(below)); } // a random number, from 0

    std::mt19937 random;
    std::string report; // everything the family has done
    std::string pupil;  // the name of the pupil that a teacher chooses to get to the map

private:
    bool Try(const std::string& step);
    bool Tap(const std::string& name);
    bool TapAny();
    bool TapCard();
    bool TapStone();
    bool TapChild(bool isCurrent);
    bool FillInAndGoOn();
    void AnswerQuestions();
    bool TapWayOut();
    bool ChoosePupil();
    void OpenGift();

    static constexpr int MaxTries = 60; // to get home, past gifts, a survey and Ruzu
    static constexpr int MaxAnswers = 200;

    App& app;
    bool isNew = false, isHasty = false;
    std::string address; // the family's latest email address, to log in again after a step that logs it out
};
