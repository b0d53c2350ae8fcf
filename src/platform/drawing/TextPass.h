#pragma once

#include "platform/drawing/DebugLines.h"
#include "platform/drawing/Font.h"
#include "platform/drawing/Gl.h"
#include "platform/drawing/Lens.h"

namespace platform {

/// Texts and rectangles over the picture.
class TextPass {
public:
    TextPass();

    void Draw(const DrawList& list, const DebugLines& lines, const Lens& lens, int width, int height);

private:
    struct TextVertex {
        float place[4]; // pixels from the upper left, then the place in the font's picture
        Color color;
    };

    void AddReadOuts(const std::vector<std::string>& texts);
    void AddSign(const Sign& sign);
    float WidthOf(std::string_view text) const;
    void AddText(float x, float y, std::string_view text, const Color& color);
    void AddRectangle(float x, float y, float width, float height, const Font::Glyph* glyph, const Color& color);

    int _width = 0;
    int _height = 0;
    Font _font{15};
    gl::Program _program;
    gl::Texture _glyphs;
    gl::Buffer _buffer;
    gl::VertexArray _array;
    std::vector<TextVertex> _vertices;
};

} // namespace platform
