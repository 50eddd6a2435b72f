#include "tools/layout_cases/Cases.h"

#include "engine/ui/Flex.h"

#include <fmt/format.h>
#include <fstream>
#include <memory>
#include <nlohmann/json.hpp>

using Json = nlohmann::ordered_json; // a later property beats an earlier one

namespace {

Length ReadLength(const std::string& text) {
    if (text == "auto" || text == "none") return {};
    size_t end = 0;
    float value = std::stof(text, &end);
    return text.compare(end, 1, "%") == 0 ? Length::Percent(value) : Length(value);
}

template <class T>
T ReadWord(const std::string& text, std::initializer_list<std::pair<const char*, T>> words) {
    for (auto& [word, value] : words)
        if (text == word) return value;
    throw std::invalid_argument(text);
}

FlexAlign ReadAlign(const std::string& text) {
    return ReadWord<FlexAlign>(text, {{"auto", FlexAlign::Auto},
                                      {"stretch", FlexAlign::Stretch},
                                      {"flex-start", FlexAlign::FlexStart},
                                      {"center", FlexAlign::Center},
                                      {"flex-end", FlexAlign::FlexEnd},
                                      {"space-between", FlexAlign::SpaceBetween},
                                      {"space-around", FlexAlign::SpaceAround},
                                      {"space-evenly", FlexAlign::SpaceEvenly}});
}

template <class T> void Set(Sides<T>& sides, const std::string& side, T value) {
    if (side.empty()) sides = {value, value, value, value};
    if (side == "-left") sides.left = value;
    if (side == "-top") sides.top = value;
    if (side == "-right") sides.right = value;
    if (side == "-bottom") sides.bottom = value;
}

void Read(FlexStyle& style, const std::string& name, const std::string& text) {
    static const std::pair<const char*, Length FlexStyle::*> lengths[] = {
        {"width", &FlexStyle::width},         {"height", &FlexStyle::height},
        {"min-width", &FlexStyle::minWidth},  {"min-height", &FlexStyle::minHeight},
        {"max-width", &FlexStyle::maxWidth},  {"max-height", &FlexStyle::maxHeight},
        {"flex-basis", &FlexStyle::flexBasis}};
    static const std::pair<const char*, float FlexStyle::*> numbers[] = {
        {"flex-grow", &FlexStyle::flexGrow},
        {"flex-shrink", &FlexStyle::flexShrink},
        {"aspect-ratio", &FlexStyle::aspectRatio}};
    static const std::pair<const char*, FlexAlign FlexStyle::*> aligns[] = {
        {"justify-content", &FlexStyle::justifyContent},
        {"align-items", &FlexStyle::alignItems},
        {"align-self", &FlexStyle::alignSelf},
        {"align-content", &FlexStyle::alignContent}};
    for (auto& [property, field] : lengths)
        if (name == property) style.*field = ReadLength(text);
    for (auto& [property, field] : numbers)
        if (name == property) style.*field = std::stof(text);
    for (auto& [property, field] : aligns)
        if (name == property) style.*field = ReadAlign(text);

    if (name == "display") style.hidden = text == "none";
    if (name == "position") style.absolute = text == "absolute";
    if (name == "flex-direction")
        style.flexDirection = ReadWord<FlexDirection>(text, {{"column", FlexDirection::Column},
                                                             {"column-reverse", FlexDirection::ColumnReverse},
                                                             {"row", FlexDirection::Row},
                                                             {"row-reverse", FlexDirection::RowReverse}});
    if (name == "flex-wrap")
        style.flexWrap = ReadWord<FlexWrap>(text, {{"nowrap", FlexWrap::NoWrap},
                                                   {"wrap", FlexWrap::Wrap},
                                                   {"wrap-reverse", FlexWrap::WrapReverse}});
    if (name.starts_with("margin")) Set(style.margin, name.substr(6), ReadLength(text));
    if (name.starts_with("padding")) Set(style.padding, name.substr(7), ReadLength(text));
    if (name == "border-width") Set(style.border, "", ReadLength(text).value);
    Set(style.inset, "-" + name, ReadLength(text.find_first_of("0123456789") < 2 ? text : "auto"));
}

struct Element {
    explicit Element(const Json& json) {
        FlexStyle style;
        for (auto& [name, value] : json.at("style").items()) Read(style, name, value.get<std::string>());
        node.SetStyle(style);
        std::vector<float> numbers = json.at("box");
        box = {numbers.at(0), numbers.at(1), numbers.at(2), numbers.at(3)};
        for (auto& child : json.value("children", Json::array())) {
            children.push_back(std::make_unique<Element>(child));
            node.Insert(children.back()->node);
        }
    }

    // Names the first box that lies elsewhere than the browser's, which count from the page's corner.
    std::string Difference(Vector2 parent, const std::string& path) const {
        Rect got = node.Box();
        got.x += parent.x;
        got.y += parent.y;
        if (node.Style().hidden) return {};
        for (float gap : {got.x - box.x, got.y - box.y, got.width - box.width, got.height - box.height})
            if (!(std::abs(gap) <= 0.5f))
                return fmt::format("{}: got {:.2f} {:.2f} {:.2f} {:.2f}, wanted {:.2f} {:.2f} {:.2f} {:.2f}",
                                   path, got.x, got.y, got.width, got.height, box.x, box.y, box.width,
                                   box.height);
        for (size_t i = 0; i < children.size(); i++) {
            std::string found = children[i]->Difference(got.Position(), fmt::format("{}/{}", path, i + 1));
            if (!found.empty()) return found;
        }
        return {};
    }

    FlexNode node;
    Rect box;
    std::vector<std::unique_ptr<Element>> children;
};

} // namespace

std::vector<LayoutCase> CheckLayoutCases(const std::string& file) {
    std::ifstream stream(file);
    if (!stream) throw std::runtime_error(fmt::format("{} cannot be opened.", file));
    try {
        std::vector<LayoutCase> cases;
        const Json json = Json::parse(stream);
        for (auto& tree : json.at("cases")) {
            Element root(tree);
            std::vector<FlexNode*> changed;
            Layout(root.node, std::numeric_limits<float>::infinity(), std::numeric_limits<float>::infinity(),
                   changed);
            cases.push_back(
                {tree.value("name", std::to_string(cases.size() + 1)), root.Difference({}, "root")});
        }
        return cases;
    } catch (const std::exception& error) {
        throw std::runtime_error(fmt::format("{} holds no layout cases: {}", file, error.what()));
    }
}
