#include "tools/content_build/Picture.h"
#include "engine/base/Nearest.h"
#include "engine/base/Text.h"
#include "tools/content_build/Job.h"
#include "tools/content_build/PictureCheck.h"
#include "tools/content_build/Variables.h"
#include "tools/content_build/Xml.h"
#include <algorithm>
#include <cairo-pdf.h>
#include <cmath>
#include <cstdlib>
#include <fmt/format.h>
#include <functional>
#include <iterator>
#include <librsvg/rsvg.h>
#include <map>
#include <pugixml.hpp>
#include <set>
#include <sstream>
#include <stdexcept>
#include <utility>
#include <vector>

namespace {

// The variables in effect within an element.
struct Palette {
    const Palette* outer = nullptr;
    Variables variables = {};

    const std::string* Find(std::string_view name) const {
        if (auto variable = variables.find(name); variable != variables.end()) return &variable->second;
        return outer ? outer->Find(name) : nullptr;
    }
};

struct SourceFile {
    std::filesystem::path path;
    std::string text;
    pugi::xml_document document;
};

// An element with the file it's in, which error messages and relative paths need.
struct Element {
    pugi::xml_node node;
    const SourceFile* file;
};

[[noreturn]] void Fail(const Element& element, const std::string& error) {
    throw Broken(element.file->path, element.file->text, size_t(element.node.offset_debug()), error);
}

// The numbers that a film has at a certain time.
struct Key {
    double time;
    std::vector<double> numbers;
    bool isHit; // arrives and leaves at full speed, like a ball at the floor
};

// How far the numbers have moved from one key to the next, from 0 to 1. They ease in and out, except at hits.
double Eased(double timeShare, const Key& from, const Key& to) {
    if (from.isHit && to.isHit) return timeShare;
    if (from.isHit) return timeShare * (2 - timeShare);
    if (to.isHit) return timeShare * timeShare;
    return timeShare * (timeShare * (3 - 2 * timeShare));
}

// Copies a picture into a single document without external files, `use` elements or variables.
class Drawing {
public:
    Drawing(Job& startedJob, double atSeconds, const Cues& filmCues)
        : job(startedJob), seconds(atSeconds), cues(filmCues) {
        palette.variables = ReadPalette(job);
        if (auto speaker = cues.SpeakerAt(seconds); !speaker.empty()) {
            const bool isMouthWide = std::fmod(seconds, 0.3) < 0.15;
            palette.variables["--" + speaker + "-says"] = isMouthWide ? "laugh" : "oh";
        }
        const SourceFile& source = Open(job.source);
        Copy({source.document.document_element(), &source}, picture, palette);
    }

    std::string Text() const {
        std::ostringstream text;
        picture.save(text, "", pugi::format_raw);
        return text.str();
    }

    double PixelsPerPoint() const { return picture.document_element().attribute("data-scale").as_double(3); }

private:
    Job& job;
    const double seconds;
    const Cues& cues;
    Palette palette;
    std::map<std::filesystem::path, SourceFile> files;
    // The last `use` in the picture's own file. Find blames it if its variables select a missing shape.
    pugi::xml_node lastUseInPicture;
    pugi::xml_document picture;
    int definitions = 0;
    int depth = 0;

    const SourceFile& Open(const std::filesystem::path& path) {
        auto [entry, isNew] = files.try_emplace(path);
        SourceFile& file = entry->second;
        if (isNew) {
            file.path = path;
            file.text = job.Read(path);
            file.document = ParseDocument(path, file.text);
            // In a film, only the files that the first frame uses are checked.
            if (seconds == 0) CheckPicture(path, file.text, file.document);
        }
        return file;
    }

    // Copies an element with all variables filled in. Those in its style also apply to everything inside it.
    void Copy(const Element& original, pugi::xml_node parent, const Palette& outerPalette) {
        const pugi::xml_node node = original.node;
        Palette innerPalette{&outerPalette};
        EachVariable(node.attribute("style").value(), [&](auto name, auto value) {
            innerPalette.variables.emplace(name, Filled(std::string(value), original, outerPalette));
        });
        static constexpr std::string_view notDrawn[] = {"say", "look", "move"};
        if (std::ranges::count(notDrawn, node.name()) || !IsShown(original)) return;
        if (node.name() == std::string_view("use")) return CopyUsed(original, parent, innerPalette);

        auto copy = parent.append_child(node.name());
        CopyAttributes(original, copy, innerPalette);
        for (auto child : node.children()) {
            std::string_view name = child.name();
            if (child.type() != pugi::node_element)
                copy.append_child(child.type())
                    .set_value(Filled(child.value(), original, innerPalette).c_str());
            else if (name != "defs" && name != "symbol") // these are copied only where they're used
                Copy({child, original.file}, copy, innerPalette);
        }
    }

