#include "engine/ui/Properties.h"

#include "engine/base/Maths.h"
#include "engine/base/Text.h"
#include "engine/base/Xml.h"
#include "engine/draw/Picture.h"

#include <optional>

namespace {

// --- Reading values ---

// A number followed by its unit.
std::optional<float> Number(std::string_view text, std::string_view unit) {
    double number;
    if (text.ends_with(unit) && ParseNumber(text.substr(0, text.size() - unit.size()), number))
        return float(number);
    if (ParseNumber(text, number) && number == 0) return 0.f; // 0 needs no unit
    return std::nullopt;
}

// Splits at a character, except inside parentheses.
std::vector<std::string_view> SplitOutside(std::string_view text, char at) {
    std::vector<std::string_view> parts;
    int depth = 0;
    for (size_t begin = 0, i = 0; i <= text.size(); ++i) {
        if (i < text.size()) {
            depth += (text[i] == '(') - (text[i] == ')');
            if (text[i] != at || depth > 0) continue;
        }
        if (auto part = Trim(text.substr(begin, i - begin)); !part.empty()) parts.push_back(part);
        begin = i + 1;
    }
    return parts;
}

// The text inside the parentheses of "name(...)".
std::optional<std::string_view> Arguments(std::string_view text, std::string_view name) {
    if (!text.starts_with(name) || !text.substr(name.size()).starts_with('(') || !text.ends_with(')'))
        return std::nullopt;
    return text.substr(name.size() + 1, text.size() - name.size() - 2);
}

template <class T>
bool ReadWord(std::string_view text, T& value, std::initializer_list<std::pair<std::string_view, T>> words) {
    for (auto& [word, meaning] : words)
        if (word == text) return value = meaning, true;
    return false;
}

bool Read(std::string_view text, DisplayStyle& value) {
    return ReadWord(text, value, {{"flex", DisplayStyle::Flex}, {"none", DisplayStyle::None}});
}
bool Read(std::string_view text, PositionStyle& value) {
    return ReadWord(text, value,
                    {{"relative", PositionStyle::Relative}, {"absolute", PositionStyle::Absolute}});
}
bool Read(std::string_view text, OverflowStyle& value) {
    return ReadWord(text, value, {{"visible", OverflowStyle::Visible}, {"hidden", OverflowStyle::Hidden}});
}
bool Read(std::string_view text, FlexDirection& value) {
    return ReadWord(text, value,
                    {{"column", FlexDirection::Column},
                     {"column-reverse", FlexDirection::ColumnReverse},
                     {"row", FlexDirection::Row},
                     {"row-reverse", FlexDirection::RowReverse}});
}
bool Read(std::string_view text, FlexWrap& value) {
    return ReadWord(
        text, value,
        {{"nowrap", FlexWrap::NoWrap}, {"wrap", FlexWrap::Wrap}, {"wrap-reverse", FlexWrap::WrapReverse}});
}
bool Read(std::string_view text, FlexAlign& value) {
    return ReadWord(text, value,
                    {{"auto", FlexAlign::Auto},
                     {"stretch", FlexAlign::Stretch},
                     {"flex-start", FlexAlign::FlexStart},
                     {"center", FlexAlign::Center},
                     {"flex-end", FlexAlign::FlexEnd},
                     {"space-between", FlexAlign::SpaceBetween},
                     {"space-around", FlexAlign::SpaceAround},
                     {"space-evenly", FlexAlign::SpaceEvenly}});
}
bool Read(std::string_view text, PictureFit& value) {
    return ReadWord(
        text, value,
        {{"100% 100%", PictureFit::Stretch}, {"cover", PictureFit::Cover}, {"contain", PictureFit::Contain}});
}
bool Read(std::string_view text, FontWeight& value) {
    return ReadWord(text, value,
                    {{"normal", FontWeight::Normal},
                     {"bold", FontWeight::Bold},
                     {"400", FontWeight::Normal},
                     {"700", FontWeight::Bold}});
}
bool Read(std::string_view text, TextAlign& value) {
    return ReadWord(text, value,
                    {{"left", TextAlign::Left}, {"center", TextAlign::Center}, {"right", TextAlign::Right}});
}
bool Read(std::string_view text, WhiteSpace& value) {
    return ReadWord(text, value, {{"normal", WhiteSpace::Normal}, {"nowrap", WhiteSpace::NoWrap}});
}

bool Read(std::string_view text, Length& value) {
    if (text == "auto" || text == "none") return value = Length(), true;
    if (auto points = Number(text, "px")) return value = *points, true;
    auto percent = Number(text, "%");
    if (percent) value = Length::Percent(*percent);
    return percent.has_value();
}

bool Read(std::string_view text, Color& value) {
    if (ReadWord(text, value,
                 {{"transparent", Color::Clear()}, {"white", Color::White()}, {"black", Color{0, 0, 0, 1}}}))
        return true;
    if (auto color = ParseColor(text)) return value = *color, true;
    auto arguments = Arguments(text, "rgba");
    if (!arguments) arguments = Arguments(text, "rgb");
    if (!arguments) return false;
    auto parts = SplitOutside(*arguments, ',');
    float channels[] = {0, 0, 0, 1};
    if (parts.size() != 3 && parts.size() != 4) return false;
    for (size_t i = 0; i < parts.size(); ++i) {
        auto number = Number(parts[i], "");
        if (!number) return false;
        channels[i] = i < 3 ? *number / 255 : *number;
    }
    return value = {channels[0], channels[1], channels[2], channels[3]}, true;
}

// URLs have already been turned into resource paths by SheetReader.
bool Read(std::string_view text, Sprite& value) {
    if (text == "none") return value = Sprite(), true;
    auto path = Arguments(text, "url");
    auto picture = path ? Resources::Load<Picture>(std::string(*path)) : nullptr;
    if (picture) value = Sprite(picture.Shared());
    return bool(picture);
}

bool Read(std::string_view text, Translation& value) {
    auto parts = SplitOutside(text, ' ');
    Translation read;
    if (parts.empty() || parts.size() > 2 || !Read(parts[0], read.x) || !Read(parts.back(), read.y))
        return false;
    if (read.x.IsAuto() || read.y.IsAuto()) return false;
    if (parts.size() == 1) read.y = 0;
    return value = read, true;
}

bool Read(std::string_view text, Magnification& value) {
    auto parts = SplitOutside(text, ' ');
    if (parts.empty() || parts.size() > 2) return false;
    auto x = Number(parts[0], ""), y = Number(parts.back(), "");
    if (x && y) value = {*x, *y};
    return x && y;
}

bool ReadTime(std::string_view text, float& value) {
    auto time = Number(text, "ms");
    if (auto seconds = time ? std::nullopt : Number(text, "s")) time = *seconds * 1000;
    if (time) value = *time;
    return time.has_value();
}

// Accepts CSS names and tween names, such as OutBack.
bool ReadEase(std::string_view text, Ease& value) {
    if (auto kind = FindEnum<Ease::Kind>(text)) return value = *kind, true;
    if (ReadWord(text, value,
                 {{"ease", DefaultEase},
                  {"ease-in", Ease::Handles{{0.42f, 0}, {1, 1}}},
                  {"ease-out", Ease::Handles{{0, 0}, {0.58f, 1}}},
                  {"ease-in-out", Ease::Handles{{0.42f, 0}, {0.58f, 1}}}}))
        return true;
    auto arguments = Arguments(text, "cubic-bezier");
    auto parts = arguments ? SplitOutside(*arguments, ',') : std::vector<std::string_view>();
    if (parts.size() != 4) return false;
    float numbers[4];
    for (size_t i = 0; i < 4; ++i) {
        auto number = Number(parts[i], "");
        if (!number || (i % 2 == 0 && (*number < 0 || *number > 1))) return false;
        numbers[i] = *number;
    }
    return value = Ease::Handles{{numbers[0], numbers[1]}, {numbers[2], numbers[3]}}, true;
}

bool ReadProperties(std::string_view text, PropertySet& value) {
    value = text == "all" ? PropertySet().set() : PropertiesNamed(text);
    return value.any() || text == "none";
}

template <class T>
bool ReadList(std::string_view text, std::vector<T>& list, bool (*read)(std::string_view, T&)) {
    std::vector<T> values;
    for (auto part : SplitOutside(text, ',')) {
        if (!read(part, values.emplace_back())) return false;
    }
    return list = std::move(values), true;
}
bool Read(std::string_view text, std::vector<float>& list) { return ReadList(text, list, &ReadTime); }
bool Read(std::string_view text, std::vector<PropertySet>& list) {
    return ReadList(text, list, &ReadProperties);
}
bool Read(std::string_view text, std::vector<Ease>& list) { return ReadList(text, list, &ReadEase); }

template <Property property> bool ReadProperty(ElementStyle& style, std::string_view text) {
    auto& value = PlaceOf<property>::In(style);
    if constexpr (property == Property::aspectRatio) {
        auto parts = Split(text, '/');
        auto width = Number(Trim(parts[0]), ""), height = Number(Trim(parts.back()), "");
        if (text == "auto") return value = 0, true;
        if (!width || !height || *height <= 0 || parts.size() > 2) return false;
        return value = parts.size() == 2 ? *width / *height : *width, true;
    } else if constexpr (std::is_same_v<typename PlaceOf<property>::Type, float>) {
        constexpr bool plain = property == Property::opacity || property == Property::flexGrow ||
                               property == Property::flexShrink;
        auto number = Number(text, plain ? "" : property == Property::rotate ? "deg" : "px");
        if (number) value = *number;
        return number.has_value();
    } else {
        return Read(text, value);
    }
}

// --- Mixing values, for transitions ---

template <class T> bool Mix(T*, const T&, const T&, float) { return false; } // can't be mixed

bool Mix(float* shown, float from, float to, float share) {
    if (shown) *shown = LerpUnclamped(from, to, share);
    return true;
}
// Points and percentages can't be mixed unless one of them is 0.
bool Mix(Length* shown, const Length& from, const Length& to, float share) {
    if (from.IsAuto() || to.IsAuto()) return false;
    if (from.unit != to.unit && from.value != 0 && to.value != 0) return false;
    if (!shown) return true;
    shown->unit = from.value != 0 ? from.unit : to.unit;
    return Mix(&shown->value, from.value, to.value, share);
}
bool Mix(Translation* shown, const Translation& from, const Translation& to, float share) {
    return Mix(shown ? &shown->x : nullptr, from.x, to.x, share) &&
           Mix(shown ? &shown->y : nullptr, from.y, to.y, share);
}
bool Mix(Magnification* shown, const Magnification& from, const Magnification& to, float share) {
    return Mix(shown ? &shown->x : nullptr, from.x, to.x, share) &&
           Mix(shown ? &shown->y : nullptr, from.y, to.y, share);
}
// Weighted by alpha, so that a color fades to transparent without turning dark.
bool Mix(Color* shown, const Color& from, const Color& to, float share) {
    if (!shown) return true;
    float alpha = LerpUnclamped(from.a, to.a, share);
    if (alpha <= 0) return *shown = to.WithAlpha(0), true;
    *shown = LerpUnclamped(from * from.a, to * to.a, share) * (1 / alpha);
    shown->a = std::min(alpha, 1.f);
    return true;
}

// --- The property table ---

// Turns "marginLeft" into "margin-left".
std::string Hyphenated(std::string_view name) {
    std::string hyphenated;
    for (char c : name) {
        if (c >= 'A' && c <= 'Z') hyphenated += '-';
        hyphenated += char(c >= 'A' && c <= 'Z' ? c + 32 : c);
    }
    return hyphenated;
}

template <Property property> PropertyKind Describe(const char* name) {
    using Place = PlaceOf<property>;
    return {Hyphenated(name),
            [](ElementStyle& to, const ElementStyle& from) { Place::In(to) = Place::In(from); },
            [](const ElementStyle& a, const ElementStyle& b) { return Place::In(a) == Place::In(b); },
            [](ElementStyle* shown, const ElementStyle& from, const ElementStyle& to, float share) {
                return Mix(shown ? &Place::In(*shown) : nullptr, Place::In(from), Place::In(to), share);
            },
            &ReadProperty<property>};
}

#define DESCRIBE_PROPERTY(name, place) Describe<Property::name>(#name),
const std::array<PropertyKind, size_t(Property::Count)>& All() {
    static const std::array<PropertyKind, size_t(Property::Count)> all{STYLE_PROPERTIES(DESCRIBE_PROPERTY)};
    return all;
}
#undef DESCRIBE_PROPERTY

// Shorthands for the four sides or corners, in CSS order.
struct Four {
    std::string_view name;
    Property parts[4];
};
using enum Property;
const Four fours[] = {
    {"margin", {marginTop, marginRight, marginBottom, marginLeft}},
    {"padding", {paddingTop, paddingRight, paddingBottom, paddingLeft}},
    {"inset", {top, right, bottom, left}},
    {"border-width", {borderTopWidth, borderRightWidth, borderBottomWidth, borderLeftWidth}},
    {"border-color", {borderTopColor, borderRightColor, borderBottomColor, borderLeftColor}},
    {"border-radius",
     {borderTopLeftRadius, borderTopRightRadius, borderBottomRightRadius, borderBottomLeftRadius}},
};

const PropertySet NeverNegative =
    PropertiesNamed({"width", "height", "min-width", "min-height", "max-width", "max-height", "aspect-ratio",
                     "padding", "border-width", "border-radius", "flex", "font-size", "transition-duration"});

bool ReadProperty(Property property, std::string_view text, PartialStyle& into) {
    if (text.starts_with('-') && NeverNegative[size_t(property)]) return false;
    if (!KindOf(property).read(into.values, text)) return false;
    into.set.set(size_t(property));
    return true;
}

// One value for all, or one for top and bottom and one for the sides, and so on.
bool ReadFour(const Four& four, std::string_view text, PartialStyle& into) {
    auto parts = SplitOutside(text, ' ');
    if (parts.empty() || parts.size() > 4) return false;
    for (size_t i = 0; i < 4; ++i) {
        size_t part = i < parts.size() ? i : i == 3 && parts.size() > 1 ? 1 : 0;
        if (!ReadProperty(four.parts[i], parts[part], into)) return false;
    }
    return true;
}

// flex: GROW [SHRINK] [BASIS]
bool ReadFlex(std::string_view text, PartialStyle& into) {
    auto parts = SplitOutside(text == "none" ? "0 0 auto" : text == "auto" ? "1 1 auto" : text, ' ');
    if (parts.empty() || parts.size() > 3) return false;
    if (parts.size() == 1) parts.push_back("1");
    if (!Number(parts[1], "")) parts.insert(parts.begin() + 1, "1");
    if (parts.size() == 2) parts.push_back("0%"); // means the content's size if the container's size is open
    return parts.size() == 3 && ReadProperty(flexGrow, parts[0], into) &&
           ReadProperty(flexShrink, parts[1], into) && ReadProperty(flexBasis, parts[2], into);
}

// transition: PROPERTY DURATION [EASE] [DELAY], …
bool ReadTransition(std::string_view text, PartialStyle& into) {
    ElementStyle& style = into.values;
    style.transitionProperty.clear(), style.transitionDuration.clear();
    style.transitionDelay.clear(), style.transitionTimingFunction.clear();
    for (auto entry : SplitOutside(text, ',')) {
        PropertySet properties = PropertySet().set();
        Ease ease = DefaultEase;
        float times[2] = {0, 0};
        int timesRead = 0;
        for (auto part : SplitOutside(entry, ' ')) {
            if (timesRead < 2 && ReadTime(part, times[timesRead]))
                ++timesRead;
            else if (!ReadEase(part, ease) && !ReadProperties(part, properties))
                return false;
        }
        style.transitionProperty.push_back(properties);
        style.transitionDuration.push_back(times[0]);
        style.transitionDelay.push_back(times[1]);
        style.transitionTimingFunction.push_back(ease);
    }
    for (Property part : {transitionProperty, transitionDuration, transitionDelay, transitionTimingFunction})
        into.set.set(size_t(part));
    return true;
}

} // namespace

