// TextboxData: text for the grown-up in a lesson, stored as lines of text runs, and the markup for it.
//
//     Say [mmm] with {child}. [[Softly!]]    a sound button by the sound's name, and gray text
#pragma once

#include "app/media/SoundFileType.h"

ENUM(TextboxSubstringType, Normal, Grey, Button)

struct TypedTextboxSubstring {
    std::string Text;
    TextboxSubstringType TextType = TextboxSubstringType::Normal;
    ::SoundFileType SoundFileType = ::SoundFileType::None;

    bool operator==(const TypedTextboxSubstring&) const = default;
};

struct TextboxData {
    std::vector<std::vector<TypedTextboxSubstring>> Lines;
    bool ParsedCorrectly = true;

    // Markup errors are logged, but no text is lost.
    static TextboxData ParseSoundButtonsAndGreyText(std::string_view input);
    // Keeps the text as is, without parsing any markup.
    static TextboxData ParseSingleBlockOfText(const std::string& input);

    // Returns a copy with {child}, {child-subjPronoun} and {child-objPronoun} filled in.
    TextboxData InsertChildData(const std::string& childName, const std::string& childGender) const;

    // Whether there is anything to show.
    static bool IsValidTextboxData(const TextboxData& data) { return !data.Lines.empty(); }
    // The sounds of its buttons, in order and including repeats.
    std::vector<SoundFileType> GetSoundButtons() const;
};
