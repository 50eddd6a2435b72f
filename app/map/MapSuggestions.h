// MapSuggestions: opens a suggested activity if it's a game, a book or something to print.
#pragma once

#include "engine/scene/Script.h"

class MapSuggestions : public Script {
public:
    const Messages& Handlers() const override;
    void SuggestedTaskBookReadMsg(int bookIndex);

private:
    void Started() override;
    static void PlaySuggestedGame(const std::string& game);
    static void OpenPrintables(const std::string& game);
};
