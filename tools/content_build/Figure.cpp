#include "tools/content_build/Figure.h"
#include "tools/content_build/Job.h"
#include "tools/content_build/Moves.h"
#include "tools/content_build/Picture.h"
#include "tools/content_build/Points.h"
#include "tools/content_build/Xml.h"
#include <algorithm>
#include <cairo.h>
#include <cmath>
#include <fmt/format.h>
#include <librsvg/rsvg.h>
#include <map>
#include <memory>
#include <numeric>
#include <set>
#include <sstream>
#include <string>
#include <utility>
#include <vector>

namespace {

constexpr double Gap = 8; // pixels between parts on a sheet, enough even when they're drawn smaller

struct Box {
    double x = 0, y = 0, width = 0, height = 0;

    Point Middle() const { return {x + width / 2, y + height / 2}; }
};

bool IsPart(pugi::xml_node node) {
    return std::ranges::any_of(node.attributes(), [](auto attribute) {
        static constexpr std::string_view marks[] = {"data-part", "data-mood", "data-if", "data-colour"};
        return std::ranges::count(marks, attribute.name()) > 0;
    });
}

// Something that moves, changes or appears independently. It rotates around the origin of its own group.
struct Part {
    std::string name;
    pugi::xml_node group;
    size_t around; // index of the parent part
    bool isHidden = false;
    Point place = {}; // its origin, in drawing points
};

// Shapes of a part that are drawn between two of its subparts.
struct Piece {
    size_t part;
    std::vector<pugi::xml_node> shapes;
    Box ink = {};   // in drawing points
    Box sheet = {}; // in sheet pixels
};

// One look of a figure, cut into parts.
class Look {
public:
    explicit Look(Job& startedJob) : job(startedJob), scale(3) {
        const std::string text = Flatten(job);
        picture.load_buffer(text.data(), text.size());
        const auto drawing = picture.document_element();
        scale = drawing.attribute("data-scale").as_double(3);
        parts.push_back({job.source.stem(), drawing, 0});
        Cut(drawing, 0);
        Measure();
    }

    std::vector<Part> parts; // the first is the whole drawing
    std::map<std::string, std::vector<std::string>> moods;
    std::set<std::string> switches, colors, numbers; // as elements of a FigureDrawing

    Surface AtRest() {
        for (Piece& piece : pieces) Show(piece, !IsHidden(piece.part));
        Surface surface(cairo_image_surface_create(CAIRO_FORMAT_ARGB32, int(size.width * scale),
                                                   int(size.height * scale)),
                        cairo_surface_destroy);
        Draw(surface, size, {0, 0, size.width * scale, size.height * scale});
        return surface;
    }

    Surface Sheet() {
        const Box sheet = Pack();
        Surface surface(cairo_image_surface_create(CAIRO_FORMAT_ARGB32, int(sheet.width), int(sheet.height)),
                        cairo_surface_destroy);
        for (Piece& piece : pieces) {
            ShowOnly(&piece);
            Draw(surface, piece.ink, piece.sheet);
        }
        return surface;
    }

    std::string Objects() {
        Pack();
        return ObjectOf(0);
    }

    // The size of the whole drawing and its center relative to where the figure stands, in units.
    std::string Size() const {
        return fmt::format("size=\"{:.3f} {:.3f}\" center=\"{}\"", size.width / PointsPerUnit,
                           size.height / PointsPerUnit, Between(parts[0].place, size.Middle()));
    }

private:
    Job& job;
    pugi::xml_document picture;
    double scale;
    Box size;
    std::vector<Piece> pieces;
    std::map<std::string, int> counts;

    void Cut(pugi::xml_node around, size_t part) {
        for (auto node : around.children()) {
            if (node.type() != pugi::node_element || node.name() == std::string_view("defs")) continue;
            if (IsPart(node))
                Cut(node, AddPart(node, part));
            else if (node.find_node(IsPart))
                Cut(node, part);
            else if (!pieces.empty() && pieces.back().part == part)
                pieces.back().shapes.push_back(node);
            else
                pieces.push_back({part, {node}});
        }
    }

