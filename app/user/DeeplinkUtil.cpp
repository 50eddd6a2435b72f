#include "app/user/DeeplinkUtil.h"

#include "app/base/HelpersAndExtensions.h"
#include "app/base/Masked.h"
#include "app/user/TemporaryDataPersistence.h"
#include "app/user/UserManager.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"

#include <algorithm>
#include <charconv>

bool DeeplinkUtil::SetDeeplinkDestination(const std::optional<Parameters>& parameters) {
    if (!parameters) {
        Log::Warning("The deeplink failed to parse; it leads nowhere");
        return false;
    }
    DeeplinkParseResult link = ParseDeeplinkDictionary(*parameters);
    Log::Info("Deeplink parsed successfully, setting destination to {0} and index to {1}",
              EnumName(link.Destination), link.Index);
    TemporaryData().PendingDeeplink = link;
    return true;
}

std::optional<DeeplinkUtil::Parameters> DeeplinkUtil::ParseDeeplink(const std::string& url) {
    Log::Info("Parsing deeplink: {}", Masked(url));
    if (url.empty()) {
        Log::Info("The deeplink URL was null");
        return std::nullopt;
    }
    // Capitals don't matter in a link's values: numbers, email addresses and names of enum members.
    std::string lower = LowerAscii(url);
    auto pieces = Split(lower, '?');
    if (pieces.size() < 2) {
        Log::Info("The URL '{}' does not have a valid deeplink format.", Masked(url));
        return std::nullopt;
    }
    Parameters parameters;
    for (auto part : Split(pieces[1], '&')) {
        auto pair = Split(part, '=');
        if (pair.size() < 2) {
            Log::Info("The URL '{}' has invalid parameter formatting.", Masked(url));
            return std::nullopt;
        }
        if (std::ranges::any_of(parameters, [&](auto& other) { return other.first == pair[0]; })) {
            Log::Info("Failed to parse deeplink: it names '{}' twice", pair[0]);
            return std::nullopt;
        }
        parameters.emplace_back(pair[0], pair[1]);
    }
    return parameters;
}

// The character that a code such as "%40" stands for, if the text begins with one.
static std::optional<char> DecodeFirst(std::string_view text) {
    if (!text.starts_with('%') || text.size() < 3) return std::nullopt;
    const char* const digits = text.data() + 1;
    const char* const end = digits + 2;
    unsigned char byte = 0;
    if (std::from_chars(digits, end, byte, 16).ptr != end) return std::nullopt;
    return char(byte);
}

static std::string DecodePercents(const std::string& text) {
    std::string decoded;
    size_t index = 0;
    while (index < text.size()) {
        const auto character = DecodeFirst(std::string_view(text).substr(index));
        decoded += character.value_or(text[index]);
        index += character ? 3 : 1;
    }
    return decoded;
}

// Accepts a name or a number.
template <class T> static std::optional<T> ParseEnum(const std::string& text) {
    if (auto named = FindEnum<T>(text)) return named;
    int number;
    if (!ParseNumber(text, number)) return std::nullopt;
    return T(number);
}

DeeplinkParseResult DeeplinkUtil::ParseDeeplinkDictionary(const Parameters& deeplinkDict) {
    DeeplinkParseResult link;
    for (auto& [key, value] : deeplinkDict) {
        if (key == "qvdest" || key == "deep_link_value") {
            auto destination = ParseEnum<DeeplinkDestination>(value);
            if (!destination) Log::Warning("Invalid deeplink destination: {}", value);
            link.Destination = destination.value_or(DeeplinkDestination::None);
        } else if (key == "qvindex" || key == "deep_link_sub1") {
            int index = 0; // stays 0 if the value is unreadable
            if (!ParseNumber(value, index)) Log::Warning("Invalid deeplink index: {}", value);
            link.Index = index;
        } else if (key == "qvemail" || key == "deep_link_sub2") {
            std::string email = DecodePercents(value);
            if (HelpersAndExtensions::IsValidEmail(email))
                link.Email = email;
            else
                Log::Warning("Invalid deeplink email: {}", Masked(email));
        } else if (key == "qvlogintype" || key == "deep_link_sub3") {
            auto type = ParseEnum<LoginAccountType>(value);
            if (!type) Log::Warning("Invalid deeplink login type: {}", value);
            link.LoginType = type.value_or(LoginAccountType::Teacher);
        }
    }
    return link;
}

SceneIndex DeeplinkUtil::GetTargetSceneFromDeepLink() {
    auto& pending = TemporaryData().PendingDeeplink;
    if (!pending) return SceneIndex::LessonsMap;
    const auto clearLinkAndReturn = [](SceneIndex scene) {
        ResetDeeplinkPersistentData();
        return scene;
    };
    switch (pending->Destination) {
    case DeeplinkDestination::LessonsMap:
    case DeeplinkDestination::BooksTab:
    case DeeplinkDestination::VideosTab:
    case DeeplinkDestination::GamesTab:
    case DeeplinkDestination::GrownupPanel:
    case DeeplinkDestination::Book:
    case DeeplinkDestination::Video:
    case DeeplinkDestination::Lesson:
        return SceneIndex::LessonsMap; // the map reads the link, opens its target and clears it
    case DeeplinkDestination::PlacementAssessment:
        // Teachers can't take the assessment. The map opens nothing for this link, but clears it.
        if (Users().IsTeacher()) return SceneIndex::LessonsMap;
        return clearLinkAndReturn(SceneIndex::PlacementAssessment);
    case DeeplinkDestination::VavoroVazur:
        return clearLinkAndReturn(SceneIndex::VavoroVazur);
    case DeeplinkDestination::PartyTime:
        return clearLinkAndReturn(SceneIndex::PartyTime);
    case DeeplinkDestination::DozuzAvivu:
        return clearLinkAndReturn(SceneIndex::DozuzAvivu);
    case DeeplinkDestination::WordPinata:
        return clearLinkAndReturn(SceneIndex::WordPinatas);
    default:
        return clearLinkAndReturn(SceneIndex::LessonsMap);
    }
}

void DeeplinkUtil::ResetDeeplinkPersistentData() { TemporaryData().PendingDeeplink.reset(); }
