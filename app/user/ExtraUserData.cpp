#include "app/user/ExtraUserData.h"

#include "app/base/PrefsUtil.h"
#include "app/user/QvApi.h"
#include "app/user/SameAccount.h"
#include "app/user/UserManager.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/store/Preferences.h"

#include <algorithm>

using GameLevels = std::map<std::string, std::vector<int>>;

static void JoinLevels(GameLevels& levels, const GameLevels& others) {
    for (auto& [game, completed] : others)
        for (int level : completed)
            if (std::ranges::count(levels[game], level) == 0) levels[game].push_back(level);
}
const ChildKey<GameLevels> DataKeys::CompletedGameLevels = {
    "CompletedGameLevels", {}, "completedGameLevels", &JoinLevels};

DataKey::DataKey(std::string storageKey, std::string serverName, bool isPerChild, bool isJoined)
    : StorageKey(std::move(storageKey)), ServerName(std::move(serverName)), IsPerChild(isPerChild),
      IsJoined(isJoined) {
    all.push_back(this);
}

namespace {

// Each child key is stored once, with the values for all children.
using ByChild = std::map<std::string, JsonValue>;

std::string StorageName(const DataKey& key) {
    return "ExtraUserData_" + ExtraUserData::CurrentNamespace() + "_" + key.StorageKey;
}
std::string StampName(const DataKey& key, const std::string& childsGuid) {
    return "ExtraUserData_" + ExtraUserData::CurrentNamespace() + "_Stamp_" + key.ServerName +
           (key.IsPerChild ? "_" + childsGuid : "");
}
std::string About(const DataKey& key, const std::string& childsGuid) {
    return "'" + key.ServerName + "'" + (key.IsPerChild ? " (child " + childsGuid + ")" : "");
}

const SettingEntry* FindEntry(const std::vector<SettingEntry>& settings, const DataKey& key) {
    const auto found = std::ranges::find(settings, key.ServerName, &SettingEntry::key);
    return found == settings.end() ? nullptr : &*found;
}
const SettingEntry* FindEntry(const GrownupLoginResponse& data, const DataKey& key,
                              const std::string& childsGuid) {
    if (!key.IsPerChild) return FindEntry(data.settings, key);
    for (auto& child : data.children)
        if (child->childsId == childsGuid) return FindEntry(child->settings, key);
    return nullptr;
}

} // namespace

std::string ExtraUserData::CurrentNamespace() {
    const GrownupModel& grownup = Users().Grownup();
    if (grownup.teacherId > 0) return "t" + std::to_string(grownup.teacherId);
    return grownup.GrownupId() > 0 ? "g" + std::to_string(grownup.GrownupId()) : "";
}

std::optional<ExtraUserData::Value> ExtraUserData::Find(const DataKey& key, const std::string& childsGuid) {
    if (!HasAccount()) return std::nullopt;
    const std::string name = StorageName(key);
    Value value;
    ParseNumber(Trim(Preferences::Get(StampName(key, childsGuid), "")), value.stamp);
    if (key.IsPerChild) {
        const auto values = Preferences::GetJson<ByChild>(name);
        const auto found = values.find(childsGuid);
        if (found == values.end()) return std::nullopt;
        value.json = found->second.text;
    } else {
        if (!Preferences::Has(name)) return std::nullopt;
        value.json = Preferences::Get(name, "");
    }
    return value;
}

void ExtraUserData::Store(const DataKey& key, const std::string& childsGuid, const Value& value) {
    const std::string name = StorageName(key);
    if (key.IsPerChild) {
        auto values = Preferences::GetJson<ByChild>(name);
        values[childsGuid] = {value.json};
        Preferences::SetJson(name, values);
    } else {
        Preferences::Set(name, value.json);
    }
    if (!key.ServerName.empty()) Preferences::Set(StampName(key, childsGuid), std::to_string(value.stamp));
    Preferences::Save();
}

bool ExtraUserData::HasAccount() {
    if (!CurrentNamespace().empty()) return true;
    Log::Warning("ExtraUserData: no logged-in user; read returns default / write skipped.");
    return false;
}

std::string ExtraUserData::IndexedName(std::initializer_list<std::string> parts) {
    std::string name = "ExtraUserData_" + CurrentNamespace();
    for (auto& part : parts)
        if (!part.empty()) name += "_" + part;
    return name;
}

void ExtraUserData::Remove(const DataKey& key, const std::string& childsGuid) {
    if (!Find(key, childsGuid)) return;
    const std::string name = StorageName(key);
    if (key.IsPerChild) {
        auto values = Preferences::GetJson<ByChild>(name);
        values.erase(childsGuid);
        Preferences::SetJson(name, values);
    } else {
        Preferences::Delete(name);
    }
    Preferences::Delete(StampName(key, childsGuid));
}

