// LessonCheck: loads lessons the way the app does, and finds what would go wrong.
#pragma once

#include "app/curriculum/TaskData.h"
#include "engine/base/Xml.h"
#include "tools/content_build/Clips.h"
#include "tools/content_build/Job.h"

#include <filesystem>
#include <functional>
#include <set>
#include <span>
#include <string>
#include <utility>
#include <vector>

// An attribute's value, or "".
const std::string& Value(const XmlElement& element, std::string_view name);

// Whether the element suggests something to do after the lesson.
bool IsSuggestion(const XmlElement& element);

// Whether a task lists the sounds it teaches by name, to be shown as buttons. Other tasks show their list as
// written.
bool TeachesSounds(std::string_view task);

class LessonCheck {
public:
    std::vector<std::string> faults;
    std::set<std::string> notes; // pictures and films that haven't been drawn yet

    LessonCheck(Job& j, const std::filesystem::path& sources) : job(j), content(sources), clips(j, sources) {}
    // Calls `childReads` for each text the child reads, with its line. `planned` is the lesson's entry in the
    // plan, which says which sound it must present; null for guides and tutorials, which aren't in the plan.
    using ChildReads = std::function<void(int line, const std::string& text)>;
    void Read(const std::filesystem::path& file, const XmlElement& lesson, const XmlElement* planned,
              const ChildReads& childReads);
    // `lesson` is one of the entries in `sequence`, the plan.
    void ReadSuggestions(const XmlElement& lesson, const XmlElement& sequence);
    // Checks that each tip about a kind of page belongs to a task with such a page. Call this after reading
    // all lessons.
    void ReadTips();
    // Checks that the placement assessment only sends children to lessons that exist.
    void ReadPlacements(const XmlElement& sequence);

private:
    Job& job;
    std::filesystem::path content;
    Clips clips;
    std::set<std::pair<std::string, std::string>> pagesOfTasks; // pairs of task and page types

    void Fault(const std::filesystem::path& file, int line, const std::string& text);
    // `lessonsSoFar` are the plan entries up to the lesson that makes the suggestion.
    void CheckSuggestion(const XmlElement& suggestion, std::span<const XmlElement> lessonsSoFar,
                         const XmlElement& sequence);
    void CheckRepeatedTask(const XmlElement& suggestion, std::span<const XmlElement> lessonsSoFar,
                           const XmlElement& sequence);
    void CheckTask(const std::filesystem::path& file, const XmlElement& element,
                   const ChildReads& childReads);
    void CheckPage(const std::filesystem::path& file, const XmlElement& page, const ActivityData& loaded,
                   const ChildReads& childReads);
    void CheckSounds(const std::filesystem::path& file, const XmlElement& element, const TaskData& task);
    void CheckSkills(const std::filesystem::path& file, const XmlElement& element, const TaskData& task);
    void CheckOrder(const std::filesystem::path& file, const XmlElement& page);
    std::filesystem::path FileOf(const XmlElement& sequence, int lessonIndex) const;
    void CheckPlanned(const std::filesystem::path& file, const XmlElement& lesson, const XmlElement& planned);
    // Paths of the pictures and films that a page needs, without extensions. Lessons are often written before
    // these are drawn.
    std::vector<std::string> DrawingsOf(const XmlElement& element, const ActivityData& page);
    bool IsDrawn(const std::string& path) const;
};
