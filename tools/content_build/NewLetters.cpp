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

// The slide says "A big one, and a small one". The lesson is about the small one, which comes last.
static std::string NewLetterOf(const XmlElement& lesson) {
    for (const XmlElement& task : lesson.children)
        if (task.name == "NewLetter" || task.name == "NewSound")
            for (const XmlElement& page : task.children)
                for (const XmlElement& slide : page.children)
                    for (const XmlElement& shown : slide.children | std::views::reverse)
                        if (const std::string* letters = shown.Attribute("letters")) {
                            const std::string_view text = Trim(*letters);
                            return std::string(text.substr(text.find_last_of(' ') + 1));
                        }
    return {};
}

static std::string DrawingOf(const std::string& markup) {
    constexpr double boxEdge = -46, highest = 112, widest = 170;
    std::string letters;
    const auto graphemes = SoundButtonData::ParseWithMarkers(markup);
    for (auto& grapheme : graphemes) letters += grapheme.letter;
    const auto holdsAny = [&](const char* some) { return letters.find_first_of(some) != letters.npos; };
    const auto above = graphemes.front().topStyle;
    const auto mark = above == GraphemeTopStyle::SilentE ? GraphemeTopStyle::None : above;
    const double room = mark == GraphemeTopStyle::None ? 96 : 82;

    const bool isLong = above == GraphemeTopStyle::Long;
    const std::string said = isLong ? letters + "\u0304" : letters; // with a macron
    const bool isHeld = letters.size() == 1 && graphemes.front().bottomStyle == GraphemeBottomStyle::Slow &&
                        (isLong || !holdsAny("wxy")); // a drawn-out w would sound like oo, and y like ee
    const std::string sound = isHeld ? said + said + said : said;

    // Relative to the font size
    const double ascent = holdsAny("bdfhijklt") ? 0.76 : 0.52, descent = holdsAny("gjpqy") ? 0.24 : 0;
    const double size = std::min({highest, room / (ascent + descent), widest / double(letters.size())});
    return fmt::format("--sound: {}; --letter: {}; --mark: {}; --size: {:.0f}; --line: {:.0f}; --top: {:.0f}",
                       sound, letters, EnumName(mark), size, boxEdge - descent * size,
                       boxEdge - (ascent + descent) * size);
}

// The first sound the grown-up says in the task: rrr in "What begins with [rrr]?"
static std::string SaidSoundOf(const XmlElement& lesson) {
    for (const XmlElement& task : lesson.children)
        if (task.name == "SayingSounds")
            for (const XmlElement& page : task.children)
                if (const std::string* text = page.Attribute("text"))
                    if (const size_t begin = text->find('['); begin != text->npos)
                        return text->substr(begin + 1, text->find(']') - begin - 1);
    return {};
}

static void EachLesson(const fs::path& picture,
                       const std::function<void(const std::string& name, const XmlElement& lesson)>& visit) {
    const fs::path lessons = (picture.parent_path() / "../Data").lexically_normal();
    if (!exists(lessons)) return;
    for (auto& entry : fs::directory_iterator(lessons)) {
        const auto lesson = ParseXml(Job().Read(entry.path()), entry.path());
        if (const std::string* name = lesson ? lesson->Attribute("name") : nullptr) visit(*name, *lesson);
    }
}

void EachNewLetter(const fs::path& picture, std::string_view,
                   const std::function<void(std::string_view, std::string_view)>& letter) {
    EachLesson(picture, [&](auto& name, auto& lesson) {
        const std::string letters = NewLetterOf(lesson);
        if (!letters.empty()) letter(name, DrawingOf(letters));
    });
}

void EachSaidSound(const fs::path& picture, std::string_view content,
                   const std::function<void(std::string_view, std::string_view)>& sound) {
    EachNewLetter(picture, content, sound);
    EachLesson(picture, [&](auto& name, auto& lesson) {
        const std::string said = NewLetterOf(lesson).empty() ? SaidSoundOf(lesson) : "";
        if (!said.empty()) sound(name, "--sound: " + said);
    });
}
