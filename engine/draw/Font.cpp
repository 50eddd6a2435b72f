#include "engine/draw/Font.h"

#include "engine/base/Text.h"

#include <algorithm>
#include <fmt/format.h>
#include <fontconfig/fontconfig.h>
#include <ft2build.h>
#include FT_BBOX_H
#include FT_FREETYPE_H
#include FT_GLYPH_H
#include FT_OUTLINE_H
#include FT_STROKER_H
#include <hb.h>
#include <map>
#include <span>
#include <stdexcept>
#include <unicode/uchar.h>
#include <unicode/utf8.h>

namespace {

std::unique_ptr<Font> regularFont, boldFont;

constexpr uint32_t NoGlyph = 0; // an empty box in most fonts
constexpr float Unplaced = -1;

// The text may have been cut off in the middle of a character.
size_t CountCharacters(std::string_view text) {
    const auto inside = size_t(std::ranges::count_if(text, IsContinuationByte));
    return text.size() - inside + (!text.empty() && IsContinuationByte(text.front()));
}

} // namespace

void Font::Load(const std::filesystem::path& folder) {
    regularFont = std::make_unique<Font>(folder / "Andika-Regular.ttf");
    boldFont = std::make_unique<Font>(folder / "Andika-Bold.ttf");
}

const Font& Font::Get(bool bold) {
    const auto& font = bold ? boldFont : regularFont;
    if (!font) throw std::logic_error("No text can be measured before Font::Load.");
    return *font;
}

struct Font::Face {
    FT_Face outlines = nullptr;
    hb_font_t* shaper = nullptr;

    Face(FT_Library freeType, const std::string& file, int index = 0) {
        if (FT_New_Face(freeType, file.c_str(), index, &outlines)) return;
        hb_blob_t* blob = hb_blob_create_from_file(file.c_str());
        hb_face_t* tables = hb_face_create(blob, unsigned(index));
        shaper = hb_font_create(tables);
        hb_face_destroy(tables);
        hb_blob_destroy(blob);
    }
    ~Face() {
        hb_font_destroy(shaper);
        FT_Done_Face(outlines);
    }
    Face(const Face&) = delete;

    bool Has(char32_t letter) const { return outlines && FT_Get_Char_Index(outlines, letter) > 0; }
    float Unit() const { return 1.f / outlines->units_per_EM; }
};

struct Font::Libraries {
    struct FreeType {
        FreeType() { FT_Init_FreeType(&library); }
        ~FreeType() { FT_Done_FreeType(library); }
        FT_Library library = nullptr;
    } freeType;
    Face typeface;
    hb_buffer_t* buffer = hb_buffer_create();

    // The device's fonts, listed the first time the typeface lacks a letter.
    std::unique_ptr<FcConfig, decltype(&FcConfigDestroy)> device{nullptr, &FcConfigDestroy};
    // The fonts in use. Their glyphs are numbered after the typeface's, in order of first use.
    std::map<std::string, Face> faces; // keyed by file
    std::map<char32_t, const Face*> found;
    std::vector<Source> borrowed;

    explicit Libraries(const std::string& file) : typeface(freeType.library, file) {}
    ~Libraries() { hb_buffer_destroy(buffer); }
};

Font::Font(const std::string& file) : libraries(std::make_unique<Libraries>(file)) {
    const FT_Face typeface = libraries->typeface.outlines;
    if (!typeface) throw std::runtime_error(fmt::format("The font {} cannot be read.", file));
    inks.resize(size_t(typeface->num_glyphs));
    blankWidth = Shape(" ").width;
}

Font::~Font() = default;

// --- Letters missing from the typeface ---

const Font::Face& Font::FaceFor(char32_t letter, const Face& before) const {
    const Face& typeface = libraries->typeface;
    if (letter < 0x80) return typeface;
    switch (hb_unicode_general_category(hb_unicode_funcs_get_default(), letter)) {
    case HB_UNICODE_GENERAL_CATEGORY_ENCLOSING_MARK:
    case HB_UNICODE_GENERAL_CATEGORY_FORMAT:
    case HB_UNICODE_GENERAL_CATEGORY_NON_SPACING_MARK:
    case HB_UNICODE_GENERAL_CATEGORY_SPACING_MARK:
        return before; // belongs to the previous letter
    default:
        return typeface.Has(letter) ? typeface : before.Has(letter) ? before : FindOnDevice(letter);
    }
}

