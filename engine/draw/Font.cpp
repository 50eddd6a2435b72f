#include "engine/draw/Font.h"

#include <fmt/format.h>
#include <ft2build.h>
#include FT_BBOX_H
#include FT_FREETYPE_H
#include FT_GLYPH_H
#include FT_OUTLINE_H
#include FT_STROKER_H
#include <hb.h>
#include <stdexcept>

namespace {

std::unique_ptr<Font> regularFont, boldFont;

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

struct Font::Libraries {
    FT_Library freeType = nullptr;
    FT_Face face = nullptr;
    hb_font_t* shaper = nullptr;
    hb_buffer_t* buffer = nullptr;

    ~Libraries() {
        hb_buffer_destroy(buffer);
        hb_font_destroy(shaper);
        FT_Done_Face(face);
        FT_Done_FreeType(freeType);
    }
};

Font::Font(const std::string& file) : libraries(std::make_unique<Libraries>()) {
    auto& [freeType, face, shaper, buffer] = *libraries;
    FT_Init_FreeType(&freeType);
    if (FT_New_Face(freeType, file.c_str(), 0, &face))
        throw std::runtime_error(fmt::format("The font {} cannot be read.", file));

    hb_blob_t* blob = hb_blob_create_from_file(file.c_str());
    hb_face_t* tables = hb_face_create(blob, 0);
    shaper = hb_font_create(tables);
    hb_face_destroy(tables);
    hb_blob_destroy(blob);
    buffer = hb_buffer_create();

    inks.resize(size_t(face->num_glyphs));
    blankWidth = Shape(" ").width;
}

Font::~Font() = default;

const Word& Font::Shape(std::string_view text) const {
    if (auto known = words.find(text); known != words.end()) return known->second;
    Word& word = words[std::string(text)];

    std::vector<uint16_t> characters; // by byte
    uint16_t count = 0;
    for (char c : text) {
        if ((c & 0xC0) != 0x80 || count == 0) count++; // a text may have been cut within a letter
        characters.push_back(uint16_t(count - 1));
    }
    word.ends.resize(count);

    hb_buffer_t* buffer = libraries->buffer;
    hb_buffer_clear_contents(buffer);
    hb_buffer_set_cluster_level(buffer, HB_BUFFER_CLUSTER_LEVEL_MONOTONE_CHARACTERS);
    hb_buffer_add_utf8(buffer, text.data(), int(text.size()), 0, int(text.size()));
    hb_buffer_guess_segment_properties(buffer);
    hb_buffer_set_direction(buffer, HB_DIRECTION_LTR);
    hb_feature_t single{HB_TAG('l', 'i', 'g', 'a'), 0, 0, unsigned(-1)}; // each letter by itself
    hb_shape(libraries->shaper, buffer, &single, 1);

    unsigned length = 0;
    const auto* infos = hb_buffer_get_glyph_infos(buffer, &length);
    const auto* positions = hb_buffer_get_glyph_positions(buffer, nullptr);
    float unit = 1.f / libraries->face->units_per_EM;
    for (unsigned i = 0; i < length; i++) {
        uint16_t character = characters[infos[i].cluster];
        word.glyphs.push_back(
            {uint16_t(infos[i].codepoint),
             character,
             {word.width + float(positions[i].x_offset) * unit, float(-positions[i].y_offset) * unit}});
        word.width += float(positions[i].x_advance) * unit;
        for (size_t c = character; c < count; c++) word.ends[c] = word.width;
    }
    return word;
}

const Rect& Font::Ink(uint16_t glyph) const {
    if (inks[glyph]) return *inks[glyph];
    FT_Face face = libraries->face;
    FT_BBox box{};
    if (!FT_Load_Glyph(face, glyph, FT_LOAD_NO_SCALE)) FT_Outline_Get_BBox(&face->glyph->outline, &box);
    float unit = 1.f / face->units_per_EM;
    return inks[glyph].emplace(Rect{float(box.xMin) * unit, float(-box.yMax) * unit,
                                    float(box.xMax - box.xMin) * unit, float(box.yMax - box.yMin) * unit});
}

Font::Pixels Font::Rasterize(uint16_t id, float pixelSize, float shift, float outline) const {
    FT_Face face = libraries->face;
    FT_Set_Char_Size(face, 0, FT_F26Dot6(pixelSize * 64), 72, 72);
    FT_Glyph glyph;
    if (FT_Load_Glyph(face, id, FT_LOAD_NO_HINTING) || FT_Get_Glyph(face->glyph, &glyph)) return {};
    if (outline > 0) {
        FT_Stroker stroker;
        FT_Stroker_New(libraries->freeType, &stroker);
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
