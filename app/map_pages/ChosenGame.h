// ChosenGame: what happens when someone chooses a game, either on its shelf or from the suggestions on the
// map.
#pragma once

#include <functional>
#include <string>

struct MinigameDataObjectSO;

struct ChosenGame {
    // Opens the game's scene, which leads back to the games. The game has to be on the device.
    static void Open(const MinigameDataObjectSO& game);
    // Opens a suggested game by its title. It leads back to the suggestions.
    static void OpenSuggested(const std::string& title);
    // Tells the server which game the current child is playing.
    static void ReportToServer(const std::string& title);
    // Opens the family's web page, with everything there is to print. Teachers are told that they have their
    // own page.
    static void OpenPrintablesPage();
    // Shows the gate, reports which game was chosen, and then does the same as OpenPrintablesPage.
    static void Print(const std::string& title, const std::function<void()>& whenPassed);
};