// Returns the typeface if no font has the letter.
const Font::Face& Font::FindOnDevice(char32_t letter) const {
    const Face*& found = libraries->found[letter];
    if (found) return *found;
    found = &libraries->typeface;

    auto& device = libraries->device;
    if (!device) device.reset(FcInitLoadConfigAndFonts());
    FcPattern* wanted = FcPatternCreate();
    FcCharSet* letters = FcCharSetCreate();
    FcCharSetAddChar(letters, letter);
    FcPatternAddCharSet(wanted, FC_CHARSET, letters);
    FcPatternAddBool(wanted, FC_SCALABLE, FcTrue);
    FcPatternAddBool(wanted, FC_COLOR, FcFalse); // glyphs are drawn in the text's color
    const bool isBold = libraries->typeface.outlines->style_flags & FT_STYLE_FLAG_BOLD;
    FcPatternAddInteger(wanted, FC_WEIGHT, isBold ? FC_WEIGHT_BOLD : FC_WEIGHT_REGULAR);
    FcConfigSubstitute(device.get(), wanted, FcMatchPattern);
    FcDefaultSubstitute(wanted);
    FcResult result{};
    FcPattern* best = FcFontMatch(device.get(), wanted, &result);
    FcChar8* file = nullptr;
    int index = 0;
    if (best && FcPatternGetString(best, FC_FILE, 0, &file) == FcResultMatch) {
        FcPatternGetInteger(best, FC_INDEX, 0, &index);
        const std::string path = reinterpret_cast<const char*>(file);
        const Face& face =
            libraries->faces
                .try_emplace(path + fmt::format("#{}", index), libraries->freeType.library, path, index)
                .first->second;
        if (face.Has(letter) && FT_IS_SCALABLE(face.outlines)) found = &face;
    }
    if (best) FcPatternDestroy(best);
    FcCharSetDestroy(letters);
    FcPatternDestroy(wanted);
    return *found;
}

uint16_t Font::Number(const Source& source) const {
    if (source.face == &libraries->typeface) return uint16_t(source.glyph);
    auto& borrowed = libraries->borrowed;
    const auto known = std::ranges::find(borrowed, source);
    const size_t number = size_t(libraries->typeface.outlines->num_glyphs) + size_t(known - borrowed.begin());
    if (number > UINT16_MAX) return 0;
    if (known == borrowed.end()) {
        borrowed.push_back(source);
        inks.emplace_back();
    }
    return uint16_t(number);
}

Font::Source Font::SourceOf(uint16_t glyph) const {
    const int behind = glyph - int(libraries->typeface.outlines->num_glyphs);
    return behind < 0 ? Source{&libraries->typeface, glyph} : libraries->borrowed[size_t(behind)];
}

// --- Words ---

// Lets HarfBuzz read part of a text. Straight apostrophes become curly ones.
static std::span<const hb_glyph_info_t> Read(hb_buffer_t* buffer, std::string_view text, size_t begin,
                                             size_t end) {
    hb_buffer_clear_contents(buffer);
    hb_buffer_add_utf8(buffer, text.data(), int(text.size()), unsigned(begin), int(end - begin));
    unsigned length = 0;
    hb_glyph_info_t* letters = hb_buffer_get_glyph_infos(buffer, &length);
    for (unsigned i = 0; i < length; i++)
        if (letters[i].codepoint == '\'') letters[i].codepoint = U'’';
    return {letters, length};
}

const Word& Font::Shape(std::string_view text, bool fromRight) const {
    Words& known = fromRight ? wordsFromRight : words;
    if (auto found = known.find(text); found != known.end()) return found->second;
    Word& word = known[std::string(text)];

    // Each run of letters in the same font is shaped together.
    std::vector<Part> parts{{0, text.size(), &libraries->typeface}};
    for (auto& letter : Read(libraries->buffer, text, 0, text.size()))
        if (const Face* face = &FaceFor(letter.codepoint, *parts.back().face); face != parts.back().face) {
            parts.back().end = letter.cluster;
            parts.push_back({letter.cluster, text.size(), face});
        }
    if (fromRight) std::ranges::reverse(parts);
    word.ends.resize(CountCharacters(text), Unplaced);
    for (const Part& part : parts) Add(part, text, fromRight, word);
    return word;
}

