// Fields: every record names its fields once, and every file, reply, scene and log text reads that list.
//
//     struct GameListing {
//         std::string title;
//         MinigameType minigameType = MinigameType::VavoroVazur;
//         Asset<Picture> icon;
//         FIELDS(title, minigameType, icon)
//     };
//
// A record that wants more, such as setters, other names or its base's fields, writes a function of its own:
// `void Fields(Archive& archive) { Base::Fields(archive); EACH_FIELD(archive, title, icon); }`.
//
// One that is only read, never written, has `Read` in place of `Fields`.
#pragma once

#include "engine/base/Enum.h"
#include "engine/base/Text.h"
#include "engine/base/Vector.h"

#include <any>
#include <functional>
#include <limits>
#include <map>
#include <memory>
#include <span>
#include <stdexcept>

class Kept;
template <class T> struct Field;

// The member names in the text of an EACH_FIELD.
class FieldNames {
public:
    explicit FieldNames(const char* commaSeparated);
    const char* operator[](size_t index) const { return names[index].c_str(); }
    // A forgotten name would shift all that follow.
    void ExpectCount(size_t fields) const;

private:
    std::vector<std::string> names;
};

#define EACH_FIELD(archive, ...)                                                                             \
    static const FieldNames names(#__VA_ARGS__);                                                             \
    archive.Each(names, __VA_ARGS__)
#define FIELDS(...)                                                                                          \
    void Fields(Archive& archive) { EACH_FIELD(archive, __VA_ARGS__); }

// The field name for what stands directly in a record's XML element: its text, or a list of elements.
inline constexpr const char* Content = "*";

// Reads or writes fields. What is absent in the source keeps its value.
class Archive {
public:
    virtual ~Archive() = default;
    virtual bool IsReading() const = 0;

    template <class T> void operator()(const char* name, T& field) {
        if (!Enter(name)) return;
        Field<T>::Visit(*this, field);
        Leave();
    }
    template <class... T> void Each(const FieldNames& names, T&... fields) {
        names.ExpectCount(sizeof...(fields));
        size_t index = 0;
        ((*this)(names[index++], fields), ...);
    }

    // The rest is called by Field, below and in other rooms.

    virtual bool Enter(const char* name) = 0; // false if there is nothing to read
    virtual void Leave() = 0;

    virtual void Value(bool& value) = 0;
    virtual void Value(int64_t& value) = 0;
    virtual void Value(double& value) = 0;
    virtual void Value(std::string& value) = 0;
    // Enumerations stand as numbers in JSON and as names in authored files; both are read in both.
    virtual void Value(int32_t& value, const EnumNames& names) = 0;
    // Numbers that belong together, one letter each: "xyz", "rgba".
    virtual void Numbers(std::span<float> numbers, const char* letters) = 0;
    // Writing: an absent value. Reading: whether the value is one.
    virtual bool Null() = 0;
    // Any JSON value as its text.
    virtual void Json(std::string& text) = 0;

    virtual void Record(const std::function<void()>& fields) = 0;
    // Writing: `size` entries. Reading: calls `entry` for each that is there.
    virtual void List(size_t size, const std::function<void(size_t)>& entry) = 0;
    // Reading: the names of the record's members, for maps.
    virtual std::vector<std::string> Names() = 0;
    // Reading: the type that a list's entry names, or "".
    virtual std::string Type() { return {}; }
    // Reading: the object of that name in the same document, or none after a report.
    virtual Kept* Find(const std::string& name);
    // Writing: a name by which Find knows it again. Only copies of live objects have one.
    virtual std::string NameOf(Kept*) { return {}; }
    // Writes or reads a value that no text can tell, such as a picture made while the app runs. Only copies
    // of live objects do so; others answer false, and are given its path.
    virtual bool AsItIs(std::any& /*value*/) { return false; }
    template <class T> bool AsItIs(T& value) {
        std::any held = value;
        if (!AsItIs(held)) return false;
        if (IsReading()) value = std::any_cast<T>(std::move(held));
        return true;
    }
    // Something is wrong with the value at hand.
    virtual void Report(const std::string& message) = 0;
};

template <class T>
concept HasFields = requires(T& record, Archive& archive) {
    record.Fields(archive);
};

// A record that its file puts into other words than those it holds: it is never written.
template <class T>
concept OnlyRead = requires(T& record, Archive& archive) {
    record.Read(archive);
};

// 0.1f as 0.1
double ShortestDouble(float value);
inline double ShortestDouble(double value) { return value; }

// How one kind of field is read and written. Other rooms add theirs, for assets and references.
template <class T> struct Field {
    static void Visit(Archive& archive, T& value) {
        if constexpr (HasFields<T>) {
            static_assert(std::is_same_v<decltype(&T::Fields), void (T::*)(Archive&)>,
                          "a derived record needs Fields of its own");
            archive.Record([&] { value.Fields(archive); });
        } else if constexpr (OnlyRead<T>) {
            if (!archive.IsReading()) throw std::logic_error("this kind of record can only be read");
            archive.Record([&] { value.Read(archive); });
        } else if constexpr (std::is_enum_v<T>) {
            int32_t number = int32_t(value);
            archive.Value(number, NamesOf(value));
            value = T(number);
        } else if constexpr (std::is_floating_point_v<T>) {
            double number = ShortestDouble(value);
            archive.Value(number);
            if (archive.IsReading()) value = T(number);
        } else {
            static_assert(std::is_integral_v<T>, "this kind of field is not known");
            int64_t number = int64_t(value);
            archive.Value(number);
            if (!archive.IsReading()) return;
            if (number == int64_t(T(number)))
                value = T(number);
            else
                archive.Report(std::to_string(number) + " is too large");
        }
    }
};

template <> struct Field<bool> {
    static void Visit(Archive& archive, bool& value) { archive.Value(value); }
};
template <> struct Field<std::string> {
    static void Visit(Archive& archive, std::string& value) { archive.Value(value); }
};
template <> struct Field<Vector2> {
    static void Visit(Archive& archive, Vector2& value) { archive.Numbers({&value.x, 2}, "xy"); }
};
template <> struct Field<Vector3> {
    static void Visit(Archive& archive, Vector3& value) { archive.Numbers({&value.x, 3}, "xyz"); }
};
template <> struct Field<Color> {
    static void Visit(Archive& archive, Color& value) { archive.Numbers({&value.r, 4}, "rgba"); }
};
template <> struct Field<Sides<float>> {
    static void Visit(Archive& archive, Sides<float>& value) { archive.Numbers({&value.left, 4}, "ltrb"); }
};

// Any JSON value as a member of a record.
struct JsonValue {
    std::string text = "null";
};
template <> struct Field<JsonValue> {
    static void Visit(Archive& archive, JsonValue& value) { archive.Json(value.text); }
};

template <class T> struct Field<std::optional<T>> {
    static void Visit(Archive& archive, std::optional<T>& value) {
        if (archive.IsReading()) {
            if (archive.Null()) return value.reset();
            if (!value) value.emplace();
        } else if (!value) {
            archive.Null();
            return;
        }
        Field<T>::Visit(archive, *value);
    }
};

template <class T> struct Field<std::vector<T>> {
    static void Visit(Archive& archive, std::vector<T>& list) {
        if (archive.IsReading()) list.clear();
        archive.List(list.size(), [&](size_t index) {
            if (archive.IsReading()) list.emplace_back();
            if constexpr (std::is_same_v<T, bool>) {
                bool value = list[index];
                archive.Value(value);
                list[index] = value;
            } else {
                Field<T>::Visit(archive, list[index]);
            }
        });
    }
};

// A map with texts as keys, in the order of insertion.
template <class T> struct Field<std::vector<std::pair<std::string, T>>> {
    static void Visit(Archive& archive, std::vector<std::pair<std::string, T>>& map) {
        archive.Record([&] {
            if (archive.IsReading()) {
                map.clear();
                for (std::string& name : archive.Names()) map.emplace_back(std::move(name), T());
            }
            for (auto& [name, value] : map) archive(name.c_str(), value);
        });
    }
};

template <class K, class T> struct Field<std::map<K, T>> {
    static void Visit(Archive& archive, std::map<K, T>& map) {
        archive.Record([&] {
            if (archive.IsReading()) {
                map.clear();
                for (const std::string& name : archive.Names()) {
                    if (!archive.Enter(name.c_str())) continue;
                    if (auto key = KeyOf(name))
                        Field<T>::Visit(archive, map[*key]);
                    else
                        archive.Report("'" + name + "' is no key here");
                    archive.Leave();
                }
            } else {
                for (auto& [key, value] : map) archive(NameOf(key).c_str(), value);
            }
        });
    }

private:
    static std::optional<K> KeyOf(const std::string& name) {
        if constexpr (std::is_same_v<K, std::string>) {
            return name;
        } else if constexpr (std::is_enum_v<K>) {
            return FindEnum<K>(name);
        } else {
            int64_t number = 0;
            return ParseNumber(name, number) ? std::optional(K(number)) : std::nullopt;
        }
    }
    static std::string NameOf(const K& key) {
        if constexpr (std::is_same_v<K, std::string>)
            return key;
        else if constexpr (std::is_enum_v<K>)
            return EnumName(key);
        else
            return std::to_string(key);
    }
};
