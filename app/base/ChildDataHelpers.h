// ChildDataHelpers: texts that speak about the child, and its pictures.
#pragma once

#include "engine/assets/Asset.h"
#include "engine/base/Enum.h"

#include <functional>
#include <map>

class Picture;

ENUM(PronounType, Subject, Object, Possessive, SubjectIs, SubjectHas)

struct ChildDataHelpers {
    // Fills in all that a text says of the child; ChildTexts lists the placeholders. A sentence that begins
    // with one begins with a capital, and a child without a name is "your child". Names go in as plain text,
    // whatever they hold.
    //
    //     InsertChildData("{childname} knows {genderpossessive} letters.", "Mia", "female")
    //
    // `others` are placeholders of the page, with their texts. `before` is what stands before the text in its
    // line.
    static std::string InsertChildData(std::string_view text, const std::string& name,
                                       const std::string& gender,
                                       const std::map<std::string, std::string, std::less<>>& others = {},
                                       std::string_view before = {});

    // Fills in the marks for bold alone.
    static std::string Bold(std::string text);
    // <child> in books: the name as a sight word
    static std::string InsertChildNameBook(const std::string& text, const std::string& name);

    static std::string GenderToPronoun(const std::string& gender, PronounType type);
    static std::string GenderToDisplayLabel(const std::string& apiGender);
    static std::string DisplayLabelToGender(const std::string& display);

    // The first versions had four avatars with other numbers. This gives today's number for one of theirs.
    static int TranslateLegacyAvatarIndexToCurrent(int oldIndex);
    // The first avatar for a number without a picture.
    static Asset<Picture> GetAvatar(int index);
    static Asset<Picture> GetPinAvatar(int index);
    static Asset<Picture> GetGrownupPinAvatar(const std::string& relation);
};