void ExtraUserData::Change(const DataKey& key, const std::string& childsGuid, const std::string& json) {
    if (!HasAccount()) return;
    const auto old = Find(key, childsGuid);
    // Stamps must never repeat, or a second change within the same second wouldn't count as newer.
    Store(key, childsGuid, {json, std::max(Clock::UnixSeconds(), old ? old->stamp + 1 : 0)});
    if (key.ServerName.empty()) return;
    if (!key.IsJoined)
        Push(&key, childsGuid).Forget();
    else if (Users().HasServerAccount()) // the server may have values from another device
        Users().SyncUserWithServer().Forget();
}

Task<> ExtraUserData::Push(const DataKey* key, std::string childsGuid) {
    const SameAccount account;
    const auto sent = Find(*key, childsGuid);
    if (!sent) co_return;
    const JsonValue value{sent->json};
    const auto response =
        co_await (key->IsPerChild ? QvApi::SetChildSetting(childsGuid, key->ServerName, value)
                                  : QvApi::SetGrownupSetting(key->ServerName, value));
    if (!response.Successful() || !response.data) co_return; // the next sync tries again
    // A value set since the request is newer than this reply, and is already being sent.
    if (!account || Find(*key, childsGuid) != sent) co_return;
    if (const SettingEntry* entry = FindEntry(*response.data, *key, childsGuid))
        Take(*key, childsGuid, *entry);
    else
        Log::Warning(
            "ExtraUserData: POST succeeded but response missing entry for {}; local stamp unchanged, "
            "next reconcile will retry.",
            About(*key, childsGuid));
}

void ExtraUserData::Take(const DataKey& key, const std::string& childsGuid, const SettingEntry& entry) {
    if (entry.value.text == "null") return;
    try {
        const std::string& theirs = entry.value.text;
        const auto ours = Find(key, childsGuid);
        const Value value{key.Join(theirs, ours ? ours->json : theirs), entry.stamp};
        if (ours != value) Store(key, childsGuid, value);
    } catch (const std::runtime_error& error) {
        Log::Warning("ExtraUserData: failed to deserialize server value for {}: {}", About(key, childsGuid),
                     error.what());
    }
}

void ExtraUserData::TakeIfNewer(const DataKey& key, const std::string& childsGuid,
                                const SettingEntry* entry) {
    const auto ours = Find(key, childsGuid);
    if (entry && (!ours || key.IsJoined || ours->stamp < entry->stamp)) Take(key, childsGuid, *entry);
}

Task<> ExtraUserData::ReconcileAsync(OpenAppSyncResponse payload) {
    const SameAccount account;
    AdoptOldValues();
    for (const DataKey* key : DataKey::All()) {
        if (key->ServerName.empty()) continue;
        if (!key->IsPerChild) {
            co_await Reconcile(key, "", payload.settings);
            if (!account) co_return;
            continue;
        }
        for (auto& child : payload.children) {
            co_await Reconcile(key, child->childsId, child->settings);
            if (!account) co_return;
        }
    }
}

Task<> ExtraUserData::Reconcile(const DataKey* key, std::string childsGuid,
                                std::vector<SettingEntry> settings) {
    const SettingEntry* entry = FindEntry(settings, *key);
    TakeIfNewer(*key, childsGuid, entry);
    const auto value = Find(*key, childsGuid);
    const bool isMore = key->IsJoined && entry && value && value->json != entry->value.text;
    if (value && (!entry || isMore || value->stamp > entry->stamp)) co_await Push(key, childsGuid);
}

// Older versions stored values by name alone, for the whole device. They belong to the account that was last
// signed in.
void ExtraUserData::AdoptOldValues() {
    const bool areOurs = CurrentNamespace() == "g" + std::to_string(PrefsUtil::GetLastSeenGrownupId());
    const auto adopt = [areOurs](const std::string& oldName, const std::string& name) {
        if (!Preferences::Has(oldName)) return;
        if (areOurs && !Preferences::Has(name)) Preferences::Set(name, Preferences::Get(oldName, ""));
        Preferences::Delete(oldName);
        Preferences::Save();
    };
    for (const DataKey* key : DataKey::All()) {
        adopt(key->StorageKey, StorageName(*key));
        if (!key->IsPerChild && !key->ServerName.empty())
            adopt("ExtraUserData_Stamp_" + key->ServerName, StampName(*key, ""));
    }
}
