// The style of an element: every property that style sheets and code can set.
#pragma once

#include "engine/draw/Painter.h"
#include "engine/draw/TextLayout.h"
#include "engine/motion/Ease.h"
#include "engine/ui/Flex.h"

#include <bitset>
#include <vector>

enum class FontWeight : uint8_t { Normal, Bold };
enum class WhiteSpace : uint8_t { Normal, NoWrap };

// How far an element is moved after layout. Percentages are based on its own size.
struct Translation {
    Length x = 0, y = 0;

    Translation() = default;
    Translation(Length right, Length down) : x(right), y(down) {}
    Translation(Vector2 points) : x(points.x), y(points.y) {}
    bool operator==(const Translation&) const = default;
};

// Radii in points, or as a percentage of the shorter side.
struct CornerStyle {
    Length topLeft = 0, topRight = 0, bottomRight = 0, bottomLeft = 0;
    bool operator==(const CornerStyle&) const = default;
};

// How much larger an element is drawn. A negative factor mirrors it.
struct Magnification {
    float x = 1, y = 1;

    Magnification() = default;
    Magnification(float both) : x(both), y(both) {}
    Magnification(float across, float down) : x(across), y(down) {}
    Magnification(Vector2 factors) : x(factors.x), y(factors.y) {}
    bool operator==(const Magnification&) const = default;
};

// The ease for transitions that don't specify one: "ease" in CSS.
inline constexpr Ease::Handles DefaultEase{{0.25f, 0.1f}, {0.25f, 1}};

// Children inherit whatever their own style doesn't set.
struct TextLook {
    float fontSize = 16;
    FontWeight weight = FontWeight::Normal;
    TextAlign align = TextAlign::Left;
    WhiteSpace whiteSpace = WhiteSpace::Normal;
    Color color;
    bool operator==(const TextLook&) const = default;
};

