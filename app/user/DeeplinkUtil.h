// DeeplinkUtil: links that open a place in the app or log in with an email address, such as
// "https://…?qvdest=BooksTab&qvindex=3". TemporaryDataPersistence keeps the last valid one until it's used.
#pragma once

#include "app/base/DeeplinkParseResult.h"
#include "app/base/SceneIndex.h"

#include <optional>
#include <vector>

struct DeeplinkUtil {
    using Parameters = std::vector<std::pair<std::string, std::string>>;

    // Returns whether the link was valid. If not, the previous one is kept.
    static bool SetDeeplinkDestination(const std::string& url) {
        return SetDeeplinkDestination(ParseDeeplink(url));
    }
    static bool SetDeeplinkDestination(const std::optional<Parameters>& parameters);
    static std::optional<Parameters> ParseDeeplink(const std::string& url);
    // Each key has two spellings. If a link has both, the later value wins.
    static DeeplinkParseResult ParseDeeplinkDictionary(const Parameters& deeplinkDict);

    // The scene to open for the pending link, or the map if there is none. Clears the link unless that scene
    // reads it itself.
    static SceneIndex GetTargetSceneFromDeepLink();
    static void ResetDeeplinkPersistentData();
};
