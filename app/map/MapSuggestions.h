// MapSuggestions: opens a suggested activity if it's a game or something to print.
#pragma once

#include "engine/scene/Script.h"

class MapSuggestions : public Script {
public:
    const Messages& Handlers() const override;
    // Opens the book with this ID. Nothing sends the map this message today.
    void SuggestedTaskBookReadMsg(int bookIndex);

private:
    void Started() override;
    static void PlaySuggestedGame(const std::string& game);
    static void OpenPrintables(const std::string& game);
};