// Every property: its name, which sheets write with hyphens, and where its value is stored in a style.
#define STYLE_PROPERTIES(PROPERTY)                                                                           \
    PROPERTY(display, flex.display)                                                                          \
    PROPERTY(position, flex.position)                                                                        \
    PROPERTY(overflow, flex.overflow)                                                                        \
    PROPERTY(left, flex.inset.left)                                                                          \
    PROPERTY(top, flex.inset.top)                                                                            \
    PROPERTY(right, flex.inset.right)                                                                        \
    PROPERTY(bottom, flex.inset.bottom)                                                                      \
    PROPERTY(width, flex.width)                                                                              \
    PROPERTY(height, flex.height)                                                                            \
    PROPERTY(minWidth, flex.minWidth)                                                                        \
    PROPERTY(minHeight, flex.minHeight)                                                                      \
    PROPERTY(maxWidth, flex.maxWidth)                                                                        \
    PROPERTY(maxHeight, flex.maxHeight)                                                                      \
    PROPERTY(aspectRatio, flex.aspectRatio)                                                                  \
    PROPERTY(marginLeft, flex.margin.left)                                                                   \
    PROPERTY(marginTop, flex.margin.top)                                                                     \
    PROPERTY(marginRight, flex.margin.right)                                                                 \
    PROPERTY(marginBottom, flex.margin.bottom)                                                               \
    PROPERTY(paddingLeft, flex.padding.left)                                                                 \
    PROPERTY(paddingTop, flex.padding.top)                                                                   \
    PROPERTY(paddingRight, flex.padding.right)                                                               \
    PROPERTY(paddingBottom, flex.padding.bottom)                                                             \
    PROPERTY(borderLeftWidth, flex.border.left)                                                              \
    PROPERTY(borderTopWidth, flex.border.top)                                                                \
    PROPERTY(borderRightWidth, flex.border.right)                                                            \
    PROPERTY(borderBottomWidth, flex.border.bottom)                                                          \
    PROPERTY(flexDirection, flex.flexDirection)                                                              \
    PROPERTY(flexWrap, flex.flexWrap)                                                                        \
    PROPERTY(flexGrow, flex.flexGrow)                                                                        \
    PROPERTY(flexShrink, flex.flexShrink)                                                                    \
    PROPERTY(flexBasis, flex.flexBasis)                                                                      \
    PROPERTY(justifyContent, flex.justifyContent)                                                            \
    PROPERTY(alignItems, flex.alignItems)                                                                    \
    PROPERTY(alignSelf, flex.alignSelf)                                                                      \
    PROPERTY(alignContent, flex.alignContent)                                                                \
    PROPERTY(opacity, opacity)                                                                               \
    PROPERTY(backgroundColor, backgroundColor)                                                               \
    PROPERTY(backgroundImage, backgroundImage)                                                               \
    PROPERTY(backgroundSize, backgroundSize)                                                                 \
    PROPERTY(tint, tint)                                                                                     \
    PROPERTY(borderLeftColor, borderColor.left)                                                              \
    PROPERTY(borderTopColor, borderColor.top)                                                                \
    PROPERTY(borderRightColor, borderColor.right)                                                            \
    PROPERTY(borderBottomColor, borderColor.bottom)                                                          \
    PROPERTY(borderTopLeftRadius, radii.topLeft)                                                             \
    PROPERTY(borderTopRightRadius, radii.topRight)                                                           \
    PROPERTY(borderBottomRightRadius, radii.bottomRight)                                                     \
    PROPERTY(borderBottomLeftRadius, radii.bottomLeft)                                                       \
    PROPERTY(translate, translate)                                                                           \
    PROPERTY(scale, scale)                                                                                   \
    PROPERTY(rotate, rotate)                                                                                 \
    PROPERTY(transformOrigin, transformOrigin)                                                               \
    PROPERTY(fontSize, text.fontSize)                                                                        \
    PROPERTY(fontWeight, text.weight)                                                                        \
    PROPERTY(textAlign, text.align)                                                                          \
    PROPERTY(whiteSpace, text.whiteSpace)                                                                    \
    PROPERTY(color, text.color)                                                                              \
    PROPERTY(transitionProperty, transitionProperty)                                                         \
    PROPERTY(transitionDuration, transitionDuration)                                                         \
    PROPERTY(transitionDelay, transitionDelay)                                                               \
    PROPERTY(transitionTimingFunction, transitionTimingFunction)

#define NAME_OF_PROPERTY(name, member) name,
enum class Property : uint8_t { STYLE_PROPERTIES(NAME_OF_PROPERTY) Count };
#undef NAME_OF_PROPERTY

using PropertySet = std::bitset<size_t(Property::Count)>;

struct ElementStyle {
    FlexStyle flex;
    TextLook text;
    float opacity = 1;
    Color backgroundColor = Color::Clear();
    Sprite backgroundImage;
    PictureFit backgroundSize = PictureFit::Contain;
    Color tint = Color::White(); // applied to the picture
    Sides<Color> borderColor;
    CornerStyle radii;
    Translation translate;
    Magnification scale;
    float rotate = 0; // degrees, clockwise
    Translation transformOrigin{Length::Percent(50), Length::Percent(50)};

    // Entries at the same position belong together. The last three lists repeat as needed. Times are in ms.
    std::vector<PropertySet> transitionProperty{PropertySet().set()};
    std::vector<float> transitionDuration;
    std::vector<float> transitionDelay;
    std::vector<Ease> transitionTimingFunction;
};

const ElementStyle& InitialStyle();

// A property's value in a style: ValueOf<Property::opacity>::In(style).
template <Property> struct ValueOf;
#define VALUE_OF_PROPERTY(name, member)                                                                      \
    template <> struct ValueOf<Property::name> {                                                             \
        using Type = decltype(ElementStyle::member);                                                         \
        static auto& In(auto& style) { return style.member; }                                                \
    };
STYLE_PROPERTIES(VALUE_OF_PROPERTY)
#undef VALUE_OF_PROPERTY

// A style with only some properties set.
struct PartialStyle {
    PropertySet properties; // the ones that are set
    ElementStyle values;

    void ApplyTo(ElementStyle& style) const;
};
