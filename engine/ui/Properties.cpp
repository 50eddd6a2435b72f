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

std::optional<float> ReadNumber(std::string_view text) { return Number(text, ""); }

// Splits at a character, except inside parentheses. Leaves out empty parts.
std::vector<std::string_view> SplitOutsideParentheses(std::string_view text, char separator) {
    std::vector<std::string_view> parts;
    const auto addPart = [&](size_t begin, size_t end) {
        const std::string_view part = Trim(text.substr(begin, end - begin));
        if (!part.empty()) parts.push_back(part);
    };
    size_t begin = 0;
    int depth = 0;
    for (size_t i = 0; i < text.size(); ++i) {
        if (text[i] == '(') ++depth;
        if (text[i] == ')') --depth;
        if (text[i] == separator && depth <= 0) {
            addPart(begin, i);
            begin = i + 1;
        }
    }
    addPart(begin, text.size());
    return parts;
}

// Reads values separated by commas. Empty if any of them is invalid.
template <class T>
std::optional<std::vector<T>> ReadList(std::string_view text, std::optional<T> (*read)(std::string_view)) {
    std::vector<T> values;
    for (auto part : SplitOutsideParentheses(text, ',')) {
        const std::optional<T> value = read(part);
        if (!value) return std::nullopt;
        values.push_back(*value);
    }
    return values;
}

// The text inside the parentheses of "name(...)".
std::optional<std::string_view> Arguments(std::string_view text, std::string_view name) {
    const std::string opening = std::string(name) + '(';
    if (!text.starts_with(opening) || !text.ends_with(')')) return std::nullopt;
    return text.substr(opening.size(), text.size() - opening.size() - 1);
}

template <class T> std::optional<T>
ReadKeyword(std::string_view text, std::initializer_list<std::pair<std::string_view, T>> keywords) {
    for (const auto& [keyword, value] : keywords)
        if (keyword == text) return value;
    return std::nullopt;
}

// Reads a value of any type that properties have. Empty if the text is invalid.
template <class T> std::optional<T> Read(std::string_view text) = delete;

template <> std::optional<DisplayStyle> Read(std::string_view text) {
    return ReadKeyword<DisplayStyle>(text, {{"flex", DisplayStyle::Flex}, {"none", DisplayStyle::None}});
}
template <> std::optional<PositionStyle> Read(std::string_view text) {
    return ReadKeyword<PositionStyle>(
        text, {{"relative", PositionStyle::Relative}, {"absolute", PositionStyle::Absolute}});
}
template <> std::optional<OverflowStyle> Read(std::string_view text) {
    return ReadKeyword<OverflowStyle>(
        text, {{"visible", OverflowStyle::Visible}, {"hidden", OverflowStyle::Hidden}});
}
template <> std::optional<FlexDirection> Read(std::string_view text) {
    return ReadKeyword<FlexDirection>(text, {{"column", FlexDirection::Column},
                                             {"column-reverse", FlexDirection::ColumnReverse},
                                             {"row", FlexDirection::Row},
                                             {"row-reverse", FlexDirection::RowReverse}});
}
template <> std::optional<FlexWrap> Read(std::string_view text) {
    return ReadKeyword<FlexWrap>(
        text,
        {{"nowrap", FlexWrap::NoWrap}, {"wrap", FlexWrap::Wrap}, {"wrap-reverse", FlexWrap::WrapReverse}});
}
template <> std::optional<FlexAlign> Read(std::string_view text) {
    return ReadKeyword<FlexAlign>(text, {{"auto", FlexAlign::Auto},
                                         {"stretch", FlexAlign::Stretch},
                                         {"flex-start", FlexAlign::FlexStart},
                                         {"center", FlexAlign::Center},
                                         {"flex-end", FlexAlign::FlexEnd},
                                         {"space-between", FlexAlign::SpaceBetween},
                                         {"space-around", FlexAlign::SpaceAround},
                                         {"space-evenly", FlexAlign::SpaceEvenly}});
}
template <> std::optional<PictureFit> Read(std::string_view text) {
    return ReadKeyword<PictureFit>(
        text,
        {{"100% 100%", PictureFit::Stretch}, {"cover", PictureFit::Cover}, {"contain", PictureFit::Contain}});
}
template <> std::optional<FontWeight> Read(std::string_view text) {
    return ReadKeyword<FontWeight>(text, {{"normal", FontWeight::Normal},
                                          {"bold", FontWeight::Bold},
                                          {"400", FontWeight::Normal},
                                          {"700", FontWeight::Bold}});
}
template <> std::optional<TextAlign> Read(std::string_view text) {
    return ReadKeyword<TextAlign>(
        text, {{"left", TextAlign::Left}, {"center", TextAlign::Center}, {"right", TextAlign::Right}});
}
template <> std::optional<WhiteSpace> Read(std::string_view text) {
    return ReadKeyword<WhiteSpace>(text, {{"normal", WhiteSpace::Normal}, {"nowrap", WhiteSpace::NoWrap}});
}