    // `data-show="moose moose.end"` shows an element only between these two times.
    bool IsShown(const Element& element) const {
        auto times = Words(element.node.attribute("data-show").value());
        if (times.empty()) return true;
        if (times.size() != 2) Fail(element, "data-show needs two times");
        return seconds >= Time(times[0], element) && seconds < Time(times[1], element);
    }

    double Time(std::string_view text, const Element& element) const {
        try {
            return cues.Time(text);
        } catch (const std::invalid_argument& error) { Fail(element, error.what()); }
    }

    void CopyAttributes(const Element& original, pugi::xml_node copy, const Palette& innerPalette) {
        for (auto attribute : original.node.attributes()) {
            std::string_view name = attribute.name();
            std::string value = Filled(attribute.value(), original, innerPalette);
            if (name == "xlink:href") name = "href";
            // Refers to a copy, which has the colors in effect here.
            if (name == "href" && value.starts_with('#'))
                value = '#' + Define(value.substr(1), original, innerPalette);
            copy.append_attribute(std::string(name).c_str()) = value.c_str();
        }
    }

    // Replaces a `use` with a group that contains the shape it refers to.
    void CopyUsed(const Element& use, pugi::xml_node parent, const Palette& innerPalette) {
        if (use.file->path == job.source) lastUseInPicture = use.node;
        auto group = parent.append_child("g");
        CopyGroupAttributes(use, group, innerPalette);
        const Element shape = ShapeOf(use, innerPalette);
        CopyShape(shape, group, use, innerPalette);

        // A symbol becomes an svg. Both get their size from the `use`, if it has one.
        auto copy = group.first_child();
        std::string_view name = copy.name();
        if (name != "svg" && name != "symbol") return;
        copy.set_name("svg");
        for (const char* length : {"width", "height"}) {
            if (!use.node.attribute(length)) continue;
            copy.remove_attribute(length);
            copy.append_attribute(length) = use.node.attribute(length).value();
        }
    }

    void CopyGroupAttributes(const Element& use, pugi::xml_node group, const Palette& innerPalette) {
        auto filled = [&](const char* name) {
            return Filled(use.node.attribute(name).value(), use, innerPalette);
        };
        static constexpr std::string_view notCopied[] = {"href",  "xlink:href", "x",        "y",
                                                         "width", "height",     "transform"};
        for (auto attribute : use.node.attributes())
            if (!std::ranges::count(notCopied, attribute.name()))
                group.append_attribute(attribute.name()) = filled(attribute.name()).c_str();
        // A group has no x and y, so they become part of its transform.
        const std::string transform = filled("transform"), x = filled("x"), y = filled("y");
        group.append_attribute("transform") =
            fmt::format("{} translate({},{})", transform, atof(x.c_str()), atof(y.c_str())).c_str();
    }

    // What a `use` refers to: `#shape` in the same file, `Other.svg#shape`, or all of `Other.svg`.
    Element ShapeOf(const Element& use, const Palette& innerPalette) {
        const auto href = use.node.attribute("href");
        const std::string target =
            Filled((href ? href : use.node.attribute("xlink:href")).value(), use, innerPalette);
        const std::string_view reference = target;
        const size_t hash = std::min(reference.find('#'), reference.size());
        const std::string_view fileName = reference.substr(0, hash);
        const bool hasId = hash < reference.size();
        const SourceFile* file = use.file;
        if (!fileName.empty()) {
            const auto path = (use.file->path.parent_path() / fileName).lexically_normal();
            if (!std::filesystem::exists(path)) Fail(use, fmt::format("there is no {}", path.string()));
            file = &Open(path);
        }
        if (!hasId) return {file->document.document_element(), file};
        return Find(reference.substr(hash + 1), *file, use);
    }

