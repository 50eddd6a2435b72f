// GrownupGateGuesses: wrong answers at the gate since a grown-up has passed it. Whoever only guesses would
// pass in the end, so after some of them the gate rests, longer each time. A restart changes nothing: a
// clever child would soon find out.
#pragma once

class GrownupGateGuesses {
public:
    static constexpr int MostBeforeRest = 5;

    static void Add();
    static void Forget();       // a grown-up has passed
    static int SecondsOfRest(); // that are left
};
