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
#include <set>
#include <sstream>
#include <string>
#include <utility>
#include <vector>

namespace {

constexpr double Gap = 8; // pixels between parts on a sheet, enough even when they're drawn smaller

struct Box {
    double x = 0, y = 0, width = 0, height = 0;

    Point Center() const { return {x + width / 2, y + height / 2}; }
};

bool IsPart(pugi::xml_node node) {
    return node.attribute("data-part") || node.attribute("data-mood") || node.attribute("data-if") ||
           node.attribute("data-colour");
}

// Something that moves, changes or appears independently. It rotates around the origin of its own group.
struct Part {
    std::string name;
    pugi::xml_node group;
    size_t parent; // an index; the whole drawing is its own parent
    bool isHidden = false;
    Point origin = {}; // in drawing points
};

// Shapes of a part that are drawn one after the other, without a subpart in between.
struct Piece {
    size_t part;
    std::vector<pugi::xml_node> shapes;
    Box areaInDrawing = {}; // in points
    Box areaOnSheet = {};   // in pixels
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
        for (Piece& piece : pieces) SetShown(piece, !IsHidden(piece.part));
        Surface surface(cairo_image_surface_create(CAIRO_FORMAT_ARGB32, int(size.width * scale),
                                                   int(size.height * scale)),
                        cairo_surface_destroy);
        Draw(surface, size, {0, 0, size.width * scale, size.height * scale});
        return surface;
    }

    Surface Sheet() {
        const Box sheet = ArrangeOnSheet();
        Surface surface(cairo_image_surface_create(CAIRO_FORMAT_ARGB32, int(sheet.width), int(sheet.height)),
                        cairo_surface_destroy);
        for (Piece& piece : pieces) {
            ShowOnly(piece);
            Draw(surface, piece.areaInDrawing, piece.areaOnSheet);
        }
        return surface;
    }

    std::string Objects() {
        ArrangeOnSheet();
        return ObjectOf(0);
    }

    // The size of the whole drawing and its center relative to where the figure stands, in units.
    std::string Size() const {
        return fmt::format("size=\"{:.3f} {:.3f}\" center=\"{}\"", size.width / PointsPerUnit,
                           size.height / PointsPerUnit, Offset(parts[0].origin, size.Center()));
    }

private:
    Job& job;
    pugi::xml_document picture;
    double scale;
    Box size;
    std::vector<Piece> pieces;
    std::map<std::string, int> unnamedParts; // how many of them have each switch or color

    // Assigns the shapes in a group to pieces of the part, and finds the parts inside it.
    void Cut(pugi::xml_node group, size_t part) {
        for (auto node : group.children()) {
            if (node.type() != pugi::node_element || node.name() == std::string_view("defs")) continue;
            if (IsPart(node))
                Cut(node, AddPart(node, part));
            else if (node.find_node(IsPart))
                Cut(node, part);
            else if (!pieces.empty() && pieces.back().part == part)
                pieces.back().shapes.push_back(node);
            else // the first shape of the part, or the first one in front of a subpart
                pieces.push_back({part, {node}});
        }
    }

    size_t AddPart(pugi::xml_node node, size_t parent) {
        auto text = [&](const char* attribute) { return std::string(node.attribute(attribute).value()); };
        const std::string mood = text("data-mood"), condition = text("data-if"), color = text("data-colour"),
                          number = text("data-tells");
        Part part{text("data-part"), node, parent};
        if (!mood.empty()) {
            const std::string& parentName = parts[parent].name;
            auto& moodsOfParent = moods[parentName];
            part.name = parentName + ' ' + mood;
            part.isHidden = !moodsOfParent.empty(); // only the first mood shows
            moodsOfParent.push_back(mood);
        }
        if (part.name.empty()) { // named after its switch or color: "hasHat 1"
            const std::string& base = condition.empty() ? color : condition;
            const int count = ++unnamedParts[base];
            part.name = fmt::format("{} {}", base, count);
        }
        if (!condition.empty()) {
            const bool isInverted = condition.starts_with("not ");
            const std::string switchName = isInverted ? condition.substr(4) : condition;
            switches.insert(fmt::format("<Switch name=\"{}\" part=\"{}\"{}/>", switchName, part.name,
                                        isInverted ? " isOff=\"true\"" : ""));
            if (!isInverted) part.isHidden = true; // until the game turns the switch on
        }
        if (!color.empty()) colors.insert(fmt::format("<Color name=\"{}\" part=\"{}\"/>", color, part.name));
        if (!number.empty())
            for (auto [suffix, value] :
                 {std::pair("X", "PositionX"), std::pair("Y", "PositionY"), std::pair("Rot", "Rotation")})
                numbers.insert(fmt::format("<Number name=\"{}{}\" part=\"{}\" value=\"{}\"/>", number, suffix,
                                           part.name, value));
        moods.try_emplace(part.name); // parts without moods are listed, too
        parts.push_back(part);
        return parts.size() - 1;
    }

