#include "engine/base/Xml.h"

#include "engine/base/Log.h"
#include "engine/base/Nearest.h"
#include "engine/base/Text.h"
#include "engine/base/XmlFault.h"

#include <pugixml.hpp>

#include <algorithm>
#include <ranges>

const std::string* XmlElement::Attribute(std::string_view attribute) const {
    for (auto& [key, value] : attributes)
        if (key == attribute) return &value;
    return nullptr;
}

const XmlElement* XmlElement::Child(std::string_view child) const {
    for (auto& element : children)
        if (element.name == child) return &element;
    return nullptr;
}

void ReportContentError(const std::string& file, int line, const std::string& message) {
    Log::Error("{}:{}: {}", file, line, message);
}

namespace {
// Finds the line of one position after another. It only reads the text once, so they must be in order.
class LineCounter {
public:
    explicit LineCounter(std::string_view t) : text(t) {}
    int AdvanceTo(ptrdiff_t position) {
        const ptrdiff_t end = std::min(position, ptrdiff_t(text.size()));
        for (; counted < end; ++counted)
            if (text[size_t(counted)] == '\n') ++line;
        return line;
    }

private:
    std::string_view text;
    ptrdiff_t counted = 0; // characters
    int line = 1;
};

XmlElement Convert(const pugi::xml_node& node, LineCounter& lines) {
    XmlElement element;
    element.name = node.name();
    element.line = lines.AdvanceTo(node.offset_debug());
    for (auto& attribute : node.attributes())
        element.attributes.emplace_back(attribute.name(), attribute.value());
    for (auto& child : node.children())
        if (child.type() == pugi::node_element)
            element.children.push_back(Convert(child, lines));
        else
            element.text += child.value();
    return element;
}

void Print(const XmlElement& element, pugi::xml_node parent) {
    auto node = parent.append_child(element.name.c_str());
    for (auto& [name, value] : element.attributes) node.append_attribute(name.c_str()) = value.c_str();
    if (!element.text.empty()) node.text() = element.text.c_str();
    for (auto& child : element.children) Print(child, node);
}

struct TextWriter : pugi::xml_writer {
    void write(const void* data, size_t size) override { text.append(static_cast<const char*>(data), size); }
    std::string text;
};

// The numbers in a text such as "1 0.5"; none if it contains anything else.
std::vector<float> NumbersIn(std::string_view text) {
    std::vector<float> numbers;
    for (auto word : Words(text)) {
        double number = 0;
        if (!ParseNumber(word, number)) return {};
        numbers.push_back(float(number));
    }
    return numbers;
}
} // namespace

std::optional<XmlElement> ParseXml(std::string_view text, const std::string& file) {
    pugi::xml_document document;
    auto result =
        document.load_buffer(text.data(), text.size(), pugi::parse_default | pugi::parse_trim_pcdata);
    LineCounter lines(text);
    if (!result) {
        const XmlFault fault = XmlFault::Find(text, result);
        ReportContentError(file, lines.AdvanceTo(ptrdiff_t(fault.offset)), fault.message);
        return std::nullopt;
    }
    return Convert(document.document_element(), lines);
}

std::string PrintXml(const XmlElement& root) {
    pugi::xml_document document;
    Print(root, document);
    TextWriter writer;
    document.save(writer, "    ", pugi::format_default | pugi::format_no_declaration);
    return writer.text;
}

std::optional<Color> ParseColor(std::string_view text) {
    if (!text.starts_with('#')) return std::nullopt;
    std::string digits(text.substr(1));
    if (digits.find_first_not_of("0123456789abcdefABCDEF") != std::string::npos) return std::nullopt;
    if (digits.size() == 3) // "#abc" is short for "#aabbcc"
        digits = {digits[0], digits[0], digits[1], digits[1], digits[2], digits[2]};
    if (digits.size() == 6) digits += "ff"; // opaque
    if (digits.size() != 8) return std::nullopt;
    auto channel = [&](size_t i) { return float(std::stoi(digits.substr(i * 2, 2), nullptr, 16)) / 255; };
    return Color{channel(0), channel(1), channel(2), channel(3)};
}

void XmlReader::Report(const std::string& message) {
    ReportContentError(file, current.element->line, message);
}

const std::string& XmlReader::Text() const { return current.text ? *current.text : current.element->text; }

bool XmlReader::Enter(const char* name) {
    // The name is noted even if the element has no such field: if it has a misspelled one instead,
    // ReportUnknownFields suggests this name.
    fieldNames.back().push_back(name);
    const std::optional<Node> field = FindField(name);
    if (!field) return false;
    parents.push_back(current);
    current = *field;
    return true;
}

void XmlReader::Leave() {
    current = parents.back();
    parents.pop_back();
}

