#pragma once

// FreeType's headers. Only for source files that draw outlines.

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_OUTLINE_H

namespace platform {

inline FT_Library FreeType() {
    static const struct Owner {
        Owner() { FT_Init_FreeType(&library); }
        ~Owner() { FT_Done_FreeType(library); }
        FT_Library library = nullptr;
    } owner;
    return owner.library;
}

/// Draws an outline whose coordinates are in 64ths of a pixel.
AlphaMask DrawOutline(FT_Outline& outline);

} // namespace platform