template <> std::optional<Length> Read(std::string_view text) {
    if (text == "auto" || text == "none") return Length(); // which is auto
    if (const auto points = Number(text, "px")) return Length(*points);
    if (const auto percent = Number(text, "%")) return Length::Percent(*percent);
    return std::nullopt;
}

template <> std::optional<Color> Read(std::string_view text) {
    if (text == "transparent") return Color::Clear();
    if (text == "white") return Color::White();
    if (text == "black") return Color{0, 0, 0, 1};
    if (const auto color = ParseColor(text)) return color;

    auto arguments = Arguments(text, "rgba");
    if (!arguments) arguments = Arguments(text, "rgb");
    if (!arguments) return std::nullopt;
    const auto numbers = ReadList(*arguments, &ReadNumber);
    if (!numbers || (numbers->size() != 3 && numbers->size() != 4)) return std::nullopt;
    const float red = numbers->at(0), green = numbers->at(1), blue = numbers->at(2);
    const float alpha = numbers->size() == 4 ? numbers->at(3) : 1;
    return Color{red / 255, green / 255, blue / 255, alpha};
}

// URLs have already been turned into resource paths by SheetReader.
template <> std::optional<Sprite> Read(std::string_view text) {
    if (text == "none") return Sprite();
    const auto path = Arguments(text, "url");
    if (!path) return std::nullopt;
    const auto picture = Resources::Load<Picture>(std::string(*path));
    if (!picture) return std::nullopt;
    return Sprite(picture.Shared());
}

template <> std::optional<Translation> Read(std::string_view text) {
    const auto parts = SplitOutsideParentheses(text, ' ');
    if (parts.empty() || parts.size() > 2) return std::nullopt;
    const auto x = Read<Length>(parts[0]);
    const auto y = parts.size() == 2 ? Read<Length>(parts[1]) : Length(0);
    if (!x || !y || x->IsAuto() || y->IsAuto()) return std::nullopt;
    return Translation(*x, *y);
}

template <> std::optional<Magnification> Read(std::string_view text) {
    const auto parts = SplitOutsideParentheses(text, ' ');
    if (parts.empty() || parts.size() > 2) return std::nullopt;
    const auto x = ReadNumber(parts.front()), y = ReadNumber(parts.back()); // a single number is both
    if (!x || !y) return std::nullopt;
    return Magnification(*x, *y);
}

// Reads a time such as "0.3s" or "300ms", and returns the milliseconds.
std::optional<float> ReadTime(std::string_view text) {
    if (const auto milliseconds = Number(text, "ms")) return milliseconds;
    if (const auto seconds = Number(text, "s")) return *seconds * 1000;
    return std::nullopt;
}

// Accepts CSS names and tween names, such as OutBack.
template <> std::optional<Ease> Read(std::string_view text) {
    if (const auto kind = FindEnum<Ease::Kind>(text)) return *kind;
    if (text == "ease") return DefaultEase;
    if (text == "ease-in") return Ease::Handles{{0.42f, 0}, {1, 1}};
    if (text == "ease-out") return Ease::Handles{{0, 0}, {0.58f, 1}};
    if (text == "ease-in-out") return Ease::Handles{{0.42f, 0}, {0.58f, 1}};

    const auto arguments = Arguments(text, "cubic-bezier");
    if (!arguments) return std::nullopt;
    const auto numbers = ReadList(*arguments, &ReadNumber);
    if (!numbers || numbers->size() != 4) return std::nullopt;
    const float x1 = numbers->at(0), y1 = numbers->at(1), x2 = numbers->at(2), y2 = numbers->at(3);
    const auto isOutside = [](float time) { return time < 0 || time > 1; };
    if (isOutside(x1) || isOutside(x2)) return std::nullopt;
    return Ease::Handles{{x1, y1}, {x2, y2}};
}

template <> std::optional<PropertySet> Read(std::string_view text) {
    if (text == "all") return PropertySet().set();
    if (text == "none") return PropertySet();
    const PropertySet properties = PropertiesNamed(text);
    if (properties.none()) return std::nullopt;
    return properties;
}

template <> std::optional<std::vector<float>> Read(std::string_view text) {
    return ReadList(text, &ReadTime);
}
template <> std::optional<std::vector<PropertySet>> Read(std::string_view text) {
    return ReadList(text, &Read<PropertySet>);
}
template <> std::optional<std::vector<Ease>> Read(std::string_view text) {
    return ReadList(text, &Read<Ease>);
}

