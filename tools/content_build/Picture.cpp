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
    const Palette* around = nullptr;
    Variables colors = {};

    const std::string* Find(std::string_view name) const {
        if (auto color = colors.find(name); color != colors.end()) return &color->second;
        return around ? around->Find(name) : nullptr;
    }
};

struct Sheet {
    std::filesystem::path file;
    std::string text;
    pugi::xml_document document;
};

// Copies a picture into a single document without external files, `use` elements or variables.
class Drawing {
public:
    Drawing(Job& startedJob, double atSeconds, const Cues& filmCues)
        : job(startedJob), seconds(atSeconds), cues(filmCues) {
        palette.colors = ReadPalette(job);
        if (auto speaker = cues.SpeakerAt(seconds); !speaker.empty())
            palette.colors["--" + speaker + "-says"] = std::fmod(seconds, 0.3) < 0.15 ? "laugh" : "oh";
        const Sheet& sheet = Open(job.source);
        Copy(sheet.document.document_element(), picture, sheet, palette);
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
    std::map<std::filesystem::path, Sheet> sheets;
    pugi::xml_node lastUse; // the last `use` in the picture itself, whose variables may select shapes
    pugi::xml_document picture;
    int definitions = 0;
    int depth = 0;

    [[noreturn]] static void Fail(pugi::xml_node at, const Sheet& sheet, const std::string& text) {
        throw Broken(sheet.file, sheet.text, size_t(at.offset_debug()), text);
    }

    const Sheet& Open(const std::filesystem::path& file) {
        auto [entry, isNew] = sheets.try_emplace(file);
        Sheet& sheet = entry->second;
        if (isNew) {
            sheet.file = file;
            sheet.text = job.Read(file);
            sheet.document = ParseDocument(file, sheet.text);
            if (seconds == 0) CheckPicture(file, sheet.text, sheet.document); // once is enough for a film
        }
        return sheet;
    }

    void Copy(pugi::xml_node from, pugi::xml_node into, const Sheet& sheet, const Palette& around) {
        Palette inner{&around};
        EachVariable(from.attribute("style").value(), [&](auto name, auto value) {
            inner.colors.emplace(name, Filled(std::string(value), from, sheet, around));
        });
        static constexpr std::string_view noShapes[] = {"say", "look", "move"};
        if (std::ranges::count(noShapes, from.name()) || !IsShown(from, sheet)) return;
        if (from.name() == std::string_view("use")) return CopyUsed(from, into, sheet, inner);

        auto copy = into.append_child(from.name());
        CopyAttributes(from, copy, sheet, inner);
        for (auto child : from.children()) {
            std::string_view name = child.name();
            if (child.type() != pugi::node_element)
                copy.append_child(child.type()).set_value(Filled(child.value(), from, sheet, inner).c_str());
            else if (name != "defs" && name != "symbol") // these are copied only where they're used
                Copy(child, copy, sheet, inner);
        }
    }

    // `data-show="moose moose.end"` shows an element only between these two times.
    bool IsShown(pugi::xml_node at, const Sheet& sheet) const {
        auto times = Words(at.attribute("data-show").value());
        if (times.empty()) return true;
        if (times.size() != 2) Fail(at, sheet, "data-show needs two times");
        return seconds >= Time(times[0], at, sheet) && seconds < Time(times[1], at, sheet);
    }

    double Time(std::string_view text, pugi::xml_node at, const Sheet& sheet) const {
        try {
            return cues.Time(text);
        } catch (const std::invalid_argument& error) { Fail(at, sheet, error.what()); }
    }

    void CopyAttributes(pugi::xml_node from, pugi::xml_node copy, const Sheet& sheet, const Palette& inner) {
        for (auto attribute : from.attributes()) {
            std::string_view name = attribute.name();
            std::string value = Filled(attribute.value(), from, sheet, inner);
            if (name == "xlink:href") name = "href";
            if (name == "href" && value.starts_with('#'))
                value = '#' + Define(value.substr(1), from, sheet, inner);
            copy.append_attribute(std::string(name).c_str()) = value.c_str();
        }
    }

    void CopyUsed(pugi::xml_node use, pugi::xml_node into, const Sheet& sheet, const Palette& inner) {
        if (sheet.file == job.source) lastUse = use;
        auto filled = [&](const char* name) {
            return Filled(use.attribute(name).value(), use, sheet, inner);
        };
        auto group = into.append_child("g");
        for (auto attribute : use.attributes()) {
            static constexpr std::string_view own[] = {"href",  "xlink:href", "x",        "y",
                                                       "width", "height",     "transform"};
            if (std::ranges::find(own, attribute.name()) == std::end(own))
                group.append_attribute(attribute.name()) = filled(attribute.name()).c_str();
        }
        group.append_attribute("transform") =
            fmt::format("{} translate({},{})", filled("transform"), atof(filled("x").c_str()),
                        atof(filled("y").c_str()))
                .c_str();

        const std::string target = filled(use.attribute("href") ? "href" : "xlink:href");
        std::string_view reference = target;
        auto hash = std::min(reference.find('#'), reference.size());
        const Sheet* used = &sheet;
        if (hash > 0) {
            auto file = (sheet.file.parent_path() / reference.substr(0, hash)).lexically_normal();
            if (!std::filesystem::exists(file))
                Fail(use, sheet, fmt::format("there is no {}", file.string()));
            used = &Open(file);
        }
        auto shape = hash < reference.size() ? Find(reference.substr(hash + 1), use, sheet, *used)
                                             : used->document.document_element();
        CopyShape(shape, group, use, sheet, *used, inner);

        auto copy = group.first_child();
        std::string_view name = copy.name();
        if (name != "svg" && name != "symbol") return;
        copy.set_name("svg");
        for (const char* length : {"width", "height"}) {
            if (!use.attribute(length)) continue;
            copy.remove_attribute(length);
            copy.append_attribute(length) = use.attribute(length).value();
        }
    }

    // Copies what `url(#id)` refers to into the picture, with the colors in effect here, and returns its new
    // id.
    std::string Define(std::string_view id, pugi::xml_node at, const Sheet& sheet, const Palette& inner) {
        auto holder = picture.document_element().append_child("defs");
        std::string newId = fmt::format("defined-{}", ++definitions);
        CopyShape(Find(id, at, sheet, sheet), holder, at, sheet, sheet, inner);
        holder.first_child().remove_attribute("id");
        holder.first_child().append_attribute("id") = newId.c_str();
        return newId;
    }

    void CopyShape(pugi::xml_node shape, pugi::xml_node into, pugi::xml_node at, const Sheet& sheet,
                   const Sheet& used, const Palette& inner) {
        if (++depth > 50) Fail(at, sheet, "the shape uses itself");
        Copy(shape, into, used, inner);
        --depth;
    }

    pugi::xml_node Find(std::string_view id, pugi::xml_node at, const Sheet& sheet, const Sheet& used) const {
        auto found = used.document.find_node([&](auto node) { return node.attribute("id").value() == id; });
        if (found) return found;
        std::vector<std::string> ids;
        for (auto shape : used.document.select_nodes("//@id")) ids.emplace_back(shape.attribute().value());
        const std::string fault =
            fmt::format("{} has no '{}'{}", used.file.string(), id, ButNearest(id, ids));
        // If a variable selects the missing shape, such as a pose, the mistake is where the variable was set.
        const bool isChosen =
            std::string_view(at.attribute("href").value()).find("var(") != std::string::npos;
        if (isChosen && lastUse) Fail(lastUse, sheets.at(job.source), fault);
        Fail(at, sheet, fault);
    }

    // Replaces `var(--name)`, `var(--name, value)` and `at(0 10, 1.5 40)` with their values, and the ids in
    // `url(#id)` with new ones.
    std::string Filled(std::string text, pugi::xml_node at, const Sheet& sheet, const Palette& inner) {
        text = Fill(
            std::move(text), [&](auto name) { return inner.Find(name); },
            [&](size_t, const std::string& error) { Fail(at, sheet, error); });
        while (auto call = FindCall(text, "at"))
            text.replace(call->begin, call->length, NumbersNow(call->inside, at, sheet));
        for (size_t begin = 0; (begin = text.find("url(#", begin)) != text.npos;) {
            begin += 5;
            auto length = text.find(')', begin) - begin;
            text.replace(begin, length, Define(text.substr(begin, length), at, sheet, inner));
        }
        return text;
    }

    // Each key is a time in seconds, followed by the numbers at that time. Changes ease in and out at each
    // key, except at times with an exclamation mark, like a ball bouncing off the floor.
    std::string NumbersNow(std::string_view text, pugi::xml_node at, const Sheet& sheet) const {
        struct Key {
            bool isHit;
            std::vector<double> numbers; // the time comes first
        };
        std::vector<Key> keys;
        std::istringstream parts{std::string(text)};
        for (std::string part; std::getline(parts, part, ',');) {
            bool isHit = std::erase(part, '!') > 0;
            std::istringstream numbers(part);
            std::string time;
            numbers >> time;
            keys.push_back({isHit, {Time(time, at, sheet)}});
            std::copy(std::istream_iterator<double>(numbers), {}, std::back_inserter(keys.back().numbers));
            if (keys.back().numbers.size() < 2 || keys.back().numbers.size() != keys[0].numbers.size())
                Fail(at, sheet,
                     fmt::format("at({}): each key is a time and as many numbers as the others", text));
        }
        auto after = std::ranges::find_if(keys, [&](auto& key) { return key.numbers[0] > seconds; });
        auto& to = after == keys.end() ? keys.back() : *after;
        auto& from = after == keys.begin() ? to : *std::prev(after);
        double length = to.numbers[0] - from.numbers[0];
        double way = length > 0 ? (seconds - from.numbers[0]) / length : 0;
        if (from.isHit && !to.isHit) way *= 2 - way;
        if (!from.isHit && to.isHit) way *= way;
        if (!from.isHit && !to.isHit) way *= way * (3 - 2 * way);
        std::string result;
        for (size_t i = 1; i < to.numbers.size(); ++i)
            result += fmt::format("{:.3f} ", std::lerp(from.numbers[i], to.numbers[i], way));
        return result;
    }
};

} // namespace