    // Copies the element with this id into the picture, with the colors in effect here. Returns its new id.
    std::string Define(std::string_view id, const Element& referrer, const Palette& innerPalette) {
        auto holder = picture.document_element().append_child("defs");
        std::string newId = fmt::format("defined-{}", ++definitions);
        CopyShape(Find(id, *referrer.file, referrer), holder, referrer, innerPalette);
        auto copy = holder.first_child();
        copy.remove_attribute("id");
        copy.append_attribute("id") = newId.c_str();
        return newId;
    }

    void CopyShape(const Element& shape, pugi::xml_node parent, const Element& referrer,
                   const Palette& innerPalette) {
        ++depth;
        if (depth > 50) Fail(referrer, "the shape uses itself");
        Copy(shape, parent, innerPalette);
        --depth;
    }

    // The element with this id. If there is none, throws an error about the element that refers to it.
    Element Find(std::string_view id, const SourceFile& file, const Element& referrer) const {
        auto found = file.document.find_node([&](auto node) { return node.attribute("id").value() == id; });
        if (found) return {found, &file};
        std::vector<std::string> ids;
        for (auto shape : file.document.select_nodes("//@id")) ids.emplace_back(shape.attribute().value());
        const std::string error =
            fmt::format("{} has no '{}'{}", file.path.string(), id, NearestNameHint(id, ids));
        // If a variable selects the missing shape, such as a pose, the mistake is where the variable was set.
        const std::string_view href = referrer.node.attribute("href").value();
        const bool isSelectedByVariable = href.find("var(") != href.npos;
        if (isSelectedByVariable && lastUseInPicture) Fail({lastUseInPicture, &files.at(job.source)}, error);
        Fail(referrer, error);
    }

    // Replaces `var(--name)`, `var(--name, value)` and `at(0 10, 1.5 40)` with their values, and the ids in
    // `url(#id)` with new ones.
    std::string Filled(std::string text, const Element& element, const Palette& innerPalette) {
        text = Fill(
            std::move(text), [&](auto name) { return innerPalette.Find(name); },
            [&](size_t, const std::string& error) { Fail(element, error); });
        while (auto call = FindCall(text, "at"))
            text.replace(call->begin, call->length, CurrentNumbers(call->inside, element));
        constexpr std::string_view url = "url(#";
        size_t begin = text.find(url);
        while (begin != text.npos) {
            begin += url.size();
            const size_t length = text.find(')', begin) - begin;
            text.replace(begin, length, Define(text.substr(begin, length), element, innerPalette));
            begin = text.find(url, begin);
        }
        return text;
    }

    // Interpolates between keys: "0 10, 1.5 40" moves from 10 to 40 within 1.5 seconds.
    std::string CurrentNumbers(std::string_view text, const Element& element) const {
        const std::vector<Key> keys = ReadKeys(text, element);
        const auto next = std::ranges::find_if(keys, [&](const Key& key) { return key.time > seconds; });
        const Key& to = next == keys.end() ? keys.back() : *next;
        const Key& from = next == keys.begin() ? to : *std::prev(next);
        const double length = to.time - from.time;
        const double timeShare = length > 0 ? (seconds - from.time) / length : 0;
        const double share = Eased(timeShare, from, to);
        std::string result;
        for (size_t i = 0; i < to.numbers.size(); ++i)
            result += fmt::format("{:.3f} ", std::lerp(from.numbers[i], to.numbers[i], share));
        return result;
    }

    // Each key is a time followed by its numbers, "1.5 40". At a hit, there's an exclamation mark: "1.5! 40".
    std::vector<Key> ReadKeys(std::string_view text, const Element& element) const {
        std::vector<Key> keys;
        std::istringstream parts{std::string(text)};
        for (std::string part; std::getline(parts, part, ',');) {
            const bool isHit = std::erase(part, '!') > 0;
            std::istringstream words(part);
            std::string time;
            words >> time;
            const std::vector<double> numbers(std::istream_iterator<double>(words), {});
            keys.push_back({Time(time, element), numbers, isHit});
            const size_t count = numbers.size();
            if (count == 0 || count != keys[0].numbers.size())
                Fail(element,
                     fmt::format("at({}): each key is a time and as many numbers as the others", text));
        }
        if (keys.empty()) Fail(element, "at() has no keys");
        return keys;
    }
};

} // namespace

