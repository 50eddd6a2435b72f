// ChildDataHelpers: texts about the child, and pictures of the family. Genders are "male", "female" and
// "unspecified".
#pragma once

#include "engine/assets/Asset.h"
#include "engine/base/Enum.h"

#include <functional>
#include <map>

class Picture;

ENUM(PronounType, Subject, Object, Possessive, SubjectIs, SubjectHas)

struct ChildDataHelpers {
    // Fills in the placeholders listed in ChildTexts. They're capitalized at the start of a sentence, and a
    // child without a name becomes "your child". Names are inserted as plain text, whatever characters they
    // contain.
    //
    //     InsertChildData("{childname} knows {genderpossessive} letters.", "Mia", "female")
    //
    // `pageTexts` maps the page's own placeholders, without their braces, to their texts. `precedingText` is
    // what comes before this text on the same line: it decides whether this text starts a sentence.
    static std::string InsertChildData(std::string_view text, const std::string& name,
                                       const std::string& gender,
                                       const std::map<std::string, std::string, std::less<>>& pageTexts = {},
                                       std::string_view precedingText = {});

    // Only fills in the placeholders for bold text, such as {b} and {/b}.
    static std::string Bold(std::string text);
    // Replaces <child> in books with the name as a sight word.
    static std::string InsertChildNameBook(const std::string& text, const std::string& name);

    static std::string GenderToPronoun(const std::string& gender, PronounType type);
    static std::string GenderToDisplayLabel(const std::string& apiGender);
    static std::string DisplayLabelToGender(const std::string& display);

    // Converts an avatar number from the first versions, which only had four, to the current one.
    static int TranslateLegacyAvatarIndexToCurrent(int oldIndex);
    // Returns the first avatar if the number has no picture.
    static Asset<Picture> GetAvatar(int index);
    static Asset<Picture> GetPinAvatar(int index); // for the pin that marks the child's place on the map
    static Asset<Picture> GetGrownupPinAvatar(const std::string& relation);
};