std::string Flatten(Job& job) { return Drawing(job, 0, {}).Text(); }

G_DEFINE_AUTOPTR_CLEANUP_FUNC(RsvgHandle, g_object_unref)

// Draws on a surface created to fit the picture.
static Surface Paint(Job& job, const Drawing& drawing, double scale,
                     const std::function<cairo_surface_t*(double width, double height)>& make) {
    std::string text = drawing.Text();
    g_autoptr(GError) error = nullptr;
    g_autoptr(RsvgHandle) picture =
        rsvg_handle_new_from_data(reinterpret_cast<const guint8*>(text.data()), text.size(), &error);
    if (!picture) throw Broken(job.source, error->message);

    double width = 0, height = 0;
    if (!rsvg_handle_get_intrinsic_size_in_pixels(picture, &width, &height))
        throw Broken(job.source, "the picture needs a width and a height");
    RsvgRectangle area{0, 0, std::round(width * scale), std::round(height * scale)};

    Surface surface(make(area.width, area.height), cairo_surface_destroy);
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
    const Surface page = Paint(job, Drawing(job, 0, {}), 1, [&](double width, double height) {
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
    int place = 0;
    for (auto& picture : pictures) {
        double scale = std::min(double(width) / cairo_image_surface_get_width(picture.get()),
                                double(height) / cairo_image_surface_get_height(picture.get()));
        cairo_identity_matrix(canvas.get());
        cairo_translate(canvas.get(), place % columns * (width + gap), place / columns * (height + gap));
        cairo_scale(canvas.get(), scale, scale);
        cairo_set_source_surface(canvas.get(), picture.get(), 0, 0);
        cairo_paint(canvas.get());
        ++place;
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
