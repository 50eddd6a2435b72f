#include "engine/base/Json.h"

#include <fmt/core.h>
#include <nlohmann/json.hpp>

using Node = nlohmann::ordered_json;

namespace {
class JsonWriter : public Archive {
public:
    JsonWriter(Node& root, bool skipNulls) : place(&root), skip(skipNulls) {}

    bool IsReading() const override { return false; }
    bool Enter(const char* name) override {
        way.push_back({place, name});
        place = &(*place)[name];
        return true;
    }
    void Leave() override {
        auto [parent, name] = way.back();
        way.pop_back();
        if (skip && place->is_null()) parent->erase(name);
        place = parent;
    }
    void Value(bool& value) override { *place = value; }
    void Value(int64_t& value) override { *place = value; }
    void Value(double& value) override { *place = value; }
    void Value(std::string& value) override { *place = value; }
    void Value(int32_t& value, const EnumNames&) override { *place = value; }
    void Numbers(std::span<float> numbers, const char* letters) override {
        *place = Node::object();
        for (size_t i = 0; i < numbers.size(); ++i)
            (*place)[std::string(1, letters[i])] = ShortestDouble(numbers[i]);
    }
    bool Null() override {
        *place = nullptr;
        return true;
    }
    void Json(std::string& text) override { *place = Node::parse(text); }
    void Record(const std::function<void()>& fields) override {
        *place = Node::object();
        fields();
    }
    void List(size_t size, const std::function<void(size_t)>& entry) override {
        *place = Node::array();
        Node* list = place;
        for (size_t i = 0; i < size; ++i) {
            Node item;
            place = &item;
            entry(i);
            list->push_back(std::move(item));
        }
        place = list;
    }
    std::vector<std::string> Names() override { return {}; }
    void Report(const std::string& message) override { throw JsonKindError(message); }

private:
    struct Parent {
        Node* value;
        std::string name;
    };
    Node* place;
    std::vector<Parent> way;
    bool skip;
};

class JsonReader : public Archive {
public:
    JsonReader(const Node& root, bool skipNulls) : place(&root), skip(skipNulls) {}

    bool IsReading() const override { return true; }
    bool Enter(const char* name) override {
        auto found = place->find(name);
        if (found == place->end() || (skip && found->is_null())) return false;
        way.push_back({place, name});
        place = &*found;
        return true;
    }
    void Leave() override {
        place = way.back().value;
        way.pop_back();
    }
    void Value(bool& value) override {
        Expect(place->is_boolean(), "true or false");
        value = place->get<bool>();
    }
    void Value(int64_t& value) override {
        Expect(place->is_number_integer(), "a whole number");
        if (place->is_number_unsigned() && place->get<uint64_t>() > INT64_MAX)
            Report("the number is too large");
        value = place->get<int64_t>();
    }
    void Value(double& value) override {
        Expect(place->is_number(), "a number");
        value = place->get<double>();
    }
    void Value(std::string& value) override {
        if (place->is_null()) return value.clear();
        Expect(place->is_string(), "a text");
        value = place->get_ref<const std::string&>();
    }
    void Value(int32_t& value, const EnumNames& names) override {
        if (place->is_string()) {
            auto found = names.Find(place->get_ref<const std::string&>());
            Expect(found.has_value(), "a known name");
            value = *found;
        } else {
            Expect(place->is_number_integer(), "a whole number");
            value = place->get<int32_t>();
        }
    }
    void Numbers(std::span<float> numbers, const char* letters) override {
        Expect(place->is_object(), "an object of numbers");
        for (size_t i = 0; i < numbers.size(); ++i) {
            double number = numbers[i];
            (*this)(std::string(1, letters[i]).c_str(), number);
            numbers[i] = float(number);
        }
    }
    bool Null() override { return place->is_null(); }
    void Json(std::string& text) override { text = place->dump(); }
    void Record(const std::function<void()>& fields) override {
        if (place->is_null()) return;
        Expect(place->is_object(), "an object");
        fields();
    }
    void List(size_t, const std::function<void(size_t)>& entry) override {
        if (place->is_null()) return;
        Expect(place->is_array(), "a list");
        const Node* list = place;
        for (size_t i = 0; i < list->size(); ++i) {
            way.push_back({list, std::to_string(i)});
            place = &(*list)[i];
            entry(i);
            Leave();
        }
    }
    std::vector<std::string> Names() override {
        std::vector<std::string> names;
        for (auto& [name, value] : place->items())
            if (!skip || !value.is_null()) names.push_back(name);
        return names;
    }
    void Report(const std::string& message) override {
        std::string path;
        for (auto& parent : way) path += (path.empty() ? "" : ".") + parent.name;
        throw JsonKindError(path.empty() ? message : path + ": " + message);
    }

private:
    struct Parent {
        const Node* value;
        std::string name;
    };
    void Expect(bool right, const char* wanted) {
        if (!right) Report(fmt::format("expected {}, found {}", wanted, place->type_name()));
    }
    const Node* place;
    std::vector<Parent> way;
    bool skip;
};
} // namespace

std::string WriteJson(const std::function<void(Archive&)>& visit, Nulls nulls) {
    Node root;
    JsonWriter writer(root, nulls == Nulls::Skip);
    visit(writer);
    return root.dump(-1, ' ', false, Node::error_handler_t::replace);
}

void ReadJson(std::string_view text, const std::function<void(Archive&)>& visit, Nulls nulls) {
    // Code that walks the tree is recursive and must not overflow the stack.
    static constexpr int MaxLevels = 100;
    const auto limit = [](int level, Node::parse_event_t, const Node&) {
        if (level > MaxLevels) throw JsonSyntaxError("the JSON is nested too deeply");
        return true;
    };
    Node root;
    try {
        root = Node::parse(text, limit);
    } catch (const Node::parse_error& error) {
        throw JsonSyntaxError(fmt::format("broken JSON at character {}", error.byte));
    } catch (const Node::out_of_range&) { throw JsonSyntaxError("a number in the JSON is too large"); }
    JsonReader reader(root, nulls == Nulls::Skip);
    visit(reader);
}
