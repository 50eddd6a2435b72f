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

const std::map<std::string, Names, std::less<>> ofFilmsAndFigures{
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
    Check(const std::filesystem::path& f, const std::string& t)
        : file(f), text(t), hasPalette(exists(FindInContent(file, "Styles/Palette.css"))) {}

private:
    const std::filesystem::path& file;
    const std::string& text;
    const bool hasPalette;

    bool for_each(pugi::xml_node& node) override {
        const std::string_view around = node.parent().name(), name = node.name();
        if (node.type() != pugi::node_element || around == "move") return true;
        const auto special = ofFilmsAndFigures.find(name);
        const bool isSpecial = special != ofFilmsAndFigures.end();
        if (!isSpecial) Find(node, "there is no element", name, elements);
        for (auto attribute : node.attributes())
            Find(node, fmt::format("<{}> has no", name), attribute.name(),
                 isSpecial ? special->second : attributes);
        if (hasPalette) CheckColors(node);
        return true;
    }

    void Find(pugi::xml_node at, std::string_view fault, std::string_view name, const Names& known) const {
        if (!known.contains(name))
            Fail(at, fmt::format("{} '{}'{}", fault, name, ButNearest(name, {known.begin(), known.end()})));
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
