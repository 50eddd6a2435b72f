// ChosenGame: what happens with a game that somebody has chosen, on its shelf or among the suggestions on the
// map.
#pragma once

#include <functional>
#include <string>

struct ChosenGame {
    // The server counts what the current child plays.
    static void TellServer(const std::string& title);
    // Opens the sheets of a printed game in the web area of the family, behind the gate. Teachers have an
    // area of their own, and are told so.
    static void Print(const std::string& title, const std::function<void()>& whenPassed);
};
