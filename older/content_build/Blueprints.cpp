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

// The older pages' names for kinds of tasks and pages. Newer kinds aren't listed.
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

const char* NameOf(const XmlElement& element, const Names& names, const char* ofNewerKind) {
    const auto name = names.find(element.name);
    return name == names.end() ? ofNewerKind : name->second;
}

// A word to build from letters becomes a word to write. The authored prompt mentions the letters, so it's
// replaced.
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

// Ends a tutorial with a dialog that sums it up. The lesson then also asks before anyone skips the tutorial.
// Each device shows only one of the two, and only once.
void AddSummary(XmlElement& page) {
    page.attributes.emplace_back("interstialCompleteModal", "UI/Lessons/Tutorial Done");
    page.attributes.emplace_back("onlyShowInterstialModalOnce", "true");
}

XmlElement Object(const std::string& name, std::vector<XmlElement> content) {
    return {.name = "Object", .attributes = {{"name", name}}, .children = std::move(content)};
}

// Leaves only the texts, for newer kinds of pages.
void KeepTexts(XmlElement& page) {
    std::erase_if(page.attributes, [](auto& one) { return one.first != "say" && one.first != "hint"; });
    page.attributes.emplace_back("template", "UI/Lessons/Text Page");
    page.children.clear();
}

// Converts an authored page to an object that the older pages can show.
XmlElement ConvertPage(const XmlElement& authored) {
    XmlElement component = authored;
    component.name = NameOf(authored, pages, "LessonActivityImageText");
    if (!pages.contains(authored.name)) KeepTexts(component);
    if (authored.name == "Spelling") MakeWriting(component, authored);
    if (authored.name == "WordParts") MakeSliders(component, authored);
    if (authored.name == "SoundSliderOnboardingModeling") AddSummary(component);
    return Object(authored.name, {component});
}

// Converts an authored task to an object with a description of the task, and another object with its pages.
XmlElement ConvertTask(const XmlElement& authored) {
    const char* type = NameOf(authored, tasks, "QUICK_CHECK");
    XmlElement info{.name = "LessonTaskInfo", .attributes = {{"type", type}}};
    XmlElement subTask{.name = "LessonSubTaskInfo"};
    const std::string skills = Value(authored, "skills");
    if (TeachesSounds(authored.name))
        info.attributes.emplace_back("soundBoardButtons", Replace(skills, "_", ""));
    else
        subTask.attributes.emplace_back("label", skills);

    std::vector<XmlElement> group{subTask};
    for (const XmlElement& page : authored.children) {
        // Spelling pages become writing pages. This kind of task already has one for the same word.
        const bool isRepetition = authored.name == "SpellingAndWriting" && page.name == "Spelling";
        if (!isRepetition) group.push_back(ConvertPage(page));
    }
    return Object(authored.name, {info, Object("Pages", std::move(group))});
}

// A card that suggests a book or game after the lesson, with the suggestion's text or else the title. Empty
// if there's no such book or game.
std::optional<XmlElement> CardFor(const XmlElement& suggestion, const fs::path& content) {
    const bool isBook = suggestion.name == "Book";
    const std::string& item = Value(suggestion, isBook ? "book" : "game");
    const fs::path file = content / (item + ".xml");
    if (item.empty() || !exists(file)) return {};
    const auto data = ParseXml(Job().Read(file), file);
    if (!data) return {};
    const std::string& text = Value(suggestion, "text");
    return XmlElement{.name = "PostLessonSuggestionInfo",
                      .attributes = {{"suggestionText", text.empty() ? Value(*data, "title") : text},
                                     {"suggestionTemplate",
                                      isBook ? "UI/Lessons/Suggested Book" : "UI/Lessons/Suggested Game"},
                                     {"taskParameter", Value(*data, "id")}}};
}

// Uses the cards in the lesson's plan entry, or else makes one for each suggestion.
XmlElement CardsOf(const XmlElement& planned, const XmlElement& suggestions, const fs::path& content) {
    XmlElement cards{.name = "postLessonTasks"};
    for (const XmlElement& child : planned.children)
        if (child.name == "PostLessonSuggestionInfo") cards.children.push_back(child);
    if (!cards.children.empty()) return cards;
    for (const XmlElement& suggestion : suggestions.children)
        if (auto card = CardFor(suggestion, content)) cards.children.push_back(std::move(*card));
    return cards;
}

// Whether the app knows all of the lesson's tasks and pages. The check of all lessons reports unknown ones.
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

// Converts a lesson to the template that the older pages load.
XmlElement BlueprintOf(const std::string& name, const XmlElement& lesson, const XmlElement& planned,
                       const XmlElement& suggestions, const fs::path& content) {
    std::vector<XmlElement> parts{{.name = "LessonContents",
                                   .attributes = {{"about", Value(planned, "about")}},
                                   .children = {suggestions, CardsOf(planned, suggestions, content)}}};
    for (const XmlElement& task : lesson.children) parts.push_back(ConvertTask(task));
    return Object(name, std::move(parts));
}

// Reads the plan of all lessons. Reports a blueprint for each one that has been written, such as "Lesson 7".
void EachBlueprint(const fs::path& plan, std::string_view content,
                   const std::function<void(std::string_view name, std::string_view xml)>& report) {
    const auto sequence = ParseXml(content, plan);
    if (!sequence) return;
    // Suggestions for lessons without any in the plan.
    std::map<std::string, std::string, std::less<>> generatedLists;
    EachActivityList(plan, content, [&](std::string_view lesson, std::string_view list) {
        generatedLists.emplace(lesson, list);
    });
    const fs::path folder = ContentFolderOf(plan);
    std::set<std::string> names; // skips lessons with a repeated id, which the check of the plan reports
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
        report(name, PrintXml(BlueprintOf(name, *lesson, planned, suggestions, folder)));
    }
}

const SourceKinds kinds{
    {"Data/Curriculum.xml", "UI/Lessons/Contents Blueprints/*.xml", WriteText, EachBlueprint}};

} // namespace