// "4 / 3", "1.5" or "auto"
std::optional<float> ReadAspectRatio(std::string_view text) {
    if (text == "auto") return 0;
    const auto parts = Split(text, '/');
    if (parts.size() > 2) return std::nullopt;
    const auto first = ReadNumber(Trim(parts.front())), last = ReadNumber(Trim(parts.back()));
    if (!first || !last || *last <= 0) return std::nullopt;
    const bool isSingleNumber = parts.size() == 1;
    return isSingleNumber ? *first : *first / *last;
}

constexpr std::string_view UnitOf(Property property) {
    switch (property) {
    case Property::opacity:
    case Property::flexGrow:
    case Property::flexShrink:
        return "";
    case Property::rotate:
        return "deg";
    default:
        return "px";
    }
}

template <Property property> bool ReadProperty(ElementStyle& style, std::string_view text) {
    using Type = typename ValueOf<property>::Type;
    std::optional<Type> value;
    if constexpr (property == Property::aspectRatio)
        value = ReadAspectRatio(text);
    else if constexpr (std::is_same_v<Type, float>)
        value = Number(text, UnitOf(property));
    else
        value = Read<Type>(text);
    if (value) ValueOf<property>::In(style) = *value;
    return value.has_value();
}

// --- Mixing values, for transitions ---

// Empty for values that can't be mixed. Progress is 0 at the first value and 1 at the second.
template <class T> std::optional<T> Mix(const T&, const T&, float) { return std::nullopt; }

std::optional<float> Mix(float from, float to, float progress) { return LerpUnclamped(from, to, progress); }

// Points and percentages can't be mixed unless one of them is 0.
std::optional<Length> Mix(const Length& from, const Length& to, float progress) {
    if (from.IsAuto() || to.IsAuto()) return std::nullopt;
    if (from.unit != to.unit && from.value != 0 && to.value != 0) return std::nullopt;
    Length mixed = from.value != 0 ? from : to; // has the unit of the one that isn't 0
    mixed.value = LerpUnclamped(from.value, to.value, progress);
    return mixed;
}

std::optional<Translation> Mix(const Translation& from, const Translation& to, float progress) {
    const auto x = Mix(from.x, to.x, progress), y = Mix(from.y, to.y, progress);
    if (!x || !y) return std::nullopt;
    return Translation(*x, *y);
}

std::optional<Magnification> Mix(const Magnification& from, const Magnification& to, float progress) {
    return Magnification(LerpUnclamped(from.x, to.x, progress), LerpUnclamped(from.y, to.y, progress));
}

// Both colors are weighted by their alpha, so that a color fades to transparent without turning dark.
std::optional<Color> Mix(const Color& from, const Color& to, float progress) {
    const float alpha = LerpUnclamped(from.a, to.a, progress);
    if (alpha <= 0) return to.WithAlpha(0);
    const Color mixed = LerpUnclamped(from * from.a, to * to.a, progress) * (1 / alpha);
    return mixed.WithAlpha(std::min(alpha, 1.f));
}

template <Property property> bool CanMix(const ElementStyle& from, const ElementStyle& to) {
    using Value = ValueOf<property>;
    return Mix(Value::In(from), Value::In(to), 0).has_value();
}

template <Property property>
void MixProperty(ElementStyle& shown, const ElementStyle& from, const ElementStyle& to, float progress) {
    using Value = ValueOf<property>;
    if (const auto mixed = Mix(Value::In(from), Value::In(to), progress)) Value::In(shown) = *mixed;
}

// --- The property table ---

// Turns "marginLeft" into "margin-left".
std::string Hyphenated(std::string_view name) {
    std::string hyphenated;
    for (char c : name) {
        const bool isCapital = c >= 'A' && c <= 'Z';
        if (isCapital) hyphenated += '-';
        hyphenated += isCapital ? char(c - 'A' + 'a') : c;
    }
    return hyphenated;
}

template <Property property> PropertyKind Describe(const char* name) {
    using Value = ValueOf<property>;
    return {
        .name = Hyphenated(name),
        .copy = [](ElementStyle& to, const ElementStyle& from) { Value::In(to) = Value::In(from); },
        .equal = [](const ElementStyle& a, const ElementStyle& b) { return Value::In(a) == Value::In(b); },
        .canMix = &CanMix<property>,
        .mix = &MixProperty<property>,
        .read = &ReadProperty<property>};
}

#define DESCRIBE_PROPERTY(name, member) Describe<Property::name>(#name),
const std::array<PropertyKind, size_t(Property::Count)>& All() {
    static const std::array<PropertyKind, size_t(Property::Count)> all{STYLE_PROPERTIES(DESCRIBE_PROPERTY)};
    return all;
}
#undef DESCRIBE_PROPERTY

// Shorthands for the four sides or corners, in CSS order.
struct FourPartShorthand {
    std::string_view name;
    Property parts[4];
};
using enum Property;
const FourPartShorthand fourPartShorthands[] = {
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
    into.properties.set(size_t(property));
    return true;
}

