// ExtraUserData: small values about a grown-up or child, stored on the device separately for each account.
// Keys that have a name on the member server sync with the account's other devices: the latest value wins, or
// values are merged if none may be lost.
//
//     auto levels = ExtraUserData::Get(DataKeys::CompletedGameLevels, child->childsId);
#pragma once

#include "app/user/MemberRecords.h"
#include "engine/base/Task.h"
#include "engine/store/Preferences.h"

// Identifies a kind of value. Keys live as long as the app.
class DataKey {
public:
    const std::string StorageKey;
    const std::string ServerName; // "" if the value stays on this device
    const bool IsPerChild;
    const bool MergesValues; // values from several devices are merged; otherwise, the latest one wins

    bool IsSynced() const { return !ServerName.empty(); }
    static const std::vector<const DataKey*>& All() { return all; }
    // The server's value, merged with the local one if MergesValues. Throws if a value has the wrong type.
    virtual std::string Merge(const std::string& server, const std::optional<std::string>& local) const = 0;

protected:
    DataKey(std::string storageKey, std::string serverName, bool isPerChild, bool mergesValues);
    ~DataKey() = default;

private:
    static inline std::vector<const DataKey*> all;
};

template <class T, bool PerChild> class TypedKey final : public DataKey {
    using MergeFunction = void (*)(T& server, const T& local);

public:
    TypedKey(std::string storageKey, T defaultValue = {}, std::string serverName = "",
             MergeFunction mergeFunction = nullptr)
        : DataKey(std::move(storageKey), std::move(serverName), PerChild, mergeFunction != nullptr),
          DefaultValue(std::move(defaultValue)), merge(mergeFunction) {}
    const T DefaultValue;

    std::string Merge(const std::string& server, const std::optional<std::string>& local) const override {
        T value = FromJson<T>(server);
        if (merge && local) merge(value, FromJson<T>(*local));
        return ToJson(value);
    }

private:
    const MergeFunction merge;
};
template <class T> using GrownupKey = TypedKey<T, false>;
template <class T> using ChildKey = TypedKey<T, true>;

// Identifies a set of indexed values of one kind. They stay on this device.
template <class T> struct IndexedGrownupKey {
    std::string StorageKey;
    T DefaultValue = {};
};
template <class T> struct IndexedChildKey {
    std::string StorageKey;
    T DefaultValue = {};
};

// Enums are stored as numbers, so add new names only at the end of an enum used here.
struct DataKeys {
    // Keyed by the game's name. A level completed on any device stays completed.
    static const ChildKey<std::map<std::string, std::vector<int>>> CompletedGameLevels;
};

class ExtraUserData {
public:
    template <class T> static T Get(const GrownupKey<T>& key) { return Read(key, "", key.DefaultValue); }
    template <class T> static T Get(const ChildKey<T>& key, const std::string& childsGuid) {
        return Read(key, childsGuid, key.DefaultValue);
    }
    // Updates the server in the background. Nothing is stored for an account the server doesn't know.
    template <class T> static void Set(const GrownupKey<T>& key, const T& value) {
        Change(key, "", ToJson(value));
    }
    template <class T>
    static void Set(const ChildKey<T>& key, const std::string& childsGuid, const T& value) {
        Change(key, childsGuid, ToJson(value));
    }
    template <class T> static bool Has(const GrownupKey<T>& key) { return Find(key, "").has_value(); }
    template <class T> static bool Has(const ChildKey<T>& key, const std::string& childsGuid) {
        return Find(key, childsGuid).has_value();
    }
    // Deletes only the local copy: the next sync restores the server's value.
    template <class T> static void Delete(const GrownupKey<T>& key) { Remove(key, ""); }
    template <class T> static void Delete(const ChildKey<T>& key, const std::string& childsGuid) {
        Remove(key, childsGuid);
    }

    template <class T> static T Get(const IndexedGrownupKey<T>& key, const std::string& index) {
        return Preferences::GetJson(IndexedName({key.StorageKey, index}), key.DefaultValue);
    }
    template <class T>
    static T Get(const IndexedChildKey<T>& key, const std::string& childsGuid, const std::string& index) {
        return Preferences::GetJson(IndexedName({key.StorageKey, childsGuid, index}), key.DefaultValue);
    }
    template <class T>
    static void Set(const IndexedGrownupKey<T>& key, const std::string& index, const T& value) {
        if (HasAccount()) Preferences::SetJson(IndexedName({key.StorageKey, index}), value);
    }
    template <class T> static void Set(const IndexedChildKey<T>& key, const std::string& childsGuid,
                                       const std::string& index, const T& value) {
        if (HasAccount()) Preferences::SetJson(IndexedName({key.StorageKey, childsGuid, index}), value);
    }
    template <class T> static bool Has(const IndexedGrownupKey<T>& key, const std::string& index) {
        return Preferences::Has(IndexedName({key.StorageKey, index}));
    }
    template <class T>
    static bool Has(const IndexedChildKey<T>& key, const std::string& childsGuid, const std::string& index) {
        return Preferences::Has(IndexedName({key.StorageKey, childsGuid, index}));
    }
    template <class T> static void Delete(const IndexedGrownupKey<T>& key, const std::string& index) {
        Preferences::Delete(IndexedName({key.StorageKey, index}));
    }
    template <class T> static void Delete(const IndexedChildKey<T>& key, const std::string& childsGuid,
                                          const std::string& index) {
        Preferences::Delete(IndexedName({key.StorageKey, childsGuid, index}));
    }

    // Merges local and server values after a sync.
    static Task<> ReconcileAsync(OpenAppSyncResponse payload);
    // Assigns values that older versions stored for the whole device to the account that was last signed in.
    static void AdoptOldValues();
    // Identifies the signed-in account; "" if the server doesn't know it.
    static std::string CurrentNamespace();

private:
    struct Value {
        std::string json = "null";
        int64_t stamp = 0; // Unix seconds
        bool operator==(const Value&) const = default;
    };
    static std::optional<Value> Find(const DataKey& key, const std::string& childsGuid);
    static void Store(const DataKey& key, const std::string& childsGuid, const Value& value);
    static void Change(const DataKey& key, const std::string& childsGuid, const std::string& json);
    static void Remove(const DataKey& key, const std::string& childsGuid);
    static bool HasAccount(); // whether the server knows the account; logs a warning if not
    static std::string IndexedName(std::initializer_list<std::string> parts);
    template <class T>
    static T Read(const DataKey& key, const std::string& childsGuid, const T& defaultValue) {
        const auto value = Find(key, childsGuid);
        try {
            return value ? FromJson<T>(value->json) : defaultValue;
        } catch (const std::runtime_error&) { return defaultValue; }
    }

    // Sends the value to the server. The pointer is never null and stays valid, since all keys do.
    static Task<> Push(const DataKey* key, std::string childsGuid);
    static Task<> Reconcile(const DataKey* key, std::string childsGuid, std::vector<SettingEntry> settings);
    // Merges the server's value with the local one if the key MergesValues; otherwise replaces the local one.
    static void StoreOrMerge(const DataKey& key, const std::string& childsGuid, const SettingEntry& entry);
};