std::optional<XmlReader::Node> XmlReader::FindField(std::string_view name) const {
    if (name == Content) return current;
    const XmlElement& record = *current.element;
    if (const std::string* attribute = record.Attribute(name)) return Node{&record, attribute};
    // The entries of a map are named by their keys. If two have the same key, the last one counts.
    for (auto& child : std::views::reverse(record.children)) {
        const std::string* key = child.Attribute("key");
        if (key && *key == name) return Node{&child, nullptr};
    }
    const XmlElement* child = record.Child(name);
    return child ? std::optional(Node{child, nullptr}) : std::nullopt;
}

void XmlReader::Value(bool& value) {
    const std::string text = LowerAscii(Text());
    if (text == "true")
        value = true;
    else if (text == "false")
        value = false;
    else
        Report("expected true or false, found '" + Text() + "'");
}

void XmlReader::Value(int64_t& value) {
    if (!ParseNumber(Text(), value)) Report("expected a whole number, found '" + Text() + "'");
}

void XmlReader::Value(double& value) {
    if (!ParseNumber(Text(), value)) Report("expected a number, found '" + Text() + "'");
}

void XmlReader::Value(std::string& value) { value = Text(); }

void XmlReader::Value(int32_t& value, const EnumNames& names) {
    if (const auto found = names.Find(Text())) {
        value = *found;
        return;
    }
    int64_t number = 0;
    if (ParseNumber(Text(), number)) {
        value = int32_t(number);
        return;
    }
    std::vector<std::string> known;
    for (auto& member : names.All()) known.emplace_back(member.name);
    Report("there is no '" + Text() + "' here" + NearestNameHint(Text(), known));
}

void XmlReader::Numbers(std::span<float> numbers, const char* letters) {
    const bool isColor = std::string_view(letters) == "rgba";
    if (isColor) {
        if (const auto color = ParseColor(Text())) { // written as "#RRGGBB" instead of numbers
            std::copy_n(&color->r, 4, numbers.begin());
            return;
        }
    }
    const std::vector<float> given = NumbersIn(Text());
    const bool canUse = !given.empty() && given.size() <= numbers.size(); // the rest keep their values
    if (canUse)
        std::copy(given.begin(), given.end(), numbers.begin());
    else
        Report("expected numbers for " + std::string(letters) + ", found '" + Text() + "'");
}

void XmlReader::Json(std::string& text) { text = Text(); }

void XmlReader::Record(const std::function<void()>& fields) {
    if (current.text) {
        Report("expected an element, found '" + *current.text + "'");
        return;
    }
    fieldNames.emplace_back();
    fields(); // Enter adds the name of each field to the new list
    const std::vector<std::string> ownFieldNames = std::move(fieldNames.back());
    fieldNames.pop_back();
    ReportUnknownFields(ownFieldNames);
}

void XmlReader::ReportUnknownFields(const std::vector<std::string>& known) {
    const XmlElement& record = *current.element;
    const auto isKnown = [&](std::string_view name) {
        const bool isMapKey = name == "key"; // names the record itself, if it's in a map
        return isMapKey || std::ranges::find(known, name) != known.end();
    };
    const auto messageFor = [&](const std::string& name) {
        return "'" + record.name + "' has no '" + name + "'" + NearestNameHint(name, known);
    };
    for (auto& [name, value] : record.attributes)
        if (!isKnown(name)) Report(messageFor(name));
    const bool readsWholeElement = isKnown(Content); // with all children, whatever their names
    if (readsWholeElement) return;
    for (auto& child : record.children) {
        const bool isMapEntry = child.Attribute("key") != nullptr;
        if (!isMapEntry && !isKnown(child.name)) ReportContentError(file, child.line, messageFor(child.name));
    }
}

void XmlReader::List(size_t, const std::function<void(size_t)>& entry) {
    const Node list = current;
    size_t index = 0;
    if (list.text) { // an attribute, in which each word is an entry
        for (auto word : Words(*list.text)) {
            const std::string text(word);
            current = {list.element, &text};
            entry(index);
            ++index;
        }
    } else {
        for (auto& child : list.element->children) {
            current = {&child, nullptr};
            entry(index);
            ++index;
        }
    }
    current = list;
}

std::vector<std::string> XmlReader::Names() {
    std::vector<std::string> names;
    for (auto& [name, value] : current.element->attributes)
        if (name != "key") names.push_back(name);
    for (auto& child : current.element->children) {
        const std::string* key = child.Attribute("key");
        names.push_back(key ? *key : child.name);
    }
    return names;
}

Kept* XmlReader::Find(const std::string& name) {
    Kept* found = finder ? finder(name) : nullptr;
    return found ? found : Archive::Find(name);
}
