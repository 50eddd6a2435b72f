#include "tools/content_build/PictureCheck.h"
#include "engine/base/Nearest.h"
#include "engine/base/Text.h"
#include "tools/content_build/Job.h"
#include "tools/content_build/Variables.h"
#include <fmt/format.h>
#include <functional>
#include <map>
#include <set>

namespace {

using Names = std::set<std::string, std::less<>>;
Names NamesIn(std::string_view text) {
    const auto words = Words(text);
    return {words.begin(), words.end()};
}

// Elements of films and figures, with their attributes.
const std::map<std::string, Names, std::less<>> specialElements{
    {"say", NamesIn("id after at by")},
    {"look", NamesIn("name style")},
    {"move", NamesIn("name on during loops seconds stays then")}, // its children are named after parts
};
const Names elements = NamesIn(
    "say look move svg g defs symbol use path rect circle ellipse line polyline polygon text tspan image "
    "clipPath mask pattern linearGradient radialGradient stop filter feTurbulence feDisplacementMap "
    "feColorMatrix feComposite feGaussianBlur feOffset feMerge feMergeNode feFlood feBlend title desc");
const Names attributes = NamesIn(
    "id class style href xlink:href xmlns xmlns:xlink version viewBox preserveAspectRatio transform x y "
    "width height dx dy d r rx ry cx cy x1 y1 x2 y2 fx fy points offset fill fill-rule fill-opacity stroke "
    "stroke-width stroke-linecap stroke-linejoin stroke-miterlimit stroke-dasharray stroke-dashoffset "
    "stroke-opacity opacity visibility display color clip-path clip-rule clipPathUnits mask maskUnits "
    "filter filterUnits color-interpolation-filters font-family font-size font-weight font-style "
    "text-anchor dominant-baseline letter-spacing textLength lengthAdjust xml:space stop-color stop-opacity "
    "gradientUnits gradientTransform spreadMethod patternUnits patternTransform in in2 result type values "
    "operator k1 k2 k3 k4 scale seed baseFrequency numOctaves xChannelSelector yChannelSelector "
    "stdDeviation flood-color flood-opacity mode data-scale data-show data-seconds data-sound data-part "
    "data-mood data-if data-on data-colour data-tells data-prop");

class Check : public pugi::xml_tree_walker {
public:
    Check(const std::filesystem::path& checkedFile, const std::string& content)
        : file(checkedFile), text(content), hasPalette(exists(FindInContent(file, "Styles/Palette.css"))) {}

private:
    const std::filesystem::path& file;
    const std::string& text;
    const bool hasPalette;

    bool for_each(pugi::xml_node& node) override {
        const std::string_view parent = node.parent().name(), name = node.name();
        // The children of <move> are named after a figure's parts, and MakeMoves checks them.
        if (node.type() != pugi::node_element || parent == "move") return true;
        const auto special = specialElements.find(name);
        const bool isSpecial = special != specialElements.end();
        if (!isSpecial) CheckName(name, elements, node, "there is no element");
        const Names& knownAttributes = isSpecial ? special->second : attributes;
        for (auto attribute : node.attributes())
            CheckName(attribute.name(), knownAttributes, node, fmt::format("<{}> has no", name));
        if (hasPalette) CheckColors(node);
        return true;
    }

    void CheckName(std::string_view name, const Names& known, pugi::xml_node node,
                   std::string_view messageStart) const {
        if (known.contains(name)) return;
        Fail(node, fmt::format("{} '{}'{}", messageStart, name,
                               NearestNameHint(name, {known.begin(), known.end()})));
    }

    void CheckColors(pugi::xml_node at) const {
        const auto check = [&](std::string_view color) {
            if (color.starts_with('#') || color.starts_with("rgb"))
                Fail(at, fmt::format(
                             "{} isn't one of the app's colors, such as var(--sun): see Styles/Palette.css",
                             color));
        };
        for (const char* painted : {"fill", "stroke", "stop-color"}) check(at.attribute(painted).value());
        EachVariable(at.attribute("style").value(), [&](auto, auto value) { check(value); });
    }

    [[noreturn]] void Fail(pugi::xml_node at, const std::string& fault) const {
        throw Broken(file, text, size_t(at.offset_debug()), fault);
    }
};

} // namespace

void CheckPicture(const std::filesystem::path& file, const std::string& text, pugi::xml_node drawing) {
    Check check(file, text);
    drawing.traverse(check);
}
