// ChosenGame: what happens with a game that somebody has chosen, on its shelf or among the suggestions on the
// map.
#pragma once

#include <functional>
#include <string>

struct MinigameDataObjectSO;

struct ChosenGame {
    // Leads into its scene, from where the child comes back to the games. It has to be on the device.
    static void Open(const MinigameDataObjectSO& game);
    // The same by its title, for a game that was suggested: from there the child comes back to the
    // suggestions.
    static void OpenSuggested(const std::string& title);
    // The server counts what the current child plays.
    static void TellServer(const std::string& title);
    // Opens the web area of the family, with all that there is to print. Teachers have an area of their own,
    // and are told so.
    static void OpenSheets();
    // The same for one game, behind the gate.
    static void Print(const std::string& title, const std::function<void()>& whenPassed);
};
