#include "engine/base/Json.h"

#include <fmt/core.h>
#include <nlohmann/json.hpp>

using Node = nlohmann::ordered_json;

namespace {
class JsonWriter : public Archive {
public:
    JsonWriter(Node& root, Nulls nulls) : current(&root), skipsNulls(nulls == Nulls::Skip) {}

    bool IsReading() const override { return false; }
    bool Enter(const char* name) override {
        parents.push_back({current, name});
        current = &(*current)[name];
        return true;
    }
    void Leave() override {
        auto [parent, member] = parents.back();
        parents.pop_back();
        if (skipsNulls && current->is_null()) parent->erase(member);
        current = parent;
    }
    void Value(bool& value) override { *current = value; }
    void Value(int64_t& value) override { *current = value; }
    void Value(double& value) override { *current = value; }
    void Value(std::string& value) override { *current = value; }
    void Value(int32_t& value, const EnumNames&) override { *current = value; }
    void Numbers(std::span<float> numbers, const char* letters) override {
        *current = Node::object();
        for (size_t i = 0; i < numbers.size(); ++i)
            (*current)[std::string(1, letters[i])] = ShortestDouble(numbers[i]);
    }
    bool Null() override {
        *current = nullptr;
        return true;
    }
    void Json(std::string& text) override { *current = Node::parse(text); }
    void Record(const std::function<void()>& fields) override {
        *current = Node::object();
        fields();
    }
    void List(size_t size, const std::function<void(size_t)>& entry) override {
        *current = Node::array();
        Node* list = current;
        for (size_t i = 0; i < size; ++i) {
            Node item;
            current = &item;
            entry(i);
            list->push_back(std::move(item));
        }
        current = list;
    }
    std::vector<std::string> Names() override { return {}; }
    void Report(const std::string& message) override { throw JsonKindError(message); }

private:
    struct Parent {
        Node* node;
        std::string member; // the name of the member that was entered
    };
    Node* current;
    std::vector<Parent> parents;
    bool skipsNulls;
};

class JsonReader : public Archive {
public:
    JsonReader(const Node& root, Nulls nulls) : current(&root), skipsNulls(nulls == Nulls::Skip) {}

    bool IsReading() const override { return true; }
    bool Enter(const char* name) override {
        auto found = current->find(name);
        if (found == current->end() || (skipsNulls && found->is_null())) return false;
        EnterNode(*found, name);
        return true;
    }
    void Leave() override {
        current = parents.back().node;
        parents.pop_back();
    }
    void Value(bool& value) override {
        Expect(current->is_boolean(), "true or false");
        value = current->get<bool>();
    }
    void Value(int64_t& value) override {
        Expect(current->is_number_integer(), "a whole number");
        if (current->is_number_unsigned() && current->get<uint64_t>() > INT64_MAX)
            Report("the number is too large");
        value = current->get<int64_t>();
    }
    void Value(double& value) override {
        Expect(current->is_number(), "a number");
        value = current->get<double>();
    }
    void Value(std::string& value) override {
        if (current->is_null()) {
            value.clear();
            return;
        }
        Expect(current->is_string(), "a text");
        value = current->get_ref<const std::string&>();
    }
    void Value(int32_t& value, const EnumNames& names) override {
        if (current->is_string()) {
            auto found = names.Find(current->get_ref<const std::string&>());
            Expect(found.has_value(), "a known name");
            value = *found;
        } else {
            Expect(current->is_number_integer(), "a whole number");
            value = current->get<int32_t>();
        }
    }
    void Numbers(std::span<float> numbers, const char* letters) override {
        Expect(current->is_object(), "an object of numbers");
        for (size_t i = 0; i < numbers.size(); ++i) {
            const std::string member(1, letters[i]);
            double number = numbers[i];
            (*this)(member.c_str(), number); // leaves the number as it is if there's no such member
            numbers[i] = float(number);
        }
    }
    bool Null() override { return current->is_null(); }
    void Json(std::string& text) override { text = current->dump(); }
    void Record(const std::function<void()>& fields) override {
        if (current->is_null()) return;
        Expect(current->is_object(), "an object");
        fields();
    }
    void List(size_t, const std::function<void(size_t)>& entry) override {
        if (current->is_null()) return;
        Expect(current->is_array(), "a list");
        const Node& list = *current;
        for (size_t i = 0; i < list.size(); ++i) {
            EnterNode(list[i], std::to_string(i)); // error messages name an entry by its index
            entry(i);
            Leave();
        }
    }
    std::vector<std::string> Names() override {
        std::vector<std::string> names;
        for (auto& [name, value] : current->items())
            if (!skipsNulls || !value.is_null()) names.push_back(name);
        return names;
    }
    void Report(const std::string& message) override {
        std::string path;
        for (auto& parent : parents) {
            if (!path.empty()) path += ".";
            path += parent.member;
        }
        throw JsonKindError(path.empty() ? message : path + ": " + message);
    }

private:
    struct Parent {
        const Node* node;
        std::string member; // the name of the member that was entered
    };
    void EnterNode(const Node& node, std::string member) {
        parents.push_back({current, std::move(member)});
        current = &node;
    }
    void Expect(bool isExpected, const char* expected) {
        if (!isExpected) Report(fmt::format("expected {}, found {}", expected, current->type_name()));
    }
    const Node* current;
    std::vector<Parent> parents;
    bool skipsNulls;
};
} // namespace

std::string WriteJson(const std::function<void(Archive&)>& visit, Nulls nulls) {
    Node root;
    JsonWriter writer(root, nulls);
    visit(writer);
    static constexpr int OnOneLine = -1;
    static constexpr bool EscapesUnicode = false;
    return root.dump(OnOneLine, ' ', EscapesUnicode, Node::error_handler_t::replace);
}

// The parser calls this for everything it finds. Code that walks the tree is recursive, and very deep JSON
// would overflow the stack.
static bool LimitLevels(int level, Node::parse_event_t, const Node&) {
    static constexpr int MaxLevels = 100;
    if (level > MaxLevels) throw JsonSyntaxError("the JSON is nested too deeply");
    return true; // keeps what was parsed
}

void ReadJson(std::string_view text, const std::function<void(Archive&)>& visit, Nulls nulls) {
    Node root;
    try {
        root = Node::parse(text, LimitLevels);
    } catch (const Node::parse_error& error) {
        throw JsonSyntaxError(fmt::format("broken JSON at character {}", error.byte));
    } catch (const Node::out_of_range&) { throw JsonSyntaxError("a number in the JSON is too large"); }
    JsonReader reader(root, nulls);
    visit(reader);
}
