#include "tools/content_build/Tutorials.h"

#include "engine/base/Xml.h"
#include "tools/content_build/Taught.h"
#include <string>

// Each tutorial's file lists the lessons into which the app inserts it for children who start there. The
// lesson with the first word shows everybody how to slide sounds together. Children who start later get a
// tutorial on sliders in their first lesson, and after its first task another on how sliders help with words.
void EachTutorial(const std::filesystem::path& plan, std::string_view content,
                  const std::function<void(std::string_view, std::string_view)>& file) {
    const Taught taught(ReadPlan(plan, content));
    if (taught.words.empty()) return;
    static constexpr struct {
        const char *name, *task;
    } tutorials[] = {{"SoundSlidersTutorial", "Sound Sliders"},
                     {"SoundingOutWordsTutorial", "Sounding Out Words"}};
    for (int taskIndex = 0; auto& [name, task] : tutorials) {
        XmlElement cases{.name = "ConditionalTaskDataPlacementAssessment",
                         .attributes = {{"template", task}, {"tutorial", name}}};
        for (int lesson = taught.words.front().lesson + 1; lesson <= int(taught.lessons.size()); ++lesson)
            cases.children.push_back(
                {.name = "Case",
                 .attributes = {{"PlacementIndex", std::to_string(lesson)}, // starts at 1
                                {"LessonIndex", std::to_string(lesson - 1)},
                                {"TaskIndex", std::to_string(taskIndex)}}});
        file(name, PrintXml(cases));
        ++taskIndex;
    }
}