std::string Flatten(Job& job) { return Drawing(job, /*atSeconds*/ 0, /*filmCues*/ {}).Text(); }

G_DEFINE_AUTOPTR_CLEANUP_FUNC(RsvgHandle, g_object_unref)

// Draws on a surface created to fit the picture.
static Surface Paint(Job& job, const Drawing& drawing, double scale,
                     const std::function<cairo_surface_t*(double width, double height)>& createSurface) {
    std::string text = drawing.Text();
    g_autoptr(GError) error = nullptr;
    g_autoptr(RsvgHandle) picture =
        rsvg_handle_new_from_data(reinterpret_cast<const guint8*>(text.data()), text.size(), &error);
    if (!picture) throw Broken(job.source, error->message);

    double width = 0, height = 0;
    if (!rsvg_handle_get_intrinsic_size_in_pixels(picture, &width, &height))
        throw Broken(job.source, "the picture needs a width and a height");
    RsvgRectangle area{0, 0, std::round(width * scale), std::round(height * scale)};

    Surface surface(createSurface(area.width, area.height), cairo_surface_destroy);
    std::unique_ptr<cairo_t, decltype(&cairo_destroy)> canvas(cairo_create(surface.get()), cairo_destroy);
    if (!rsvg_handle_render_document(picture, canvas.get(), &area, &error))
        throw Broken(job.source, error->message);
    return surface;
}

Surface Draw(Job& job, double seconds, const Cues& cues) {
    const Drawing drawing(job, seconds, cues);
    return Paint(job, drawing, drawing.PixelsPerPoint(), [](double width, double height) {
        return cairo_image_surface_create(CAIRO_FORMAT_ARGB32, int(width), int(height));
    });
}

void DrawPage(Job& job) {
    const Surface page = Paint(job, Drawing(job, /*atSeconds*/ 0, /*filmCues*/ {}), /*scale*/ 1,
                               [&](double width, double height) {
                                   return cairo_pdf_surface_create(job.product.c_str(), width, height);
                               });
    cairo_surface_finish(page.get());
    if (auto status = cairo_surface_status(page.get()))
        throw Broken(job.product, cairo_status_to_string(status));
}

void Save(const Surface& surface, const std::filesystem::path& file) {
    if (auto status = cairo_surface_write_to_png(surface.get(), file.c_str()))
        throw Broken(file, cairo_status_to_string(status));
}

void DrawPicture(Job& job) { Save(Draw(job), job.product); }

Surface SideBySide(const std::vector<Surface>& pictures) {
    constexpr int columns = 4, width = 360, gap = 8;
    const int height = width * cairo_image_surface_get_height(pictures.at(0).get()) /
                       cairo_image_surface_get_width(pictures[0].get());
    const int rows = (int(pictures.size()) + columns - 1) / columns;
    Surface sheet(
        cairo_image_surface_create(CAIRO_FORMAT_ARGB32, columns * (width + gap), rows * (height + gap)),
        cairo_surface_destroy);
    std::unique_ptr<cairo_t, decltype(&cairo_destroy)> canvas(cairo_create(sheet.get()), cairo_destroy);
    for (int i = 0; i < int(pictures.size()); ++i) {
        const Surface& picture = pictures[size_t(i)];
        const int column = i % columns, row = i / columns;
        const double scale = std::min(double(width) / cairo_image_surface_get_width(picture.get()),
                                      double(height) / cairo_image_surface_get_height(picture.get()));
        cairo_identity_matrix(canvas.get());
        cairo_translate(canvas.get(), column * (width + gap), row * (height + gap));
        cairo_scale(canvas.get(), scale, scale);
        cairo_set_source_surface(canvas.get(), picture.get(), 0, 0);
        cairo_paint(canvas.get());
    }
    return sheet;
}

void DrawSheet(Job& job) {
    std::set<std::filesystem::path> files;
    for (auto& entry : std::filesystem::directory_iterator(job.source))
        if (entry.path().extension() == ".svg") files.insert(entry.path());
    std::vector<Surface> pictures;
    for (auto& file : files) {
        Job one{file, job.product};
        pictures.push_back(Draw(one));
    }
    Save(SideBySide(pictures), job.product);
}