    bool IsHidden(size_t part) const {
        const size_t parent = parts[part].parent;
        return parts[part].isHidden || (parent != part && IsHidden(parent));
    }

    static void SetShown(Piece& piece, bool isShown) {
        for (auto shape : piece.shapes) {
            shape.remove_attribute("display");
            if (!isShown) shape.append_attribute("display") = "none";
        }
    }
    void ShowOnly(const Piece& shown) {
        for (Piece& piece : pieces) SetShown(piece, &piece == &shown);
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

    // The area covered by the element with this id, or by the whole drawing if it's null.
    Box AreaOf(const Handle& handle, const char* id) const {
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
        MeasureOrigins();
        for (Piece& piece : pieces) {
            ShowOnly(piece);
            piece.areaInDrawing = AreaOf(Open(), nullptr); // of all that's shown
        }
        std::erase_if(pieces, [](const Piece& piece) {
            return piece.areaInDrawing.width <= 0 || piece.areaInDrawing.height <= 0;
        });
    }

    // Draws a dot at the origin of each part, to see where the transforms around it move the dot.
    void MeasureOrigins() {
        for (size_t i = 0; i < parts.size(); ++i) {
            auto dot = parts[i].group.append_child("circle");
            dot.append_attribute("id") = fmt::format("origin-{}", i).c_str();
            dot.append_attribute("r") = "0.01";
        }
        const Handle withDots = Open();
        for (size_t i = 0; i < parts.size(); ++i) {
            parts[i].origin = AreaOf(withDots, fmt::format("#origin-{}", i).c_str()).Center();
            parts[i].group.remove_child(parts[i].group.last_child());
        }
    }

    // Arranges the pieces in rows, tallest first, and returns the size of the sheet.
    Box ArrangeOnSheet() {
        constexpr double margins = 2; // an empty pixel on each side keeps the edges smooth when a part turns
        std::vector<Piece*> tallestFirst;
        double totalArea = 0, maxWidth = 0;
        for (Piece& piece : pieces) {
            Box& area = piece.areaOnSheet;
            area.width = std::ceil(piece.areaInDrawing.width * scale) + margins;
            area.height = std::ceil(piece.areaInDrawing.height * scale) + margins;
            totalArea += (area.width + Gap) * (area.height + Gap);
            maxWidth = std::max(maxWidth, area.width);
            tallestFirst.push_back(&piece);
        }
        std::ranges::sort(tallestFirst, {}, [](const Piece* piece) {
            return std::pair(-piece->areaOnSheet.height, piece); // equally tall ones stay in order
        });

        // The sheet is about square. Rows have gaps at their ends, so they need more room than their pieces.
        const double sheetWidth = std::max(maxWidth, std::ceil(std::sqrt(totalArea) * 1.1));
        double x = 0, y = 0, rowHeight = 0;
        for (Piece* piece : tallestFirst) {
            Box& area = piece->areaOnSheet;
            if (x + area.width > sheetWidth) {
                x = 0;
                y += rowHeight + Gap;
                rowHeight = 0;
            }
            area.x = x;
            area.y = y;
            x += area.width + Gap;
            rowHeight = std::max(rowHeight, area.height);
        }
        return {0, 0, sheetWidth, y + rowHeight};
    }

    // Draws an area of the drawing, centered in an area of the surface.
    void Draw(const Surface& surface, const Box& from, const Box& to) const {
        std::unique_ptr<cairo_t, decltype(&cairo_destroy)> canvas(cairo_create(surface.get()), cairo_destroy);
        cairo_rectangle(canvas.get(), to.x, to.y, to.width, to.height);
        cairo_clip(canvas.get());
        cairo_translate(canvas.get(), to.Center().x, to.Center().y);
        cairo_scale(canvas.get(), scale, scale);
        cairo_translate(canvas.get(), -from.Center().x, -from.Center().y);
        const RsvgRectangle area{0, 0, size.width, size.height};
        GError* error = nullptr;
        if (!rsvg_handle_render_document(Open().get(), canvas.get(), &area, &error))
            throw Broken(job.source, error->message);
    }

    // The offset between two points of the drawing, in world units.
    static std::string Offset(Point from, Point to) {
        return fmt::format("{:.4f} {:.4f}", (to.x - from.x) / PointsPerUnit, (from.y - to.y) / PointsPerUnit);
    }

    // The object of a part, with its pieces and the parts inside it.
    std::string ObjectOf(size_t partIndex) const {
        const Part& part = parts[partIndex];
        std::string text = fmt::format("<Object name=\"{}\" position=\"{}\"{}>", part.name,
                                       Offset(parts[part.parent].origin, part.origin),
                                       part.isHidden ? " active=\"false\"" : "");
        for (size_t i = 0; i < pieces.size(); ++i) {
            if (pieces[i].part != partIndex) continue;
            const Box& area = pieces[i].areaOnSheet;
            const double width = area.width / scale / PointsPerUnit; // in world units, like the height
            const double height = area.height / scale / PointsPerUnit;
            text += fmt::format("<Object position=\"{}\"><SpriteRenderer sprite=\"{}\" area=\"{} {} {} {}\" "
                                "size=\"{:.4f} {:.4f}\" order=\"{}\"/></Object>",
                                Offset(part.origin, pieces[i].areaInDrawing.Center()), job.path, area.x,
                                area.y, area.width, area.height, width, height, i);
        }
        // From 1, since the first part is the whole drawing, which is its own parent.
        for (size_t i = 1; i < parts.size(); ++i)
            if (parts[i].parent == partIndex) text += ObjectOf(i);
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
    // A figure without looks has one without variables: ";". An empty text would make the cache confuse the
    // look's parts, Clown/Clown.xml, with the figure itself, Clown.xml, whose job has no text.
    if (!figure.child("look")) found(folder + file.stem().string(), ";");
}

void DrawParts(Job& job) { Save(Look(job).Sheet(), job.product); }

void PlaceParts(Job& job) { job.Write(Look(job).Objects()); }

void MakeFigure(Job& job) {
    const Source source(job.source, job.Read(job.source));
    const auto fail = [&](pugi::xml_node node, const std::string& error) {
        throw Broken(job.source, source.text, size_t(node.offset_debug()), error);
    };
    const auto partWithoutGroup = source.document.find_node([](pugi::xml_node node) {
        const std::string_view name = node.name();
        return IsPart(node) && name != "g" && name != "use";
    });
    if (partWithoutGroup)
        fail(partWithoutGroup,
             fmt::format("a part is a group: put the <{}> into a <g>", partWithoutGroup.name()));

    std::string looks, size;
    std::map<std::string, std::vector<std::string>> moods;
    std::set<std::string> switches, colors, numbers;
    EachLook(job.source, source.text, [&](std::string_view name, std::string_view variables) {
        job.text = variables; // where Look finds them
        Look look(job);
        if (size.empty()) size = look.Size();
        moods.merge(look.moods);
        switches.merge(look.switches);
        colors.merge(look.colors);
        numbers.merge(look.numbers);
        const std::filesystem::path path = std::filesystem::path(job.path).replace_filename(name);
        looks += fmt::format("<Look name=\"{}\" parts=\"{}\"/>", path.filename().string(), path.string());
    });
    job.text.clear(); // as before, so that the next build recognizes this job
    const auto figure = source.document.document_element();
    const std::string moves = MakeMoves(figure, moods, fail);
    job.Write(
        fmt::format("<FigureDrawing {} on=\"{}\"><looks>{}</looks><switches>{}</switches><colors>{}</colors>"
                    "<numbers>{}</numbers>{}</FigureDrawing>",
                    size, figure.attribute("data-on").value(), looks, fmt::join(switches, ""),
                    fmt::join(colors, ""), fmt::join(numbers, ""), moves));
}

void DrawLooks(Job& job) {
    std::vector<Surface> looks;
    EachLook(job.source, job.Read(job.source), [&](std::string_view, std::string_view variables) {
        job.text = variables; // where Look finds them
        looks.push_back(Look(job).AtRest());
    });
    Save(SideBySide(looks), job.product);
}
