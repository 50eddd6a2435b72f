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

static std::string DecodePercents(const std::string& text) {
    std::string decoded;
    for (size_t i = 0; i < text.size(); ++i) {
        unsigned char byte = 0;
        const char* digits = text.data() + i + 1;
        if (text[i] == '%' && i + 2 < text.size() &&
            std::from_chars(digits, digits + 2, byte, 16).ptr == digits + 2) {
            decoded += char(byte);
            i += 2;
        } else {
            decoded += text[i];
        }
    }
    return decoded;
}

// Accepts a name or a number.
template <class T> static std::optional<T> ParseMember(const std::string& text) {
    if (auto named = FindEnum<T>(text)) return named;
    int number;
    return ParseNumber(text, number) ? std::optional(T(number)) : std::nullopt;
}

DeeplinkParseResult DeeplinkUtil::ParseDeeplinkDictionary(const Parameters& deeplinkDict) {
    DeeplinkParseResult link;
    for (auto& [key, value] : deeplinkDict) {
        if (key == "qvdest" || key == "deep_link_value") {
            auto destination = ParseMember<DeeplinkDestination>(value);
            if (!destination) Log::Warning("Invalid deeplink destination: {}", value);
            link.Destination = destination.value_or(DeeplinkDestination::None);
        } else if (key == "qvindex" || key == "deep_link_sub1") {
            link.Index = 0;
            if (!ParseNumber(value, link.Index)) Log::Warning("Invalid deeplink index: {}", value);
        } else if (key == "qvemail" || key == "deep_link_sub2") {
            std::string email = DecodePercents(value);
            if (HelpersAndExtensions::IsValidEmail(email))
                link.Email = email;
            else
                Log::Warning("Invalid deeplink email: {}", Masked(email));
        } else if (key == "qvlogintype" || key == "deep_link_sub3") {
            auto type = ParseMember<LoginAccountType>(value);
            if (!type) Log::Warning("Invalid deeplink login type: {}", value);
            link.LoginType = type.value_or(LoginAccountType::Teacher);
        }
    }
    return link;
}

SceneIndex DeeplinkUtil::GetTargetSceneFromDeepLink() {
    auto& pending = TemporaryData().PendingDeeplink;
    if (!pending) return SceneIndex::LessonsMap;
    auto opens = [](SceneIndex scene) {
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
        return SceneIndex::LessonsMap; // the map opens the link's target itself
    case DeeplinkDestination::PlacementAssessment:
        if (Users().IsTeacher()) return SceneIndex::LessonsMap;
        return opens(SceneIndex::PlacementAssessment);
    case DeeplinkDestination::VavoroVazur:
        return opens(SceneIndex::VavoroVazur);
    case DeeplinkDestination::PartyTime:
        return opens(SceneIndex::PartyTime);
    case DeeplinkDestination::DozuzAvivu:
        return opens(SceneIndex::DozuzAvivu);
    case DeeplinkDestination::WordPinata:
        return opens(SceneIndex::WordPinatas);
    default:
        return opens(SceneIndex::LessonsMap);
    }
}

void DeeplinkUtil::ResetDeeplinkPersistentData() { TemporaryData().PendingDeeplink.reset(); }
