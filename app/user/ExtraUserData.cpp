#include "app/user/ExtraUserData.h"

#include "app/base/PrefsUtil.h"
#include "app/user/QvApi.h"
#include "app/user/SignedInAccount.h"
#include "app/user/UserManager.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/store/Preferences.h"

#include <algorithm>

using GameLevels = std::map<std::string, std::vector<int>>;

static void MergeLevels(GameLevels& levels, const GameLevels& others) {
    for (auto& [game, completed] : others)
        for (int level : completed)
            if (std::ranges::count(levels[game], level) == 0) levels[game].push_back(level);
}
const ChildKey<GameLevels> DataKeys::CompletedGameLevels = {
    "CompletedGameLevels", {}, "completedGameLevels", &MergeLevels};

DataKey::DataKey(std::string storageKey, std::string serverName, bool isPerChild, bool mergesValues)
    : StorageKey(std::move(storageKey)), ServerName(std::move(serverName)), IsPerChild(isPerChild),
      MergesValues(mergesValues) {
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
std::string Describe(const DataKey& key, const std::string& childsGuid) {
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

static std::string NamespaceOfFamily(int grownupId) { return "g" + std::to_string(grownupId); }

std::string ExtraUserData::CurrentNamespace() {
    const GrownupModel& grownup = Users().Grownup();
    if (grownup.teacherId > 0) return "t" + std::to_string(grownup.teacherId);
    return grownup.GrownupId() > 0 ? NamespaceOfFamily(grownup.GrownupId()) : "";
}

std::optional<ExtraUserData::Value> ExtraUserData::Find(const DataKey& key, const std::string& childsGuid) {
    if (!HasAccount()) return std::nullopt;
    const std::string name = StorageName(key);
    Value value;
    const std::string stamp = Preferences::Get(StampName(key, childsGuid), "");
    ParseNumber(Trim(stamp), value.stamp); // stays 0 if there is none, so any other is newer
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
    if (key.IsSynced()) Preferences::Set(StampName(key, childsGuid), std::to_string(value.stamp));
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
    const auto previous = Find(key, childsGuid);
    // Stamps must never repeat, or a second change within the same second wouldn't count as newer.
    const int64_t lowestStamp = previous ? previous->stamp + 1 : 0;
    Store(key, childsGuid, {.json = json, .stamp = std::max(Clock::UnixSeconds(), lowestStamp)});
    if (!key.IsSynced()) return;
    if (!key.MergesValues)
        Push(&key, childsGuid).Forget();
    else if (Users().HasServerAccount()) // a sync merges the value, but needs a complete account
        Users().SyncUserWithServer().Forget();
}

static Task<QvApiResponse<GrownupLoginResponse>>
SendSetting(const DataKey& key, const std::string& childsGuid, const JsonValue& value) {
    if (key.IsPerChild) return QvApi::SetChildSetting(childsGuid, key.ServerName, value);
    return QvApi::SetGrownupSetting(key.ServerName, value);
}

Task<> ExtraUserData::Push(const DataKey* key, std::string childsGuid) {
    const SignedInAccount accountBefore;
    const auto valueToSend = Find(*key, childsGuid);
    if (!valueToSend) co_return;
    const auto response = co_await SendSetting(*key, childsGuid, {valueToSend->json});
    if (!response.Successful() || !response.data) co_return; // the next sync tries again
    if (!accountBefore.IsStillSignedIn()) co_return;
    const bool hasChangedSince = Find(*key, childsGuid) != valueToSend;
    if (hasChangedSince) co_return; // the reply would replace the new value, which is already being sent
    if (const SettingEntry* entry = FindEntry(*response.data, *key, childsGuid))
        StoreOrMerge(*key, childsGuid, *entry);
    else
        Log::Warning(
            "ExtraUserData: POST succeeded but response missing entry for {}; local stamp unchanged, "
            "next reconcile will retry.",
            Describe(*key, childsGuid));
}

void ExtraUserData::StoreOrMerge(const DataKey& key, const std::string& childsGuid,
                                 const SettingEntry& entry) {
    if (entry.value.text == "null") return; // the server has no value
    try {
        const auto local = Find(key, childsGuid);
        const auto localJson = local ? std::optional(local->json) : std::nullopt;
        const Value merged{.json = key.Merge(entry.value.text, localJson), .stamp = entry.stamp};
        if (local != merged) Store(key, childsGuid, merged);
    } catch (const std::runtime_error& error) {
        Log::Warning("ExtraUserData: failed to deserialize server value for {}: {}",
                     Describe(key, childsGuid), error.what());
    }
}

Task<> ExtraUserData::ReconcileAsync(OpenAppSyncResponse payload) {
    const SignedInAccount accountBefore;
    AdoptOldValues();
    for (const DataKey* key : DataKey::All()) {
        if (!key->IsSynced()) continue;
        if (!key->IsPerChild) {
            co_await Reconcile(key, /*childsGuid*/ "", payload.settings);
            if (!accountBefore.IsStillSignedIn()) co_return;
            continue;
        }
        for (auto& child : payload.children) {
            co_await Reconcile(key, child->childsId, child->settings);
            if (!accountBefore.IsStillSignedIn()) co_return;
        }
    }
}

// First takes over what the server has, then sends what the server lacks.
Task<> ExtraUserData::Reconcile(const DataKey* key, std::string childsGuid,
                                std::vector<SettingEntry> settings) {
    const SettingEntry* onServer = FindEntry(settings, *key);
    const auto local = Find(*key, childsGuid);
    const bool isServerNewer = onServer && (!local || onServer->stamp > local->stamp);
    const bool mustMerge = onServer && key->MergesValues;
    if (isServerNewer || mustMerge) StoreOrMerge(*key, childsGuid, *onServer);

    const auto current = Find(*key, childsGuid);
    if (!current) co_return;
    const bool isLocalNewer = !onServer || current->stamp > onServer->stamp;
    const bool isServerIncomplete = mustMerge && current->json != onServer->value.text;
    if (isLocalNewer || isServerIncomplete) co_await Push(key, childsGuid);
}

// Older versions stored values by name alone, for the whole device. They belong to the account that was last
// signed in.
void ExtraUserData::AdoptOldValues() {
    const bool isOwner = CurrentNamespace() == NamespaceOfFamily(PrefsUtil::GetLastSeenGrownupId());
    const auto adopt = [isOwner](const std::string& oldName, const std::string& newName) {
        if (!Preferences::Has(oldName)) return;
        if (isOwner && !Preferences::Has(newName)) Preferences::Set(newName, Preferences::Get(oldName, ""));
        // If another account has signed in since, it mustn't get these values, so they're lost.
        Preferences::Delete(oldName);
        Preferences::Save();
    };
    for (const DataKey* key : DataKey::All()) {
        adopt(key->StorageKey, StorageName(*key));
        const bool hadStamp = key->IsSynced() && !key->IsPerChild; // values for children had none
        if (hadStamp) adopt("ExtraUserData_Stamp_" + key->ServerName, StampName(*key, /*childsGuid*/ ""));
    }
}
