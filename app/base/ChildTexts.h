// ChildTexts: the placeholders for texts about the child. The content build uses this list and rejects any
// others.
#pragma once

#include <optional>
#include <string>
#include <string_view>

struct ChildTexts {
    // The text for "{placeholder}"; nullopt if there is no such placeholder.
    //
    //     {childname} {childnames}, also {child} {child's}            Mia, Mia's
    //     {gendersubject} {genderobject} {genderpossessive}           she, her, her
    //     {child-subjPronoun} {child-objPronoun} {child-possessPronoun}    the same
    //     {child-SubjPronoun} {child-ObjPronoun} {child-PossessPronoun}    She, Her, Her
    //     {genderis} {genderhas}                                      she is, she has
    //     like{/s} {like/s} {likes/like}                              one child likes, they like
    //     {b}…{/b} {bw}…{/bw} {f}…{/f}                                bold in dark, white and faint
    static std::optional<std::string> TextFor(std::string_view placeholder, const std::string& name,
                                              const std::string& gender);
};
