// Blueprints: converts lessons to the format of the older pages, using the same source files as the newer
// ones.

#include "app/base/TaskType.h"
#include "app/curriculum/ActivityData.h"
#include "engine/base/Text.h"
#include "tools/content_build/Activities.h"
#include "tools/content_build/LessonCheck.h"
#include "tools/content_build/SourceKind.h"
#include "tools/content_build/Taught.h"

#include <algorithm>
#include <fmt/format.h>
#include <iterator>

namespace fs = std::filesystem;

namespace {

using Names = std::map<std::string_view, const char*>;

// The older pages' names for kinds of tasks and pages.
const Names tasks{
    {"AlphabetSong", "ALPHABET_SONG"},
    {"BlendingLetters", "BLENDING_LETTERS"},
    {"Book", "BOOK"},
    {"BookComprehension", "READING_COMPREHENSION"},
    {"HowToSoundSliders", "SoundSliders"},
    {"HowToSoundingOutWords", "SoundSliders"},
    {"LetterReview", "LETTER_REVIEW"},
    {"LetterWriting", "LETTER_WRITING"},
    {"NewLetter", "NEW_LETTER"},
    {"NewSound", "NEW_SOUND"},
    {"QuickCheck", "QUICK_CHECK"},
    {"Rhyming", "RHYMING"},
    {"SayingSounds", "SAYING_SOUNDS"},
    {"SayingWords", "SAYING_WORDS"},
    {"SoundStory", "SOUND_STORY"},
    {"Spelling", "WORD_WRITING"},
    {"SpellingAndWriting", "WORD_WRITING"},
    {"WordParts", "SAYING_WORDS"},
    {"WordReading", "WORD_READING"},
};
const Names pages{
    {"Book", "LessonActivityBook"},
    {"ComprehensionFind", "LessonActivityComprehensionFind"},
    {"ComprehensionMatchWord", "LessonActivityComprehensionFind"},
    {"ComprehensionQuestion", "LessonActivityComprehensionQuestion"},
    {"ComprehensionSorting", "LessonActivityComprehensionSorting"},
    {"GraphemeDisplay", "LessonActivityGraphemeDisplay"},
    {"NewLetter", "LessonActivityNewLetter"},
    {"NewSound", "LessonActivityNewSound"},
    {"SoundSlider", "LessonActivitySoundsSlider"},
    {"SoundSliderModeling", "LessonActivitySoundsSliderOnboard"},
    {"SoundSliderOnboarding", "LessonActivitySoundsSliderOnboard"},
    {"SoundSliderOnboardingModeling", "LessonActivitySoundsSliderOnboard"},
    {"Spelling", "LessonActivityTracing"},
    {"TapSound", "LessonActivityTapSound"},
    {"TapSoundMultiple", "LessonActivityTapSoundMultiple"},
    {"TracingAndWriting", "LessonActivityTracing"},
    {"Video", "LessonActivityVideo"},
    {"WordParts", "LessonActivitySoundsSlider"},
};

// The older pages have no names for newer kinds of tasks and pages.
const char* NameOf(const XmlElement& element, const Names& names, const char* ofNewerKind) {
    const auto name = names.find(element.name);
    return name == names.end() ? ofNewerKind : name->second;
}

// A word to build from letters becomes a word to write. Its prompt mentions the letters, so it's replaced.
void MakeWriting(XmlElement& page, const XmlElement& spelling) {
    const std::string word = Value(spelling, "word");
    page.attributes = {{"letters", word},
                       {"isWord", "true"},
                       {"say", "Say the word slowly. Can you write it?"},
                       {"hint", Value(spelling, "hint")},
                       {"trace", "Follow the dots, and say each sound."},
                       {"write", "Now write it on your own."}};
}

// A word with several beginnings becomes one slider for each.
void MakeSliders(XmlElement& page, const XmlElement& parts) {
    const std::string root = Value(parts, "root"), prefixes = Value(parts, "prefixes");
    std::string words = root;
    for (std::string_view prefix : Words(prefixes)) words += fmt::format(" {}{}", prefix, root);
    std::erase_if(page.attributes, [](auto& one) { return one.first == "root" || one.first == "prefixes"; });
    page.attributes.emplace_back("sliders", words);
}

// Leaving a tutorial early brings up a question the first time.
void GuardTutorial(XmlElement& page) {
    page.attributes.emplace_back("interstialCompleteModal", "UI/Lessons/Tutorial Done");
    page.attributes.emplace_back("onlyShowInterstialModalOnce", "true");
}

XmlElement Object(const std::string& name, std::vector<XmlElement> content) {
    return {.name = "Object", .attributes = {{"name", name}}, .children = std::move(content)};
}

// If a kind of page is too new, the older pages only show its texts.
void KeepTexts(XmlElement& page) {
    std::erase_if(page.attributes, [](auto& one) { return one.first != "say" && one.first != "hint"; });
    page.attributes.emplace_back("template", "UI/Lessons/Text Page");
    page.children.clear();
}

XmlElement PageOf(const XmlElement& page) {
    XmlElement component = page;
    component.name = NameOf(page, pages, "LessonActivityImageText");
    if (!pages.contains(page.name)) KeepTexts(component);
    if (page.name == "Spelling") MakeWriting(component, page);
    if (page.name == "WordParts") MakeSliders(component, page);
    if (page.name == "SoundSliderOnboardingModeling") GuardTutorial(component);
    return Object(page.name, {component});
}

XmlElement TaskOf(const XmlElement& task) {
    XmlElement info{.name = "LessonTaskInfo", .attributes = {{"type", NameOf(task, tasks, "QUICK_CHECK")}}};
    XmlElement subTask{.name = "LessonSubTaskInfo"};
    const std::string skills = Value(task, "skills");
    if (TeachesSounds(task.name))
        info.attributes.emplace_back("soundBoardButtons", Replace(skills, "_", ""));
    else
        subTask.attributes.emplace_back("label", skills);

    std::vector<XmlElement> group{subTask};
    for (const XmlElement& page : task.children)
        // Spelling becomes writing here, and this kind of task already has a page for writing the word.
        if (task.name != "SpellingAndWriting" || page.name != "Spelling") group.push_back(PageOf(page));
    return Object(task.name, {info, Object("Pages", std::move(group))});
}

// Uses the cards in the lesson's plan entry, or else one for each suggested book or game. Cards without a
// text show the title.
XmlElement CardsOf(const XmlElement& planned, const XmlElement& suggestions, const fs::path& content) {
    XmlElement cards{.name = "postLessonTasks"};
    for (const XmlElement& child : planned.children)
        if (child.name == "PostLessonSuggestionInfo") cards.children.push_back(child);
    if (!cards.children.empty()) return cards;
    for (const XmlElement& suggestion : suggestions.children) {
        const bool isBook = suggestion.name == "Book";
        const std::string& item = Value(suggestion, isBook ? "book" : "game");
        const fs::path file = content / (item + ".xml");
        if (item.empty() || !exists(file)) continue;
        const auto data = ParseXml(Job().Read(file), file);
        if (!data) continue;
        const std::string& text = Value(suggestion, "text");
        cards.children.push_back(
            {.name = "PostLessonSuggestionInfo",
             .attributes = {
                 {"suggestionText", text.empty() ? Value(*data, "title") : text},
                 {"suggestionTemplate", isBook ? "UI/Lessons/Suggested Book" : "UI/Lessons/Suggested Game"},
                 {"taskParameter", Value(*data, "id")}}});
    }
    return cards;
}

// Whether the app knows all of the lesson's tasks and pages. If not, the check of all lessons reports it.
bool IsKnown(const XmlElement& lesson) {
    return std::ranges::all_of(lesson.children, [](const XmlElement& task) {
        return FindEnum<TaskType>(task.name) &&
               std::ranges::all_of(task.children, [](const XmlElement& page) {
                   return FindEnum<ActivityType>(page.name).has_value();
               });
    });
}

XmlElement SuggestionsIn(const XmlElement& list) {
    XmlElement suggestions{.name = "suggestedActivities"};
    std::ranges::copy_if(list.children, std::back_inserter(suggestions.children), &IsSuggestion);
    return suggestions;
}

// Reads the plan of all lessons. Calls `blueprint` for each one that has been written, such as "Lesson 7".
void EachBlueprint(const fs::path& plan, std::string_view content,
                   const std::function<void(std::string_view, std::string_view)>& blueprint) {
    const auto sequence = ParseXml(content, plan);
    if (!sequence) return;
    std::map<std::string, std::string, std::less<>> generatedLists; // for lessons without any in the plan
    EachActivityList(plan, content, [&](std::string_view lesson, std::string_view list) {
        generatedLists.emplace(lesson, list);
    });
    const fs::path folder = ContentFolderOf(plan);
    std::set<std::string> names; // duplicate ids are reported by the check of the plan
    for (const XmlElement& planned : sequence->children) {
        const std::string name = "Lesson " + Value(planned, "id");
        const fs::path file = folder / "Lessons/Data" / (name + ".xml");
        if (!exists(file) || names.contains(name)) continue;
        names.insert(name);
        const auto lesson = ParseXml(Job().Read(file), file);
        if (!lesson || !IsKnown(*lesson)) continue;

        const auto generated = generatedLists.find(name);
        const XmlElement suggestions = generated == generatedLists.end()
                                           ? SuggestionsIn(planned)
                                           : SuggestionsIn(*ParseXml(generated->second, plan));
        std::vector<XmlElement> parts{{.name = "LessonContents",
                                       .attributes = {{"about", Value(planned, "about")}},
                                       .children = {suggestions, CardsOf(planned, suggestions, folder)}}};
        for (const XmlElement& task : lesson->children) parts.push_back(TaskOf(task));
        blueprint(name, PrintXml(Object(name, std::move(parts))));
    }
}

const SourceKinds kinds{
    {"Data/Curriculum.xml", "UI/Lessons/Contents Blueprints/*.xml", WriteText, EachBlueprint}};

} // namespace
