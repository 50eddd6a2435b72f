// TextboxData: what a grown-up reads in a lesson, as lines of runs, and the markup that describes it.
//
//     Say [mmm] with {child}. [[Softly!]]    a sound button by the sound's name, and grey text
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

    // Mistakes in the markup are logged; nothing that was typed is dropped.
    static TextboxData ParseSoundButtonsAndGreyText(std::string_view input);
    // The text as it stands.
    static TextboxData ParseSingleBlockOfText(const std::string& input);

    // A copy that speaks about the child: {child}, {child-subjPronoun} and {child-objPronoun} are filled in.
    TextboxData InsertChildData(const std::string& childName, const std::string& childGender) const;

    // Whether there is anything to show.
    static bool IsValidTextboxData(const TextboxData& data) { return !data.Lines.empty(); }
    // The sounds of its buttons, in order and with repeats.
    std::vector<SoundFileType> GetSoundButtons() const;
};
