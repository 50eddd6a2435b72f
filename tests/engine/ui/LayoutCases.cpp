#include "tests/engine/ui/LayoutCases.h"

#include "engine/ui/Flex.h"

#include <filesystem>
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

void Read(FlexStyle& style, const std::string& name, const std::string& text) {
    const std::pair<const char*, Length*> lengths[] = {
        {"width", &style.width},
        {"height", &style.height},
        {"min-width", &style.minWidth},
        {"min-height", &style.minHeight},
        {"max-width", &style.maxWidth},
        {"max-height", &style.maxHeight},
        {"flex-basis", &style.flexBasis},
        {"left", &style.inset.left},
        {"top", &style.inset.top},
        {"right", &style.inset.right},
        {"bottom", &style.inset.bottom},
        {"margin-left", &style.margin.left},
        {"margin-top", &style.margin.top},
        {"margin-right", &style.margin.right},
        {"margin-bottom", &style.margin.bottom},
        {"padding-left", &style.padding.left},
        {"padding-top", &style.padding.top},
        {"padding-right", &style.padding.right},
        {"padding-bottom", &style.padding.bottom},
    };
    const std::pair<const char*, float*> numbers[] = {
        {"flex-grow", &style.flexGrow},
        {"flex-shrink", &style.flexShrink},
        {"aspect-ratio", &style.aspectRatio},
    };
    const std::pair<const char*, FlexAlign*> aligns[] = {
        {"justify-content", &style.justifyContent},
        {"align-items", &style.alignItems},
        {"align-self", &style.alignSelf},
        {"align-content", &style.alignContent},
    };
    for (auto& [property, field] : lengths)
        if (name == property) *field = ReadLength(text);
    for (auto& [property, field] : numbers)
        if (name == property) *field = std::stof(text);
    for (auto& [property, field] : aligns)
        if (name == property)
            *field = ReadWord<FlexAlign>(text, {{"auto", FlexAlign::Auto},
                                                {"stretch", FlexAlign::Stretch},
                                                {"flex-start", FlexAlign::FlexStart},
                                                {"center", FlexAlign::Center},
                                                {"flex-end", FlexAlign::FlexEnd},
                                                {"space-between", FlexAlign::SpaceBetween},
                                                {"space-around", FlexAlign::SpaceAround},
                                                {"space-evenly", FlexAlign::SpaceEvenly}});
    if (name == "margin" || name == "padding")
        for (const char* side : {"-left", "-top", "-right", "-bottom"}) Read(style, name + side, text);
    if (name == "border-width") {
        float width = ReadLength(text).value;
        style.border = {width, width, width, width};
    }
    if (name == "display" && text == "none") style.display = DisplayStyle::None;
    if (name == "position" && text == "absolute") style.position = PositionStyle::Absolute;
    if (name == "flex-direction")
        style.flexDirection = ReadWord<FlexDirection>(text, {{"column", FlexDirection::Column},
                                                             {"column-reverse", FlexDirection::ColumnReverse},
                                                             {"row", FlexDirection::Row},
                                                             {"row-reverse", FlexDirection::RowReverse}});
    if (name == "flex-wrap")
        style.flexWrap = ReadWord<FlexWrap>(text, {{"nowrap", FlexWrap::NoWrap},
                                                   {"wrap", FlexWrap::Wrap},
                                                   {"wrap-reverse", FlexWrap::WrapReverse}});
}

struct Element {
    explicit Element(const Json& json) {
        FlexStyle style;
        for (auto& [name, value] : json.at("style").items()) {
            std::string text = value;
            try {
                Read(style, name, text);
            } catch (const std::logic_error&) {
                throw std::runtime_error(fmt::format("\"{}: {}\" says nothing", name, text));
            }
        }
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
        if (node.Style().IsHidden()) return {};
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
    if (!std::filesystem::is_regular_file(file) || !stream)
        throw std::runtime_error(fmt::format("{} cannot be read.", file));
    const Json json = Json::parse(stream, nullptr, false);
    const Json trees = json.is_object() ? json.value("cases", Json()) : Json();
    if (!trees.is_array() || trees.empty())
        throw std::runtime_error(fmt::format("{} holds no layout cases.", file));

    std::vector<LayoutCase> cases;
    for (const Json& tree : trees) {
        std::string number = std::to_string(cases.size() + 1);
        try {
            Element root(tree);
            std::vector<FlexNode*> changed;

            Layout(root.node, OpenSize, OpenSize, changed);
            cases.push_back({tree.value("name", number), root.Difference({}, "root")});
        } catch (const std::runtime_error& error) {
            throw std::runtime_error(fmt::format("Tree {} of {} is broken: {}.", number, file, error.what()));
        } catch (const std::exception&) {
            throw std::runtime_error(
                fmt::format("Tree {} of {} is broken: a box needs a style and four numbers.", number, file));
        }
    }
    return cases;
}
