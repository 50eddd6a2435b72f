#include "tools/content_build/NewLetters.h"

#include "app/media/SoundButtonData.h"
#include "engine/base/Text.h"
#include "engine/base/Xml.h"
#include "tools/content_build/Job.h"

#include <algorithm>
#include <fmt/format.h>
#include <ranges>
#include <string>

namespace fs = std::filesystem;

static std::string LastWord(std::string_view text) {
    text = Trim(text);
    return std::string(text.substr(text.find_last_of(' ') + 1));
}

// The first slide with letters shows the new one twice: "A big one, and a small one." The lesson is about the
// small one, which is the last word of the slide's last text.
static std::string NewLetterOf(const XmlElement& lesson) {
    for (const XmlElement& task : lesson.children) {
        if (task.name != "NewLetter" && task.name != "NewSound") continue;
        for (const XmlElement& page : task.children)
            for (const XmlElement& slide : page.children)
                for (const XmlElement& shown : slide.children | std::views::reverse)
                    if (const std::string* letters = shown.Attribute("letters")) return LastWord(*letters);
    }
    return {};
}

static bool HasAnyOf(const std::string& letters, const char* some) {
    return letters.find_first_of(some) != letters.npos;
}

// The sound as people say it: "mmm", but just "t", which can't be drawn out.
static std::string SaidSound(const std::string& letters, const GraphemeData& grapheme) {
    const bool isLong = grapheme.topStyle == GraphemeTopStyle::Long;
    const std::string macron = "\u0304";
    const std::string written = isLong ? letters + macron : letters;
    const bool isSlow = letters.size() == 1 && grapheme.bottomStyle == GraphemeBottomStyle::Slow;
    // A drawn-out w would sound like oo, and y like ee. An x is two sounds, k and s. A long y is a vowel.
    const bool canBeDrawnOut = isSlow && (isLong || !HasAnyOf(letters, "wxy"));
    return canBeDrawnOut ? written + written + written : written;
}

// Makes the letters as large as they fit above the box, and places them on its edge.
static std::string LayoutOf(const std::string& letters, GraphemeTopStyle mark) {
    constexpr double boxEdge = -46, maxSize = 112, maxWidth = 170; // in the picture, where y grows downwards
    const double maxHeight = mark == GraphemeTopStyle::None ? 96 : 82; // leaves space for the mark
    // Relative to the font size
    const double ascent = HasAnyOf(letters, "bdfhijklt") ? 0.76 : 0.52;
    const double descent = HasAnyOf(letters, "gjpqy") ? 0.24 : 0;
    const double height = ascent + descent;

    // No letter is wider than the font size.
    const double size = std::min({maxSize, maxHeight / height, maxWidth / double(letters.size())});
    const double baseline = boxEdge - descent * size, top = boxEdge - height * size;
    return fmt::format("--size: {:.0f}; --line: {:.0f}; --top: {:.0f}", size, baseline, top);
}

// Variables for a picture in which a letter stands on a box.
static std::string VariablesOf(const std::string& markup) {
    std::string letters;
    const auto graphemes = SoundButtonData::ParseWithMarkers(markup);
    for (auto& grapheme : graphemes) letters += grapheme.letter;
    const GraphemeData& first = graphemes.front();
    const bool isSilentE = first.topStyle == GraphemeTopStyle::SilentE; // drawn without a mark
    const GraphemeTopStyle mark = isSilentE ? GraphemeTopStyle::None : first.topStyle;
    return fmt::format("--sound: {}; --letter: {}; --mark: {}; {}", SaidSound(letters, first), letters,
                       EnumName(mark), LayoutOf(letters, mark));
}

// The first sound the grown-up says in the task: rrr in "What begins with [rrr]?"
static std::string SaidSoundOf(const XmlElement& lesson) {
    for (const XmlElement& task : lesson.children) {
        if (task.name != "SayingSounds") continue;
        for (const XmlElement& page : task.children) {
            const std::string* text = page.Attribute("text");
            const size_t begin = text ? text->find('[') : std::string::npos;
            if (begin != std::string::npos) return text->substr(begin + 1, text->find(']') - begin - 1);
        }
    }
    return {};
}

static void EachLesson(const fs::path& picture,
                       const std::function<void(const std::string& name, const XmlElement& lesson)>& visit) {
    const fs::path lessons = (picture.parent_path() / "../Data").lexically_normal();
    if (!exists(lessons)) return;
    for (auto& entry : fs::directory_iterator(lessons)) {
        const auto lesson = ParseXml(Job().Read(entry.path()), entry.path());
        if (!lesson) continue;
        if (const std::string* name = lesson->Attribute("name")) visit(*name, *lesson);
    }
}

void EachNewLetter(const fs::path& picture, std::string_view,
                   const std::function<void(std::string_view, std::string_view)>& letter) {
    EachLesson(picture, [&](auto& name, auto& lesson) {
        const std::string letters = NewLetterOf(lesson);
        if (!letters.empty()) letter(name, VariablesOf(letters));
    });
}

void EachSaidSound(const fs::path& picture, std::string_view content,
                   const std::function<void(std::string_view, std::string_view)>& sound) {
    EachNewLetter(picture, content, sound);
    EachLesson(picture, [&](auto& name, auto& lesson) {
        const bool hasNewLetter = !NewLetterOf(lesson).empty();
        if (hasNewLetter) return; // EachNewLetter has already called `sound`
        const std::string said = SaidSoundOf(lesson);
        if (!said.empty()) sound(name, "--sound: " + said);
    });
}
