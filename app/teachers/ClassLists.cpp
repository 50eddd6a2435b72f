#include "app/teachers/ClassLists.h"

#include "app/base/ChildDataHelpers.h"
#include "engine/device/Language.h"

#include <algorithm>

static std::string WhatTellsApart(const TeacherSection& section, const std::vector<TeacherSection>& all) {
    const auto differsIn = [&](std::string TeacherSection::* fact) {
        return !(section.*fact).empty() && std::ranges::any_of(all, [&](const TeacherSection& other) {
            return other.sectionName == section.sectionName && other.*fact != section.*fact;
        });
    };
    if (section.sectionName.empty()) return "";
    if (differsIn(&TeacherSection::period)) return ", period " + section.period;
    return differsIn(&TeacherSection::grade) ? ", grade " + section.grade : "";
}

void ArrangeClasses(TeacherGetChildrenResponse& lists) {
    auto& sections = lists.sections;
    if (sections.empty()) return;
    for (auto& child : lists.children)
        if (std::ranges::find(sections, child.sectionId, &TeacherSection::sectionId) == sections.end())
            sections.push_back({.sectionId = child.sectionId});
    const auto comesBefore = [](const TeacherSection& a, const TeacherSection& b) {
        return Language::Compare(a.sectionName, b.sectionName) < 0;
    };
    const auto asEntered = std::exchange(sections, {});
    for (TeacherSection section : asEntered) {
        section.sectionName += WhatTellsApart(section, asEntered);
        sections.insert(std::ranges::upper_bound(sections, section, comesBefore), section);
    }
}

std::string SayOfStudent(std::string_view text, const TeacherChild& student) {
    const std::string& name = student.childsName;
    return ChildDataHelpers::InsertChildData(text, name, student.childsGender,
                                             {{"student", name.empty() ? "this student" : name}});
}