static bool IsLetterAt(std::string_view text, size_t at) {
    UChar32 letter = 0;
    U8_NEXT(text.data(), at, text.size(), letter);
    return u_isalpha(letter);
}

void Font::Add(const Part& part, std::string_view text, bool fromRight, Word& word) const {
    hb_buffer_t* buffer = libraries->buffer;
    Read(buffer, text, part.begin, part.end);
    hb_buffer_set_cluster_level(buffer, HB_BUFFER_CLUSTER_LEVEL_MONOTONE_CHARACTERS);
    hb_buffer_guess_segment_properties(buffer);
    hb_buffer_set_direction(buffer, fromRight ? HB_DIRECTION_RTL : HB_DIRECTION_LTR);
    hb_feature_t single{HB_TAG('l', 'i', 'g', 'a'), 0, 0, unsigned(-1)}; // no ligatures
    hb_shape(part.face->shaper, buffer, &single, 1);

    unsigned length = 0;
    const auto* infos = hb_buffer_get_glyph_infos(buffer, &length);
    const auto* positions = hb_buffer_get_glyph_positions(buffer, nullptr);
    const float unit = part.face->Unit();
    for (unsigned i = 0; i < length; i++) {
        const size_t character = CountCharacters(text.substr(0, infos[i].cluster + 1)) - 1;
        const float begin = word.width;
        if (infos[i].codepoint != NoGlyph || IsLetterAt(text, infos[i].cluster)) {
            word.glyphs.push_back(
                {Number({part.face, infos[i].codepoint}),
                 uint16_t(character),
                 {begin + float(positions[i].x_offset) * unit, float(-positions[i].y_offset) * unit}});
            word.width += float(positions[i].x_advance) * unit;
        }
        if (fromRight) // the characters after it have already been placed
            for (size_t c = character; c < word.ends.size() && word.ends[c] == Unplaced; c++)
                word.ends[c] = begin;
        else
            for (size_t c = character; c < word.ends.size(); c++) word.ends[c] = word.width;
    }
}

const Rect& Font::Ink(uint16_t glyph) const {
    if (inks[glyph]) return *inks[glyph];
    const auto [source, id] = SourceOf(glyph);
    const FT_Face face = source->outlines;
    FT_BBox box{};
    if (!FT_Load_Glyph(face, id, FT_LOAD_NO_SCALE)) FT_Outline_Get_BBox(&face->glyph->outline, &box);
    const float unit = source->Unit();
    return inks[glyph].emplace(Rect{float(box.xMin) * unit, float(-box.yMax) * unit,
                                    float(box.xMax - box.xMin) * unit, float(box.yMax - box.yMin) * unit});
}

Font::Pixels Font::Rasterize(uint16_t number, float pixelSize, float shift, float outline) const {
    const auto [source, id] = SourceOf(number);
    const FT_Face face = source->outlines;
    FT_Set_Char_Size(face, 0, FT_F26Dot6(pixelSize * 64), 72, 72);
    FT_Glyph glyph;
    if (FT_Load_Glyph(face, id, FT_LOAD_NO_HINTING) || FT_Get_Glyph(face->glyph, &glyph)) return {};
    if (outline > 0) {
        FT_Stroker stroker;
        FT_Stroker_New(libraries->freeType.library, &stroker);
        FT_Stroker_Set(stroker, FT_Fixed(outline * 64), FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND,
                       0);
        FT_Glyph_StrokeBorder(&glyph, stroker, false, true);
        FT_Stroker_Done(stroker);
    }
    FT_Vector move{FT_Pos(shift * 64), 0};
    Pixels pixels{};
    if (!FT_Glyph_To_Bitmap(&glyph, FT_RENDER_MODE_NORMAL, &move, true)) {
        auto drawn = reinterpret_cast<FT_BitmapGlyph>(glyph);
        const FT_Bitmap& bitmap = drawn->bitmap;
        pixels = {drawn->left, -drawn->top, int(bitmap.width), int(bitmap.rows), {}};
        for (int row = 0; row < pixels.height; row++) {
            const uint8_t* begin = bitmap.buffer + row * bitmap.pitch;
            pixels.coverage.insert(pixels.coverage.end(), begin, begin + pixels.width);
        }
    }
    FT_Done_Glyph(glyph);
    return pixels;
}