// Each missing value is the same as on the opposite side, or the top one if there's just that.
bool ReadFourParts(const FourPartShorthand& shorthand, std::string_view text, PartialStyle& into) {
    auto values = SplitOutsideParentheses(text, ' ');
    if (values.empty() || values.size() > 4) return false;
    if (values.size() == 1) values.push_back(values[0]); // right
    if (values.size() == 2) values.push_back(values[0]); // bottom
    if (values.size() == 3) values.push_back(values[1]); // left
    for (size_t i = 0; i < 4; ++i)
        if (!ReadProperty(shorthand.parts[i], values[i], into)) return false;
    return true;
}

// flex: GROW [SHRINK] [BASIS]
bool ReadFlex(std::string_view text, PartialStyle& into) {
    if (text == "none") text = "0 0 auto";
    if (text == "auto") text = "1 1 auto";
    auto values = SplitOutsideParentheses(text, ' ');
    if (values.empty()) return false;
    // SHRINK is a plain number. Without one, SHRINK is 1, and a second value is already BASIS.
    const bool hasShrink = values.size() > 1 && ReadNumber(values[1]);
    if (!hasShrink) values.insert(values.begin() + 1, "1");
    // BASIS is 0% by default, not 0. If the container's size is open, 0% means the size of the content, while
    // items with 0 would have no size.
    if (values.size() == 2) values.push_back("0%");
    return values.size() == 3 && ReadProperty(flexGrow, values[0], into) &&
           ReadProperty(flexShrink, values[1], into) && ReadProperty(flexBasis, values[2], into);
}

struct TransitionEntry {
    PropertySet properties = PropertySet().set(); // all of them
    std::vector<float> times;                     // the duration and the delay
    Ease ease = DefaultEase;
};

// PROPERTY DURATION [EASE] [DELAY]
std::optional<TransitionEntry> ReadTransitionEntry(std::string_view text) {
    TransitionEntry entry;
    for (auto word : SplitOutsideParentheses(text, ' ')) {
        if (const auto time = ReadTime(word))
            entry.times.push_back(*time);
        else if (const auto ease = Read<Ease>(word))
            entry.ease = *ease;
        else if (const auto properties = Read<PropertySet>(word))
            entry.properties = *properties;
        else
            return std::nullopt;
    }
    if (entry.times.size() > 2) return std::nullopt;
    entry.times.resize(2); // times that aren't specified are 0
    return entry;
}

// transition: ENTRY, ENTRY, …
bool ReadTransition(std::string_view text, PartialStyle& into) {
    ElementStyle& style = into.values;
    style.transitionProperty.clear();
    style.transitionDuration.clear();
    style.transitionDelay.clear();
    style.transitionTimingFunction.clear();
    for (auto part : SplitOutsideParentheses(text, ',')) {
        const auto entry = ReadTransitionEntry(part);
        if (!entry) return false;
        style.transitionProperty.push_back(entry->properties);
        style.transitionDuration.push_back(entry->times[0]);
        style.transitionDelay.push_back(entry->times[1]);
        style.transitionTimingFunction.push_back(entry->ease);
    }
    into.properties |= PropertiesNamed("transition");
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
    for (const FourPartShorthand& shorthand : fourPartShorthands)
        if (shorthand.name == name)
            for (Property part : shorthand.parts) found.set(size_t(part));
    if (name == "flex")
        for (Property part : {flexGrow, flexShrink, flexBasis}) found.set(size_t(part));
    if (name == "transition")
        for (Property part :
             {transitionProperty, transitionDuration, transitionDelay, transitionTimingFunction})
            found.set(size_t(part));
    return found;
}

PropertySet PropertiesNamed(std::initializer_list<std::string_view> names) {
    PropertySet found;
    for (auto name : names) found |= PropertiesNamed(name);
    return found;
}

static bool ReadNamed(std::string_view name, std::string_view text, PartialStyle& into) {
    for (const FourPartShorthand& shorthand : fourPartShorthands)
        if (shorthand.name == name) return ReadFourParts(shorthand, text, into);
    if (name == "flex") return ReadFlex(text, into);
    if (name == "transition") return ReadTransition(text, into);
    for (size_t i = 0; i < All().size(); ++i)
        if (All()[i].name == name) return ReadProperty(Property(i), text, into);
    return false;
}

bool ReadDeclaration(std::string_view name, std::string_view text, PartialStyle& into) {
    PartialStyle changed = into; // an invalid shorthand changes nothing
    if (!ReadNamed(name, text, changed)) return false;
    into = std::move(changed);
    return true;
}

void PartialStyle::ApplyTo(ElementStyle& style) const {
    Each(properties, [&](Property property) { KindOf(property).copy(style, values); });
}
