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

constexpr uint32_t NoGlyph = 0;     // an empty box in most fonts
constexpr float Unplaced = -1;      // the end of a character that hasn't been placed yet
constexpr float UnitsPerPixel = 64; // in FreeType

// If the text starts in the middle of a character, the rest of that character counts as one.
size_t CountCharacters(std::string_view text) {
    const auto continuationBytes = size_t(std::ranges::count_if(text, IsContinuationByte));
    const size_t characters = text.size() - continuationBytes;
    const bool startsInsideCharacter = !text.empty() && IsContinuationByte(text.front());
    return startsInsideCharacter ? characters + 1 : characters;
}

struct FontFile {
    std::string path;
    int index = 0; // a file can contain several fonts
};

// Finds the device's best font for a letter.
std::optional<FontFile> FindFontFile(FcConfig* device, char32_t letter, bool isBold) {
    FcPattern* pattern = FcPatternCreate();
    FcCharSet* letters = FcCharSetCreate();
    FcCharSetAddChar(letters, letter);
    FcPatternAddCharSet(pattern, FC_CHARSET, letters);
    FcPatternAddBool(pattern, FC_SCALABLE, FcTrue);
    FcPatternAddBool(pattern, FC_COLOR, FcFalse); // glyphs are drawn in the text's color
    FcPatternAddInteger(pattern, FC_WEIGHT, isBold ? FC_WEIGHT_BOLD : FC_WEIGHT_REGULAR);
    FcConfigSubstitute(device, pattern, FcMatchPattern);
    FcDefaultSubstitute(pattern);

    std::optional<FontFile> file;
    FcResult result{};
    FcPattern* best = FcFontMatch(device, pattern, &result);
    FcChar8* path = nullptr;
    if (best && FcPatternGetString(best, FC_FILE, 0, &path) == FcResultMatch) {
        file = {.path = reinterpret_cast<const char*>(path)};
        FcPatternGetInteger(best, FC_INDEX, 0, &file->index);
    }
    if (best) FcPatternDestroy(best);
    FcCharSetDestroy(letters);
    FcPatternDestroy(pattern);
    return file;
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
        if (FT_New_Face(freeType, file.c_str(), index, &outlines) != FT_Err_Ok) return;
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
    std::map<std::string, Face> faces; // keyed by file and index
    std::map<char32_t, const Face*> faceByLetter;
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

const Font::Face& Font::FaceFor(char32_t letter, const Face& previous) const {
    const Face& typeface = libraries->typeface;
    const bool isAscii = letter < 0x80;
    if (isAscii) return typeface;
    switch (hb_unicode_general_category(hb_unicode_funcs_get_default(), letter)) {
    case HB_UNICODE_GENERAL_CATEGORY_ENCLOSING_MARK:
    case HB_UNICODE_GENERAL_CATEGORY_FORMAT:
    case HB_UNICODE_GENERAL_CATEGORY_NON_SPACING_MARK:
    case HB_UNICODE_GENERAL_CATEGORY_SPACING_MARK:
        return previous; // such a character, like an accent, belongs to the letter before it
    default:
        if (typeface.Has(letter)) return typeface;
        if (previous.Has(letter)) return previous;
        return DeviceFaceFor(letter);
    }
}

// Returns the app's own typeface if no font on the device has the letter.
const Font::Face& Font::DeviceFaceFor(char32_t letter) const {
    const auto known = libraries->faceByLetter.find(letter);
    if (known != libraries->faceByLetter.end()) return *known->second;
    const Face* found = FindOnDevice(letter);
    const Face& face = found ? *found : libraries->typeface;
    libraries->faceByLetter[letter] = &face;
    return face;
}

// Returns null if no font on the device has the letter.
const Font::Face* Font::FindOnDevice(char32_t letter) const {
    auto& device = libraries->device;
    if (!device) device.reset(FcInitLoadConfigAndFonts());
    const bool isBold = libraries->typeface.outlines->style_flags & FT_STYLE_FLAG_BOLD;
    const std::optional<FontFile> file = FindFontFile(device.get(), letter, isBold);
    if (!file) return nullptr;

    const std::string key = fmt::format("{}#{}", file->path, file->index);
    const auto [entry, isNew] =
        libraries->faces.try_emplace(key, libraries->freeType.library, file->path, file->index);
    const Face& found = entry->second;
    return found.Has(letter) && FT_IS_SCALABLE(found.outlines) ? &found : nullptr;
}

// The typeface's glyphs keep their numbers. Those of other fonts get the next free one when first used.
uint16_t Font::FindOrAddId(const Source& source) const {
    if (source.face == &libraries->typeface) return uint16_t(source.glyph);
    auto& borrowed = libraries->borrowed;
    const auto index = size_t(std::ranges::find(borrowed, source) - borrowed.begin());
    const auto typefaceGlyphs = size_t(libraries->typeface.outlines->num_glyphs);
    const size_t id = typefaceGlyphs + index;
    if (id > UINT16_MAX) return NoGlyph;
    const bool isNew = index == borrowed.size(); // where `find` ends without a match
    if (isNew) {
        borrowed.push_back(source);
        inks.emplace_back();
    }
    return uint16_t(id);
}

Font::Source Font::SourceOf(uint16_t glyph) const {
    const auto typefaceGlyphs = size_t(libraries->typeface.outlines->num_glyphs);
    if (glyph < typefaceGlyphs) return {&libraries->typeface, glyph};
    return libraries->borrowed[glyph - typefaceGlyphs];
}

// --- Words ---

// Replaces the buffer's letters with those of a part of the text, and returns them. Straight apostrophes
// become curly ones.
static std::span<const hb_glyph_info_t> FillBuffer(hb_buffer_t* buffer, std::string_view text, size_t begin,
                                                   size_t end) {
    hb_buffer_clear_contents(buffer);
    hb_buffer_add_utf8(buffer, text.data(), int(text.size()), unsigned(begin), int(end - begin));
    unsigned length = 0;
    hb_glyph_info_t* letters = hb_buffer_get_glyph_infos(buffer, &length);
    for (unsigned i = 0; i < length; i++)
        if (letters[i].codepoint == '\'') letters[i].codepoint = U'’';
    return {letters, length};
}

// Each run of letters in the same font is shaped together.
std::vector<Font::Part> Font::SplitByFace(std::string_view text) const {
    // If the text begins in another font, this first part stays empty.
    std::vector<Part> parts{{0, text.size(), &libraries->typeface}};
    for (const hb_glyph_info_t& letter : FillBuffer(libraries->buffer, text, 0, text.size())) {
        Part& last = parts.back();
        const Face* face = &FaceFor(letter.codepoint, *last.face);
        if (face == last.face) continue;
        last.end = letter.cluster;
        parts.push_back({letter.cluster, text.size(), face});
    }
    return parts;
}

const Word& Font::Shape(std::string_view text, bool fromRight) const {
    Words& cache = fromRight ? wordsFromRight : words;
    if (auto cached = cache.find(text); cached != cache.end()) return cached->second;
    Word& word = cache[std::string(text)];
    word.ends.resize(CountCharacters(text), Unplaced);
    std::vector<Part> parts = SplitByFace(text);
    if (fromRight) std::ranges::reverse(parts); // the word's glyphs are added from left to right
    for (const Part& part : parts) ShapePart(part, text, fromRight, word);
    return word;
}

static bool IsLetterAt(std::string_view text, size_t at) {
    UChar32 letter = 0;
    U8_NEXT(text.data(), at, text.size(), letter);
    return u_isalpha(letter);
}

// Replaces the buffer's letters with glyphs and their positions. Texts are colored, moved and edited
// character by character. So accents keep their own place in the text, and letters don't merge into
// ligatures.
static void ShapeBuffer(hb_buffer_t* buffer, hb_font_t* shaper, bool fromRight) {
    hb_buffer_set_cluster_level(buffer, HB_BUFFER_CLUSTER_LEVEL_MONOTONE_CHARACTERS);
    hb_buffer_guess_segment_properties(buffer);
    hb_buffer_set_direction(buffer, fromRight ? HB_DIRECTION_RTL : HB_DIRECTION_LTR);
    const hb_feature_t noLigatures{.tag = HB_TAG('l', 'i', 'g', 'a'),
                                   .value = 0,
                                   .start = HB_FEATURE_GLOBAL_START,
                                   .end = HB_FEATURE_GLOBAL_END};
    hb_shape(shaper, buffer, &noLigatures, 1);
}

// Sets where a character ends. Characters after it that have no glyph of their own, such as some accents, end
// at the same position.
static void SetEnds(std::vector<float>& ends, size_t character, float end, bool fromRight) {
    for (size_t i = character; i < ends.size(); i++) {
        // Glyphs are placed from left to right. In right-to-left text, those of later characters have
        // already been placed, so their ends are kept. In other text, they come later and replace the end
        // set here.
        const bool isAlreadyPlaced = ends[i] != Unplaced;
        if (fromRight && isAlreadyPlaced) break;
        ends[i] = end;
    }
}

// The index of the character that a byte belongs to. A stray byte, left over from a character that was cut
// off, counts as part of the character before it, if there is one.
static size_t CharacterAt(std::string_view text, size_t byte) {
    return CountCharacters(text.substr(0, byte + 1)) - 1;
}

// Adds the part's glyphs at the end of the word.
void Font::ShapePart(const Part& part, std::string_view text, bool fromRight, Word& word) const {
    hb_buffer_t* buffer = libraries->buffer;
    FillBuffer(buffer, text, part.begin, part.end);
    ShapeBuffer(buffer, part.face->shaper, fromRight);

    unsigned length = 0;
    const auto* infos = hb_buffer_get_glyph_infos(buffer, &length);
    const auto* positions = hb_buffer_get_glyph_positions(buffer, nullptr);
    const float unit = part.face->Unit();
    for (unsigned i = 0; i < length; i++) {
        const uint32_t glyph = infos[i].codepoint; // HarfBuzz has replaced the letter's code point
        const size_t firstByte = infos[i].cluster; // of the glyph's character
        const size_t character = CharacterAt(text, firstByte);
        const float left = word.width;
        // A missing letter is shown as a box; a missing emoji is left out.
        const bool isShown = glyph != NoGlyph || IsLetterAt(text, firstByte);
        if (isShown) {
            const Vector2 offset{float(positions[i].x_offset) * unit, float(-positions[i].y_offset) * unit};
            word.glyphs.push_back({.id = FindOrAddId({part.face, glyph}),
                                   .character = uint16_t(character),
                                   .position = {left + offset.x, offset.y}});
            word.width += float(positions[i].x_advance) * unit;
        }
        const float end = fromRight ? left : word.width;
        SetEnds(word.ends, character, end, fromRight);
    }
}

const Rect& Font::InkBounds(uint16_t glyph) const {
    if (inks[glyph]) return *inks[glyph];
    const Source source = SourceOf(glyph);
    const FT_Face face = source.face->outlines;
    FT_BBox box{};
    if (FT_Load_Glyph(face, source.glyph, FT_LOAD_NO_SCALE) == FT_Err_Ok)
        FT_Outline_Get_BBox(&face->glyph->outline, &box);
    const float unit = source.face->Unit();
    return inks[glyph].emplace(Rect{float(box.xMin) * unit, float(-box.yMax) * unit,
                                    float(box.xMax - box.xMin) * unit, float(box.yMax - box.yMin) * unit});
}

// Replaces the glyph with a larger one.
static void Expand(FT_Glyph& glyph, FT_Library library, float outline) {
    FT_Stroker stroker;
    FT_Stroker_New(library, &stroker);
    FT_Stroker_Set(stroker, FT_Fixed(outline * UnitsPerPixel), FT_STROKER_LINECAP_ROUND,
                   FT_STROKER_LINEJOIN_ROUND, 0);
    FT_Glyph_StrokeBorder(&glyph, stroker, /*inside*/ false, /*destroy the old one*/ true);
    FT_Stroker_Done(stroker);
}

static Font::Pixels PixelsOf(const FT_BitmapGlyphRec& glyph) {
    const FT_Bitmap& bitmap = glyph.bitmap;
    Font::Pixels pixels{glyph.left, -glyph.top, int(bitmap.width), int(bitmap.rows), {}};
    for (int row = 0; row < pixels.height; row++) {
        const uint8_t* begin = bitmap.buffer + row * bitmap.pitch;
        pixels.coverage.insert(pixels.coverage.end(), begin, begin + pixels.width);
    }
    return pixels;
}

Font::Pixels Font::Rasterize(uint16_t id, float pixelSize, float shift, float outline) const {
    const Source source = SourceOf(id);
    const FT_Face face = source.face->outlines;
    constexpr unsigned dotsPerInch = 72; // so that a point, FreeType's unit for font sizes, is a pixel
    FT_Set_Char_Size(face, /*width: the same*/ 0, FT_F26Dot6(pixelSize * UnitsPerPixel), dotsPerInch,
                     dotsPerInch);
    if (FT_Load_Glyph(face, source.glyph, FT_LOAD_NO_HINTING) != FT_Err_Ok) return {};
    FT_Glyph glyph;
    if (FT_Get_Glyph(face->glyph, &glyph) != FT_Err_Ok) return {};
    if (outline > 0) Expand(glyph, libraries->freeType.library, outline);

    Pixels pixels{};
    FT_Vector origin{FT_Pos(shift * UnitsPerPixel), 0};
    if (FT_Glyph_To_Bitmap(&glyph, FT_RENDER_MODE_NORMAL, &origin, /*destroy the outline*/ true) == FT_Err_Ok)
        pixels = PixelsOf(*reinterpret_cast<FT_BitmapGlyph>(glyph));
    FT_Done_Glyph(glyph);
    return pixels;
}