    size_t AddPart(pugi::xml_node node, size_t around) {
        auto word = [&](const char* attribute) { return std::string(node.attribute(attribute).value()); };
        const std::string mood = word("data-mood"), condition = word("data-if"), color = word("data-colour");
        Part part{word("data-part"), node, around};
        if (!mood.empty()) {
            auto& all = moods[parts[around].name];
            part.name = parts[around].name + ' ' + mood;
            part.isHidden = !all.empty();
            all.push_back(mood);
        }
        if (part.name.empty()) {
            const std::string named = condition.empty() ? color : condition;
            part.name = fmt::format("{} {}", named, ++counts[named]);
        }
        auto note = [&](std::set<std::string>& into, const char* kind, std::string_view name,
                        const char* more) {
            into.insert(fmt::format("<{} name=\"{}\" part=\"{}\"{}/>", kind, name, part.name, more));
        };
        if (!condition.empty()) {
            const bool isOff = condition.starts_with("not ");
            note(switches, "Switch", std::string_view(condition).substr(isOff ? 4 : 0),
                 isOff ? " isOff=\"true\"" : "");
            part.isHidden = part.isHidden || !isOff;
        }
        if (!color.empty()) note(colors, "Color", color, "");
        if (const std::string tells = word("data-tells"); !tells.empty()) {
            note(numbers, "Number", tells + "X", " value=\"PositionX\"");
            note(numbers, "Number", tells + "Y", " value=\"PositionY\"");
            note(numbers, "Number", tells + "Rot", " value=\"Rotation\"");
        }
        moods.try_emplace(part.name);
        parts.push_back(part);
        return parts.size() - 1;
    }

    bool IsHidden(size_t part) const {
        return parts[part].isHidden || (part != parts[part].around && IsHidden(parts[part].around));
    }

    static void Show(Piece& piece, bool on) {
        for (auto shape : piece.shapes) {
            shape.remove_attribute("display");
            if (!on) shape.append_attribute("display") = "none";
        }
    }
    void ShowOnly(const Piece* shown) {
        for (Piece& piece : pieces) Show(piece, &piece == shown);
    }

    using Handle = std::unique_ptr<RsvgHandle, decltype(&g_object_unref)>;
    Handle Open() const {
        std::ostringstream text;
        picture.save(text, "", pugi::format_raw);
        GError* error = nullptr;
        Handle handle(rsvg_handle_new_from_data(reinterpret_cast<const guint8*>(text.str().data()),
                                                text.str().size(), &error),
                      &g_object_unref);
        if (!handle) throw Broken(job.source, error->message);
        return handle;
    }

    // The area covered by the drawing, or by the element with this id.
    Box InkOf(const Handle& handle, const char* id) const {
        const RsvgRectangle area{0, 0, size.width, size.height};
        RsvgRectangle ink{};
        GError* error = nullptr;
        if (!rsvg_handle_get_geometry_for_layer(handle.get(), id, &area, &ink, nullptr, &error))
            throw Broken(job.source, error->message);
        return {ink.x, ink.y, ink.width, ink.height};
    }

    void Measure() {
        if (!rsvg_handle_get_intrinsic_size_in_pixels(Open().get(), &size.width, &size.height))
            throw Broken(job.source, "the figure needs a width and a height");
        for (size_t i = 0; i < parts.size(); ++i) {
            auto dot = parts[i].group.append_child("circle");
            dot.append_attribute("id") = fmt::format("place-{}", i).c_str();
            dot.append_attribute("r") = "0.01";
        }
        const Handle withDots = Open();
        for (size_t i = 0; i < parts.size(); ++i) {
            parts[i].place = InkOf(withDots, fmt::format("#place-{}", i).c_str()).Middle();
            parts[i].group.remove_child(parts[i].group.last_child());
        }
        for (Piece& piece : pieces) {
            ShowOnly(&piece);
            piece.ink = InkOf(Open(), nullptr);
        }
        std::erase_if(pieces,
                      [](const Piece& piece) { return piece.ink.width <= 0 || piece.ink.height <= 0; });
    }

    // Arranges the pieces in rows, tallest first, and returns the size of the sheet.
    Box Pack() {
        std::vector<Piece*> all;
        double area = 0, widest = 0;
        for (Piece& piece : pieces) {
            piece.sheet = {0, 0, std::ceil(piece.ink.width * scale) + 2,
                           std::ceil(piece.ink.height * scale) + 2};
            area += (piece.sheet.width + Gap) * (piece.sheet.height + Gap);
            widest = std::max(widest, piece.sheet.width);
            all.push_back(&piece);
        }
        std::ranges::sort(all, {}, [](const Piece* piece) { return std::pair(-piece->sheet.height, piece); });
        const double width = std::max(widest, std::ceil(std::sqrt(area) * 1.1));
        Box row{0, 0, 0, 0};
        for (Piece* piece : all) {
            if (row.x + piece->sheet.width > width) row = {0, row.y + row.height + Gap, 0, 0};
            piece->sheet.x = row.x, piece->sheet.y = row.y;
            row.x += piece->sheet.width + Gap;
            row.height = std::max(row.height, piece->sheet.height);
        }
        return {0, 0, width, row.y + row.height};
    }

