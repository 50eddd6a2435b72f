// LessonCheck: reads lessons as the app does, and finds what would go wrong there.
#pragma once

#include "app/curriculum/TaskData.h"
#include "engine/base/Xml.h"
#include "tools/content_build/Clips.h"
#include "tools/content_build/Job.h"

#include <filesystem>
#include <functional>
#include <set>
#include <string>
#include <utility>
#include <vector>

// An attribute, or "".
const std::string& Value(const XmlElement& element, std::string_view name);

// Whether it is something to do after the lesson in whose entry it stands.
bool IsSuggestion(const XmlElement& element);

// Whether what a task teaches is written as names of sounds, which are shown as buttons. Others show it as it
// is written.
bool TeachesSounds(std::string_view task);

class LessonCheck {
public:
    std::vector<std::string> faults;
    std::set<std::string> notes; // pictures and films that are still to be drawn

    LessonCheck(Job& j, const std::filesystem::path& sources) : job(j), content(sources), clips(j, sources) {}
    // Calls for each text that a child reads, with its line. The lesson's entry in the plan tells which sound
    // it must present.
    using ChildReads = std::function<void(int line, const std::string& text)>;
    void Read(const std::filesystem::path& file, const XmlElement& lesson, const XmlElement* planned,
              const ChildReads& childReads);
    void ReadSuggestions(const XmlElement& lesson, const XmlElement& sequence);
    // A tip about a kind of page is shown with tasks that have such a page. Reads it after all lessons.
    void ReadTips();
    // The placement assessment sends children only to lessons that are written.
    void ReadPlacements(const XmlElement& sequence);

private:
    Job& job;
    std::filesystem::path content;
    Clips clips;
    std::set<std::pair<std::string, std::string>> pagesOfTasks; // their kinds

    void Fault(const std::filesystem::path& file, int line, const std::string& text);
    void CheckTask(const std::filesystem::path& file, const XmlElement& element,
                   const ChildReads& childReads);
    void CheckSkills(const std::filesystem::path& file, const XmlElement& element, const TaskData& task);
    void CheckOrder(const std::filesystem::path& file, const XmlElement& page);
    std::filesystem::path FileOf(const XmlElement& sequence, int lessonIndex) const;
    void CheckPlanned(const std::filesystem::path& file, const XmlElement& lesson, const XmlElement& planned);
    void NoteMissing(const std::filesystem::path& file, const XmlElement& element, const ActivityData& page);
};
