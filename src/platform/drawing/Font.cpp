#include "platform/drawing/Font.h"

#include "core/logging/Logger.h"

#include <ft2build.h>
#include FT_FREETYPE_H

namespace platform {

namespace {

constexpr const char* FontFile = "/usr/share/fonts/truetype/dejavu/DejaVuSansMono.ttf";

} // namespace

Font::Font(int pixelHeight) : _pixels(static_cast<size_t>(Width) * Height) {
    FT_Library library = nullptr;
    FT_Face face = nullptr;
    if (FT_Init_FreeType(&library) || FT_New_Face(library, FontFile, 0, &face)) {
        core::Logger::LogWarning("No texts on the screen: the font {0} is missing", FontFile);
        FT_Done_FreeType(library);
        return;
    }
    FT_Set_Pixel_Sizes(face, 0, static_cast<FT_UInt>(pixelHeight));
    _lineHeight = static_cast<int>(face->size->metrics.height >> 6);

    int x = 1;
    int y = 1;
    int rowHeight = 0;
    for (char32_t code = ' '; code < 0x460; ++code) {
        if (code == 0x180) {
            code = 0x400; // from Latin to Cyrillic
        }
        if (!FT_Get_Char_Index(face, code) || FT_Load_Char(face, code, FT_LOAD_RENDER)) {
            continue;
        }
        const FT_GlyphSlot slot = face->glyph;
        const int width = static_cast<int>(slot->bitmap.width);
        const int height = static_cast<int>(slot->bitmap.rows);
        if (x + width + 1 > Width) {
            x = 1;
            y += std::exchange(rowHeight, 0) + 1;
        }
        if (y + height + 1 > Height) {
            break;
        }
        for (int row = 0; row < height; ++row) {
            std::copy_n(slot->bitmap.buffer + row * slot->bitmap.pitch, width, &_pixels[(y + row) * Width + x]);
        }
        _glyphs[code] = {
            x, y, width, height, slot->bitmap_left, slot->bitmap_top, static_cast<int>(slot->advance.x >> 6)};
        x += width + 1;
        rowHeight = std::max(rowHeight, height);
    }
    FT_Done_Face(face);
    FT_Done_FreeType(library);
}

char32_t Font::NextCodePoint(std::string_view text, size_t& place) {
    const auto first = static_cast<uint8_t>(text[place++]);
    const int more = first >= 0xF0 ? 3 : first >= 0xE0 ? 2 : first >= 0xC0 ? 1 : 0;
    char32_t code = more ? first & (0x3F >> more) : first;
    for (int i = 0; i < more && place < text.size() && (text[place] & 0xC0) == 0x80; ++i) {
        code = code << 6 | (text[place++] & 0x3F);
    }
    return code;
}

} // namespace platform
