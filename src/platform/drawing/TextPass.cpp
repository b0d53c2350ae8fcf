/*
 * Collects the texts and rectangles of a picture as triangles in one vertex list and draws them
 * with a single call. Draw empties the list, then labels, read-outs and signs reach AddRectangle,
 * directly or through AddText; it alone appends vertices. Later additions cover earlier ones, so
 * signs lie on top. Positions count in pixels from the upper left, and anchors need the picture's
 * size, so Draw stores that first.
 */
#include "platform/drawing/TextPass.h"

#include "platform/drawing/FlatShaders.h"

#include <cstddef>

namespace platform {

TextPass::TextPass() : _program({shaders::TextVertex}, {shaders::TextFragment}) {
    // Rows have one byte per pixel and no padding; the default alignment of 4 would misread them
    // if the width weren't a multiple of 4.
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    glBindTexture(GL_TEXTURE_2D, _glyphs);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_R8, Font::Width, Font::Height, 0, GL_RED, GL_UNSIGNED_BYTE,
                 _font.Pixels().data());
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_NEAREST);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_NEAREST);

    glBindVertexArray(_array);
    glBindBuffer(GL_ARRAY_BUFFER, _buffer);
    gl::PointAt(0, 4, sizeof(TextVertex), offsetof(TextVertex, place));
    gl::PointAt(1, 4, sizeof(TextVertex), offsetof(TextVertex, color));
}

void TextPass::Draw(const DrawList& list, const DebugLines& lines, const Lens& lens, int width, int height) {
    _width = width;
    _height = height;
    _vertices.clear();
    for (const DebugLines::Label& label : lines.Labels()) {
        const auto place = lens.ToPicture(label.position);
        if (place && place->z() < 60) {
            AddText(place->x() * _width, (1 - place->y()) * _height, label.text, label.color);
        }
    }
    AddReadOuts(list.readOuts);
    for (const Sign& sign : list.signs) {
        AddSign(sign);
    }
    if (_vertices.empty()) {
        return;
    }
    gl::Stream(_buffer, _vertices);
    glEnable(GL_BLEND);
    glBindVertexArray(_array);
    _program.Use();
    gl::Set(_program["glyphs"], 0, _glyphs);
    glUniform2f(_program["size"], static_cast<float>(_width), static_cast<float>(_height));
    glDrawArrays(GL_TRIANGLES, 0, static_cast<GLsizei>(_vertices.size()));
    glDisable(GL_BLEND);
}

void TextPass::AddReadOuts(const std::vector<std::string>& texts) {
    constexpr float Margin = 10;
    float widest = 0;
    for (const std::string& text : texts) {
        widest = std::max(widest, WidthOf(text));
    }
    // Zero for an empty list and also if all texts are empty, so no bare box appears.
    if (widest == 0) {
        return;
    }
    const float lineHeight = _font.LineHeight();
    // If the widest text has 100 pixels, the box spans x from 10 to 130 and the text 20 to 120.
    AddRectangle(Margin, Margin, widest + 2 * Margin, texts.size() * lineHeight + Margin, nullptr,
                 {0.04f, 0.06f, 0.09f, 0.6f});
    float y = Margin * 1.5f + lineHeight * 0.78f;
    for (const std::string& text : texts) {
        AddText(2 * Margin, y, text, {0.93f, 0.95f, 0.97f, 1});
        y += lineHeight;
    }
}

void TextPass::AddSign(const Sign& sign) {
    const float x = sign.anchor.x * _width + sign.offset.x;
    const float y = sign.anchor.y * _height + sign.offset.y;
    if (sign.text.empty()) {
        AddRectangle(std::round(x), std::round(y), sign.size.x, sign.size.y, nullptr, sign.color);
    } else {
        // The text moves left by the anchor's share of its own width: 0 starts it at the anchor,
        // 0.5 centres it and 1 ends it there. AddText expects a baseline, hence the step down from
        // the line's top.
        AddText(x - sign.anchor.x * WidthOf(sign.text), y + _font.LineHeight() * 0.78f, sign.text, sign.color);
    }
}

float TextPass::WidthOf(std::string_view text) const {
    float width = 0;
    _font.ForEach(text, [&](const Font::Glyph& glyph) { width += glyph.advance; });
    return width;
}

void TextPass::AddText(float x, float y, std::string_view text, const Color& color) {
    x = std::round(x);
    y = std::round(y);
    _font.ForEach(text, [&](const Font::Glyph& glyph) {
        AddRectangle(x + glyph.left, y - glyph.top, glyph.width, glyph.height, &glyph, color);
        x += glyph.advance;
    });
}

void TextPass::AddRectangle(float x, float y, float width, float height, const Font::Glyph* glyph, const Color& color) {
    for (const auto& [right, low] : {std::pair(0, 0), {1, 0}, {1, 1}, {0, 0}, {1, 1}, {0, 1}}) {
        // Plain rectangles get -1, which lies outside the font's picture.
        const float u = glyph ? (glyph->x + right * width) / Font::Width : -1;
        const float v = glyph ? (glyph->y + low * height) / Font::Height : -1;
        _vertices.push_back({{x + right * width, y + low * height, u, v}, color});
    }
}

} // namespace platform
