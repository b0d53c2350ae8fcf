#include "platform/drawing/flat/Font.h"
#include "core/config/DataFolder.h"

#include "core/logging/Logger.h"
#include "platform/drawing/flat/FreeType.h"

namespace platform {

namespace {

constexpr FT_Int32 LoadFlags = FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP;

std::vector<std::filesystem::path> GameFont(std::string_view weight) {
    std::vector<std::filesystem::path> files;
    for (const char* alphabet : {"latin", "latin-ext", "cyrillic"}) {
        files.push_back(core::DataPath("Interface/exo-2-") + alphabet + "-" + std::string(weight) + "-normal.woff");
    }
    return files;
}

} // namespace

struct Font::Faces {
    ~Faces() {
        for (const FT_Face face : all) {
            FT_Done_Face(face);
        }
    }
    std::vector<FT_Face> all;
};

struct Font::Found {
    FT_Face face = nullptr;
    FT_UInt glyph = 0;
};

const Font& Font::Regular() {
    static const Font font(GameFont("500"));
    return font;
}

const Font& Font::Bold() {
    static const Font font(GameFont("700"));
    return font;
}

Font::Font(const std::vector<std::filesystem::path>& files) : _faces(std::make_unique<Faces>()) {
    const FT_Library library = FreeType();
    for (const auto& file : files) {
        FT_Face face = nullptr;
        if (FT_New_Face(library, file.c_str(), 0, &face)) {
            core::Logger::LogWarning("Cannot read the font {0}: some characters will be missing", file.string());
        } else {
            _faces->all.push_back(face);
        }
    }
    if (!_faces->all.empty()) {
        const FT_Face face = _faces->all.front();
        const float em = face->units_per_EM;
        _ascent = face->ascender / em;
        _lineHeight = face->height / em;
    }
}

Font::~Font() = default;

Font::Found Font::Find(char32_t codePoint) const {
    for (const char32_t wanted : {codePoint, U'?'}) {
        for (const FT_Face face : _faces->all) {
            if (const FT_UInt glyph = FT_Get_Char_Index(face, wanted)) {
                return {face, glyph};
            }
        }
    }
    return {};
}

float Font::Advance(char32_t codePoint) const {
    const auto [known, isNew] = _advances.try_emplace(codePoint, 0.5f);
    if (isNew) {
        const Found found = Find(codePoint);
        if (found.face && !FT_Load_Glyph(found.face, found.glyph, FT_LOAD_NO_SCALE)) {
            known->second = static_cast<float>(found.face->glyph->metrics.horiAdvance) / found.face->units_per_EM;
        }
    }
    return known->second;
}

AlphaMask Font::Draw(char32_t codePoint, int pixels, float shift) const {
    const Found found = Find(codePoint);
    if (!found.face || FT_Set_Pixel_Sizes(found.face, 0, static_cast<FT_UInt>(pixels)) ||
        FT_Load_Glyph(found.face, found.glyph, LoadFlags)) {
        return {};
    }
    FT_Outline& outline = found.face->glyph->outline;
    FT_Outline_Translate(&outline, static_cast<FT_Pos>(shift * 64), 0);
    return DrawOutline(outline);
}

AlphaMask DrawOutline(FT_Outline& outline) {
    FT_BBox box;
    FT_Outline_Get_CBox(&outline, &box);
    AlphaMask mask;
    mask.left = static_cast<int>(box.xMin >> 6);
    mask.top = static_cast<int>((box.yMax + 63) >> 6);
    mask.width = static_cast<int>((box.xMax + 63) >> 6) - mask.left;
    mask.height = mask.top - static_cast<int>(box.yMin >> 6);
    mask.pixels.resize(static_cast<size_t>(mask.width) * mask.height);
    if (mask.pixels.empty()) {
        return mask;
    }
    FT_Outline_Translate(&outline, -mask.left * 64, (mask.height - mask.top) * 64);
    FT_Bitmap bitmap{};
    bitmap.width = static_cast<unsigned>(mask.width);
    bitmap.rows = static_cast<unsigned>(mask.height);
    bitmap.pitch = mask.width;
    bitmap.buffer = mask.pixels.data();
    bitmap.num_grays = 256;
    bitmap.pixel_mode = FT_PIXEL_MODE_GRAY;
    FT_Outline_Get_Bitmap(FreeType(), &outline, &bitmap);
    return mask;
}

} // namespace platform
