// ChildDataHelpers: texts that speak about the child. Authors write placeholders; these operations put the
// child's name, the right pronouns and verb forms in their place.
//
// Names go in as plain text, whatever they hold.
#pragma once

#include "engine/assets/Asset.h"
#include "engine/base/Enum.h"

class Picture;

ENUM(PronounType, Subject, Object, Possessive, SubjectIs, SubjectHas)

struct ChildDataHelpers {
    // {childname} {childnames} {teachername} {teachernames}
    static std::string InsertChildName(const std::string& text, const std::string& name);
    static std::string InsertChildPossessiveName(const std::string& text, const std::string& name);
    static std::string InsertTeacherName(const std::string& text, const std::string& firstName,
                                         const std::string& lastName, const std::string& nickname);
    static std::string InsertTeacherPossessiveName(const std::string& text, const std::string& firstName,
                                                   const std::string& lastName, const std::string& nickname);

    // {gendersubject} {genderobject} {genderpossessive} {genderis} {genderhas}; written {Gender...}, the
    // pronoun is capitalised as well
    static std::string InsertGenderSubjectPronoun(const std::string& text, const std::string& gender);
    static std::string InsertGenderObjectPronoun(const std::string& text, const std::string& gender);
    static std::string InsertGenderPossessivePronoun(const std::string& text, const std::string& gender);
    static std::string InsertGenderIsPronoun(const std::string& text, const std::string& gender);
    static std::string InsertGenderHasPronoun(const std::string& text, const std::string& gender);

    // like{/s} and {likes/like}: one child likes, they like
    static std::string InsertGenderVerbPluralization(const std::string& text, const std::string& gender);
    static std::string InsertGenderVerbConjugation(const std::string& text, const std::string& gender);

    // {child} {child's} {child-subjPronoun} {child-objPronoun} {child-possessPronoun}
    static std::string InsertChildNameLegacy(const std::string& text, const std::string& name);
    static std::string InsertChildPossessiveNameLegacy(const std::string& text, const std::string& name);
    static std::string InsertChildSubjectPronounLegacy(const std::string& text, const std::string& gender);
    static std::string InsertChildObjectPronounLegacy(const std::string& text, const std::string& gender);
    static std::string InsertGenderPossessivePronounLegacy(const std::string& text,
                                                           const std::string& gender);

    // <child> in books: the name as a sight word
    static std::string InsertChildNameBook(const std::string& text, const std::string& name);

    // {b} {bw} {f}: bold in dark, white and faint
    static std::string Bold(const std::string& text);

    static std::string GenderToPronoun(const std::string& gender, PronounType type);
    static std::string GenderToVerbPluralization(const std::string& gender);
    static std::string GenderToDisplayLabel(const std::string& apiGender);
    static std::string DisplayLabelToGender(const std::string& display);

    // The first one for a number without a picture.
    static Asset<Picture> GetAvatar(int index);
    static Asset<Picture> GetPinAvatar(int index);
    static Asset<Picture> GetGrownupPinAvatar(const std::string& relation);
};