const PropertyKind& KindOf(Property property) { return All()[size_t(property)]; }

const ElementStyle& InitialStyle() {
    static const ElementStyle initial;
    return initial;
}

TextStyle ForLayout(const TextLook& look) {
    // Lists all members, so adding one won't compile until it's handled here.
    const auto& [fontSize, weight, align, whiteSpace, color] = look;
    return {.size = fontSize,
            .bold = weight == FontWeight::Bold,
            .wraps = whiteSpace == WhiteSpace::Normal,
            .align = align};
}

PropertySet PropertiesNamed(std::string_view name) {
    PropertySet found;
    for (size_t i = 0; i < All().size(); ++i)
        if (All()[i].name == name) found.set(i);
    for (const Four& four : fours)
        if (four.name == name)
            for (Property part : four.parts) found.set(size_t(part));
    if (name == "flex") found.set(size_t(flexGrow)).set(size_t(flexShrink)).set(size_t(flexBasis));
    if (name == "transition") found.set(size_t(transitionProperty));
    return found;
}

PropertySet PropertiesNamed(std::initializer_list<std::string_view> names) {
    PropertySet found;
    for (auto name : names) found |= PropertiesNamed(name);
    return found;
}

static bool ReadParts(std::string_view name, std::string_view text, PartialStyle& into) {
    for (const Four& four : fours)
        if (four.name == name) return ReadFour(four, text, into);
    if (name == "flex") return ReadFlex(text, into);
    if (name == "transition") return ReadTransition(text, into);
    bool read = false;
    Each(PropertiesNamed(name), [&](Property property) { read = ReadProperty(property, text, into); });
    return read;
}

bool ReadDeclaration(std::string_view name, std::string_view text, PartialStyle& into) {
    PartialStyle changed = into; // an invalid shorthand changes nothing
    if (!ReadParts(name, text, changed)) return false;
    into = std::move(changed);
    return true;
}

void PartialStyle::ApplyTo(ElementStyle& style) const {
    Each(set, [&](Property property) { KindOf(property).copy(style, values); });
}
