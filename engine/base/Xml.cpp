#include "engine/base/Xml.h"

#include "engine/base/Log.h"
#include "engine/base/Nearest.h"
#include "engine/base/Text.h"
#include "engine/base/XmlFault.h"

#include <pugixml.hpp>

#include <algorithm>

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
// Finds line numbers for positions given in order.
class LineCounter {
public:
    explicit LineCounter(std::string_view t) : text(t) {}
    int At(ptrdiff_t place) {
        for (; at < place && at < ptrdiff_t(text.size()); ++at) line += text[size_t(at)] == '\n';
        return line;
    }

private:
    std::string_view text;
    ptrdiff_t at = 0;
    int line = 1;
};

XmlElement Convert(const pugi::xml_node& node, LineCounter& lines) {
    XmlElement element;
    element.name = node.name();
    element.line = lines.At(node.offset_debug());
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
} // namespace

std::optional<XmlElement> ParseXml(std::string_view text, const std::string& file) {
    pugi::xml_document document;
    auto result =
        document.load_buffer(text.data(), text.size(), pugi::parse_default | pugi::parse_trim_pcdata);
    LineCounter lines(text);
    if (!result) {
        const XmlFault fault = XmlFault::Find(text, result);
        ReportContentError(file, lines.At(ptrdiff_t(fault.offset)), fault.message);
        return std::nullopt;
    }
    return Convert(document.document_element(), lines);
}

std::string PrintXml(const XmlElement& root) {
    pugi::xml_document document;
    Print(root, document);
    struct Writer : pugi::xml_writer {
        void write(const void* data, size_t size) override {
            text.append(static_cast<const char*>(data), size);
        }
        std::string text;
    } writer;
    document.save(writer, "    ", pugi::format_default | pugi::format_no_declaration);
    return writer.text;
}

std::optional<Color> ParseColor(std::string_view text) {
    if (!text.starts_with('#')) return std::nullopt;
    std::string digits(text.substr(1));
    if (digits.find_first_not_of("0123456789abcdefABCDEF") != std::string::npos) return std::nullopt;
    if (digits.size() == 3) digits = {digits[0], digits[0], digits[1], digits[1], digits[2], digits[2]};
    if (digits.size() == 6) digits += "ff";
    if (digits.size() != 8) return std::nullopt;
    auto channel = [&](size_t i) { return float(std::stoi(digits.substr(i * 2, 2), nullptr, 16)) / 255; };
    return Color{channel(0), channel(1), channel(2), channel(3)};
}

void XmlReader::Report(const std::string& message) { ReportContentError(file, place.element->line, message); }

const std::string& XmlReader::Text() const { return place.text ? *place.text : place.element->text; }

bool XmlReader::Enter(const char* name) {
    known.back().push_back(name);
    const XmlElement& record = *place.element;
    if (std::string_view(name) == Content) {
        way.push_back(place);
        return true;
    }
    Place found{&record, record.Attribute(name)};
    if (!found.text) {
        found.element = record.Child(name);
        for (auto& child : record.children)
            if (auto* key = child.Attribute("key"); key && *key == name) found.element = &child;
        if (!found.element) return false;
    }
    way.push_back(place);
    place = found;
    return true;
}

void XmlReader::Leave() {
    place = way.back();
    way.pop_back();
}

void XmlReader::Value(bool& value) {
    std::string text = LowerAscii(Text());
    if (text == "true" || text == "false")
        value = text == "true";
    else
        Report("expected true or false, found '" + Text() + "'");
}

void XmlReader::Value(int64_t& value) {
    if (!ParseNumber(Text(), value)) Report("expected a whole number, found '" + Text() + "'");
}

void XmlReader::Value(double& value) {
    double number;
    if (ParseNumber(Text(), number))
        value = number;
    else
        Report("expected a number, found '" + Text() + "'");
}

void XmlReader::Value(std::string& value) { value = Text(); }

void XmlReader::Value(int32_t& value, const EnumNames& names) {
    if (auto found = names.Find(Text())) return void(value = *found);
    if (int64_t number; ParseNumber(Text(), number)) return void(value = int32_t(number));
    std::vector<std::string> all;
    for (auto& member : names.All()) all.emplace_back(member.name);
    Report("there is no '" + Text() + "' here" + ButNearest(Text(), all));
}

void XmlReader::Numbers(std::span<float> numbers, const char* letters) {
    if (std::string_view(letters) == "rgba")
        if (auto color = ParseColor(Text())) {
            std::copy_n(&color->r, 4, numbers.begin());
            return;
        }
    auto words = Words(Text());
    std::vector<float> read;
    for (auto word : words)
        if (double number; ParseNumber(word, number)) read.push_back(float(number));
    if (words.empty() || read.size() != words.size() || read.size() > numbers.size())
        Report("expected numbers for " + std::string(letters) + ", found '" + Text() + "'");
    else
        std::copy(read.begin(), read.end(), numbers.begin());
}

void XmlReader::Json(std::string& text) { text = Text(); }

void XmlReader::Record(const std::function<void()>& fields) {
    if (place.text) return Report("expected an element, found '" + *place.text + "'");
    known.emplace_back();
    fields();
    std::vector<std::string> asked = std::move(known.back());
    known.pop_back();
    auto unknown = [&](const std::string& name) {
        return name != "key" && std::find(asked.begin(), asked.end(), name) == asked.end();
    };
    for (auto& attribute : place.element->attributes)
        if (unknown(attribute.first))
            Report("'" + place.element->name + "' has no '" + attribute.first + "'" +
                   ButNearest(attribute.first, asked));
    for (auto& child : place.element->children)
        if (unknown(Content) && unknown(child.name) && !child.Attribute("key"))
            ReportContentError(file, child.line,
                               "'" + place.element->name + "' has no '" + child.name + "'" +
                                   ButNearest(child.name, asked));
}

void XmlReader::List(size_t, const std::function<void(size_t)>& entry) {
    way.push_back(place);
    size_t index = 0;
    if (place.text) {
        for (auto word : Words(*place.text)) {
            std::string text(word);
            place.text = &text;
            entry(index++);
        }
    } else {
        for (auto& child : way.back().element->children) {
            place = {&child, nullptr};
            entry(index++);
        }
    }
    Leave();
}

std::vector<std::string> XmlReader::Names() {
    std::vector<std::string> names;
    for (auto& attribute : place.element->attributes)
        if (attribute.first != "key") names.push_back(attribute.first);
    for (auto& child : place.element->children) {
        auto* key = child.Attribute("key");
        names.push_back(key ? *key : child.name);
    }
    return names;
}

Kept* XmlReader::Find(const std::string& name) {
    Kept* found = finder ? finder(name) : nullptr;
    return found ? found : Archive::Find(name);
}
