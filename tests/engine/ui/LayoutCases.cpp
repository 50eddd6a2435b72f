#include "tests/engine/ui/LayoutCases.h"

#include "engine/ui/Properties.h"

#include <filesystem>
#include <fmt/format.h>
#include <fstream>
#include <memory>
#include <nlohmann/json.hpp>

using Json = nlohmann::ordered_json; // keeps the order, since later properties override earlier ones

namespace {

struct Tree {
    explicit Tree(const Json& json) {
        PartialStyle style;
        for (auto& [name, value] : json.at("style").items()) {
            const std::string text = value;
            if (!ReadDeclaration(name, text, style))
                throw std::runtime_error(fmt::format("\"{}: {}\" says nothing", name, text));
        }
        node.SetStyle(style.values.flex);
        std::vector<float> numbers = json.at("box");
        box = {numbers.at(0), numbers.at(1), numbers.at(2), numbers.at(3)};
        for (auto& child : json.value("children", Json::array())) {
            children.push_back(std::make_unique<Tree>(child));
            node.Insert(children.back()->node);
        }
    }

    // Names the first box that isn't where the browser put it. The browser's positions are relative to the
    // page's corner.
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
    std::vector<std::unique_ptr<Tree>> children;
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
            Tree root(tree);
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
