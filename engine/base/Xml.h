// XML: the format of authored files: scenes, object templates, layouts and data.
//
// Attributes are simple fields, or lists of words ("cat sat mat") or points ("1 0.5"). A child element named
// after a field holds that field. Inside lists, an element's name is the entry's type. A record can also read
// its own element as a list or text, under the name Content.
#pragma once

#include "engine/base/Fields.h"

struct XmlElement {
    std::string name;
    std::vector<std::pair<std::string, std::string>> attributes;
    std::vector<XmlElement> children;
    std::string text;
    int line = 0;

    // The attribute's value, or null.
    const std::string* Attribute(std::string_view attribute) const;
    const XmlElement* Child(std::string_view child) const;
};

// If the XML is broken, reports where and returns nothing.
std::optional<XmlElement> ParseXml(std::string_view text, const std::string& file);
std::string PrintXml(const XmlElement& root);

// Logs "file:line: message" as an error. All errors in authored files are reported this way.
void ReportContentError(const std::string& file, int line, const std::string& message);

// "#RGB", "#RRGGBB" or "#RRGGBBAA".
std::optional<Color> ParseColor(std::string_view text);

// Reads an element into fields. Errors are reported with their line and skipped.
class XmlReader : public Archive {
public:
    XmlReader(const XmlElement& root, std::string file) : current{&root, nullptr}, file(std::move(file)) {}

    // Finds the document's objects by name.
    using Finder = std::function<Kept*(const std::string& name)>;
    void SetFinder(Finder f) { finder = std::move(f); }

    bool IsReading() const override { return true; }
    bool Enter(const char* name) override;
    void Leave() override;
    void Value(bool& value) override;
    void Value(int64_t& value) override;
    void Value(double& value) override;
    void Value(std::string& value) override;
    void Value(int32_t& value, const EnumNames& names) override;
    void Numbers(std::span<float> numbers, const char* letters) override;
    bool Null() override { return false; }
    void Json(std::string& text) override;
    void Record(const std::function<void()>& fields) override;
    void List(size_t size, const std::function<void(size_t)>& entry) override;
    std::vector<std::string> Names() override;
    std::string Type() override { return current.text ? std::string() : current.element->name; }
    Kept* Find(const std::string& name) override;
    void Report(const std::string& message) override;

private:
    struct Node {
        const XmlElement* element; // contains the value
        const std::string* text;   // the value itself, if it's an attribute or a word in one
    };
    const std::string& Text() const;
    std::optional<Node> FindField(std::string_view name) const;
    void ReportUnknownFields(const std::vector<std::string>& known);

    Node current;
    std::vector<Node> parents;
    std::vector<std::vector<std::string>> fieldNames = {{}}; // the names that each open record has asked for
    std::string file;
    Finder finder;
};

template <class T> void FromXml(const XmlElement& root, const std::string& file, T& value) {
    XmlReader reader(root, file);
    Field<T>::Visit(reader, value);
}
