// Fields: each record lists its fields once, and files, replies, scenes and logs all use that list.
//
//     struct GameListing {
//         std::string title;
//         MinigameType minigameType = MinigameType::VavoroVazur;
//         Asset<Picture> icon;
//         FIELDS(title, minigameType, icon)
//     };
//
// A record that needs more, such as setters, other names or its base's fields, has its own function:
// `void Fields(Archive& archive) { Base::Fields(archive); EACH_FIELD(archive, title, icon); }`.
//
// Records that are only read, never written, have `Read` instead.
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

// The member names listed in an EACH_FIELD.
class FieldNames {
public:
    explicit FieldNames(const char* commaSeparated);
    const char* operator[](size_t index) const { return names[index].c_str(); }
    // Throws unless each of this many fields has a name. If one were missing, the fields after it would get
    // the wrong names.
    void ExpectCount(size_t fields) const;

private:
    std::vector<std::string> names;
};

#define EACH_FIELD(archive, ...)                                                                             \
    static const FieldNames names(#__VA_ARGS__);                                                             \
    archive.Each(names, __VA_ARGS__)
#define FIELDS(...)                                                                                          \
    void Fields(Archive& archive) { EACH_FIELD(archive, __VA_ARGS__); }

// The field name for the content of a record's own XML element: its text or a list of elements.
inline constexpr const char* Content = "*";

// Reads or writes fields. Fields not in the source keep their values.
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
        const auto visit = [&](auto& field) {
            (*this)(names[index], field);
            ++index;
        };
        (visit(fields), ...);
    }

    // The rest is mostly called by Field and its specializations.

    virtual bool Enter(const char* name) = 0; // false if there is nothing to read
    virtual void Leave() = 0;

    // Each of these writes the value or, when reading, replaces it.
    virtual void Value(bool& value) = 0;
    virtual void Value(int64_t& value) = 0;
    virtual void Value(double& value) = 0;
    virtual void Value(std::string& value) = 0;
    // Enums are numbers in JSON and names in authored files, but both can be read from either.
    virtual void Value(int32_t& value, const EnumNames& names) = 0;
    // A group of numbers, one letter each: "xyz", "rgba".
    virtual void Numbers(std::span<float> numbers, const char* letters) = 0;
    // Writing: writes a null. Reading: whether the value is null.
    virtual bool Null() = 0;
    // Any JSON value, as text.
    virtual void Json(std::string& text) = 0;

    virtual void Record(const std::function<void()>& fields) = 0;
    // Writing: `size` entries. Reading: calls `entry` for each one found.
    virtual void List(size_t size, const std::function<void(size_t)>& entry) = 0;
    // Reading: the names of the record's members, for maps.
    virtual std::vector<std::string> Names() = 0;
    // Reading: the type named by a list entry, or "".
    virtual std::string Type() { return {}; }
    // Reading: the document's object with that name. Reports an error if none.
    virtual Kept* Find(const std::string& name);
    // Writing: a name that Find can look up later. Only archives that copy live objects provide one.
    virtual std::string NameOf(Kept*) { return {}; }
    // Reads or writes a value that can't be stored as text, such as a picture made at run time. Only archives
    // that copy live objects can. Others return false, and the value is read from its path.
    virtual bool TryCopy(std::any& /*value*/) { return false; }
    template <class T> bool TryCopy(T& value) {
        std::any held = value;
        if (!TryCopy(held)) return false;
        if (IsReading()) value = std::any_cast<T>(std::move(held));
        return true;
    }
    // Reports a problem with the current value.
    virtual void Report(const std::string& message) = 0;
};

template <class T>
concept HasFields = requires(T& record, Archive& archive) { record.Fields(archive); };

// A record whose fields differ from its file's, so it's never written.
template <class T>
concept OnlyRead = requires(T& record, Archive& archive) { record.Read(archive); };

// The number with the fewest digits that this float stands for, so that 0.1f is written as 0.1 instead of
// 0.10000000149011612.
double ShortestDouble(float value);
inline double ShortestDouble(double value) { return value; }

// How one type of field is read and written. Other headers add more, such as Resources.h for assets.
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
            if (archive.IsReading()) value = T(number);
        } else if constexpr (std::is_floating_point_v<T>) {
            double number = ShortestDouble(value);
            archive.Value(number);
            if (archive.IsReading()) value = T(number);
        } else {
            static_assert(std::is_integral_v<T>, "this kind of field is not known");
            int64_t number = int64_t(value);
            archive.Value(number);
            if (!archive.IsReading()) return;
            const bool fits = number == int64_t(T(number));
            if (fits)
                value = T(number);
            else
                archive.Report(std::to_string(number) + (number < 0 ? " is too small" : " is too large"));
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

// Holds any JSON value in a record.
struct JsonValue {
    std::string text = "null";
};
template <> struct Field<JsonValue> {
    static void Visit(Archive& archive, JsonValue& value) { archive.Json(value.text); }
};

template <class T> struct Field<std::optional<T>> {
    static void Visit(Archive& archive, std::optional<T>& value) {
        if (archive.IsReading()) {
            const bool isNull = archive.Null();
            if (isNull) {
                value.reset();
                return;
            }
            if (!value) value.emplace();
        } else if (!value) {
            archive.Null(); // writes a null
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
            if constexpr (std::is_same_v<T, bool>) { // a vector of bools has no references to its entries
                bool value = list[index];
                archive.Value(value);
                list[index] = value;
            } else {
                Field<T>::Visit(archive, list[index]);
            }
        });
    }
};

// A map with string keys, in insertion order.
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
            if (archive.IsReading())
                ReadEntries(archive, map);
            else
                for (auto& [key, value] : map) archive(NameOf(key).c_str(), value);
        });
    }

private:
    static void ReadEntries(Archive& archive, std::map<K, T>& map) {
        map.clear();
        for (const std::string& name : archive.Names()) {
            if (!archive.Enter(name.c_str())) continue;
            if (auto key = KeyOf(name))
                Field<T>::Visit(archive, map[*key]);
            else
                archive.Report("'" + name + "' isn't a key here");
            archive.Leave();
        }
    }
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