    // Draws an area of the drawing, centered in an area of the surface.
    void Draw(const Surface& surface, const Box& from, const Box& to) const {
        std::unique_ptr<cairo_t, decltype(&cairo_destroy)> canvas(cairo_create(surface.get()), cairo_destroy);
        cairo_rectangle(canvas.get(), to.x, to.y, to.width, to.height);
        cairo_clip(canvas.get());
        cairo_translate(canvas.get(), to.Middle().x, to.Middle().y);
        cairo_scale(canvas.get(), scale, scale);
        cairo_translate(canvas.get(), -from.Middle().x, -from.Middle().y);
        const RsvgRectangle area{0, 0, size.width, size.height};
        GError* error = nullptr;
        if (!rsvg_handle_render_document(Open().get(), canvas.get(), &area, &error))
            throw Broken(job.source, error->message);
    }

    // The offset between two points of the drawing, in world units.
    static std::string Between(Point from, Point to) {
        return fmt::format("{:.4f} {:.4f}", (to.x - from.x) / PointsPerUnit, (from.y - to.y) / PointsPerUnit);
    }

    std::string ObjectOf(size_t number) const {
        const Part& part = parts[number];
        std::string text = fmt::format("<Object name=\"{}\" position=\"{}\"{}>", part.name,
                                       Between(parts[part.around].place, part.place),
                                       part.isHidden ? " active=\"false\"" : "");
        for (size_t i = 0; i < pieces.size(); ++i) {
            if (pieces[i].part != number) continue;
            const Box& sheet = pieces[i].sheet;
            text += fmt::format("<Object position=\"{}\"><SpriteRenderer sprite=\"{}\" area=\"{} {} {} {}\" "
                                "size=\"{:.4f} {:.4f}\" order=\"{}\"/></Object>",
                                Between(part.place, pieces[i].ink.Middle()), job.path, sheet.x, sheet.y,
                                sheet.width, sheet.height, sheet.width / scale / PointsPerUnit,
                                sheet.height / scale / PointsPerUnit, i);
        }
        for (size_t i = 1; i < parts.size(); ++i)
            if (parts[i].around == number) text += ObjectOf(i);
        return text + "</Object>";
    }
};

struct Source {
    std::string text;
    pugi::xml_document document;

    Source(const std::filesystem::path& file, std::string content)
        : text(std::move(content)), document(ParseDocument(file, text)) {}
};

} // namespace

void EachLook(const std::filesystem::path& file, std::string_view content,
              const std::function<void(std::string_view, std::string_view)>& found) {
    const Source source(file, std::string(content));
    const std::string folder = file.stem().string() + '/';
    const auto figure = source.document.document_element();
    for (auto look : figure.children("look"))
        found(folder + look.attribute("name").value(), look.attribute("style").value());
    // The text can't be empty, or the cache would confuse the parts with the drawing of the same name.
    if (!figure.child("look")) found(folder + file.stem().string(), ";");
}

void DrawParts(Job& job) { Save(Look(job).Sheet(), job.product); }

void PlaceParts(Job& job) { job.Write(Look(job).Objects()); }

void MakeFigure(Job& job) {
    const Source source(job.source, job.Read(job.source));
    const auto fail = [&](pugi::xml_node at, const std::string& error) {
        throw Broken(job.source, source.text, size_t(at.offset_debug()), error);
    };
    const auto bare = source.document.find_node([](pugi::xml_node node) {
        return IsPart(node) && node.name() != std::string_view("g") && node.name() != std::string_view("use");
    });
    if (bare) fail(bare, fmt::format("a part is a group: put the <{}> into a <g>", bare.name()));

    std::string looks, size;
    std::map<std::string, std::vector<std::string>> moods;
    std::set<std::string> switches, colors, numbers;
    EachLook(job.source, source.text, [&](std::string_view name, std::string_view variables) {
        job.text = variables;
        Look look(job);
        if (size.empty()) size = look.Size();
        moods.merge(look.moods);
        switches.merge(look.switches), colors.merge(look.colors), numbers.merge(look.numbers);
        const std::filesystem::path path = std::filesystem::path(job.path).replace_filename(name);
        looks += fmt::format("<Look name=\"{}\" parts=\"{}\"/>", path.filename().string(), path.string());
    });
    job.text.clear();
    auto all = [](const std::set<std::string>& elements) {
        return std::accumulate(elements.begin(), elements.end(), std::string());
    };
    const auto figure = source.document.document_element();
    const std::string moves = MakeMoves(figure, moods, fail);
    job.Write(fmt::format(
        "<FigureDrawing {} on=\"{}\"><looks>{}</looks><switches>{}</switches><colors>{}</colors>"
        "<numbers>{}</numbers>{}</FigureDrawing>",
        size, figure.attribute("data-on").value(), looks, all(switches), all(colors), all(numbers), moves));
}

void DrawLooks(Job& job) {
    std::vector<Surface> looks;
    EachLook(job.source, job.Read(job.source), [&](std::string_view, std::string_view variables) {
        job.text = variables;
        looks.push_back(Look(job).AtRest());
    });
    Save(SideBySide(looks), job.product);
}
