#include "platform/drawing/flat/TextLayout.h"

#include "core/text/Utf8.h"

#include <charconv>

namespace platform {

namespace {

constexpr char32_t Ellipsis = U'…';

struct NamedColor {
    std::string_view name;
    uint32_t rgb;
};
constexpr NamedColor NamedColors[] = {
    {"white", 0xFFFFFF},  {"black", 0x000000}, {"red", 0xFF5A4F},    {"green", 0x6FDC6A},  {"blue", 0x5AA9FF},
    {"yellow", 0xFFD84A}, {"grey", 0x9AA5B1},  {"gray", 0x9AA5B1},   {"silver", 0xC0C8D0}, {"orange", 0xFF9F3A},
    {"purple", 0xB77CFF}, {"lime", 0x9CFF57},  {"maroon", 0xB5495B}, {"brown", 0xB08050},  {"cyan", 0x4FE3E3},
};

Color FromBytes(uint32_t rgba) {
    const auto part = [=](int shift) { return static_cast<float>(rgba >> shift & 0xFF) / 255; };
    return {part(24), part(16), part(8), part(0)};
}

/// The font, size and colour that the tags have set at a position in the text.
struct Look {
    const Font* font;
    float size;
    std::optional<Color> color;
};

/// Reads text character by character. Tags are applied instead of being returned.
class Reader {
public:
    Reader(std::string_view text, const TextStyle& style) : _text(text), _style(style) {
        _look = {style.font, style.size, std::nullopt};
    }

    /// Returns the next character, or 0 at the end.
    char32_t Next() {
        while (_style.parsesMarkup && _position < _text.size() && _text[_position] == '<' && ReadTag()) {
        }
        return _position < _text.size() ? core::NextCodePoint(_text, _position) : 0;
    }
    const Look& CurrentLook() const { return _look; }

private:
    bool ReadTag() {
        const size_t end = _text.find('>', _position);
        if (end == _text.npos) {
            return false;
        }
        const std::string_view mark = _text.substr(_position + 1, end - _position - 1);
        const size_t equals = std::min(mark.find('='), mark.size());
        std::string_view value = mark.substr(std::min(equals + 1, mark.size()));
        if (value.size() > 1 && value.front() == '"' && value.back() == '"') {
            value = value.substr(1, value.size() - 2);
        }
        if (!Apply(mark.substr(0, equals), value)) {
            return false;
        }
        _position = end + 1;
        return true;
    }

    bool Apply(std::string_view name, std::string_view value) {
        if (name == "color") {
            const auto color = ParseColor(value);
            _look.color = color ? color : _look.color;
            return color.has_value();
        }
        if (name == "size") {
            float percent = 0;
            const auto [end, error] = std::from_chars(value.data(), value.data() + value.size(), percent);
            if (error != std::errc() || std::string_view(end, value.data() + value.size() - end) != "%" ||
                percent < 1 || percent > 1000) {
                return false;
            }
            _look.size = _style.size * percent / 100;
        } else if (name == "b") {
            _look.font = &Font::Bold();
        } else if (name == "/color") {
            _look.color.reset();
        } else if (name == "/size") {
            _look.size = _style.size;
        } else if (name == "/b") {
            _look.font = _style.font;
        } else {
            return false;
        }
        return true;
    }

    std::string_view _text;
    const TextStyle& _style;
    size_t _position = 0;
    Look _look;
};

/// Whether a line can be broken between two characters: after the hyphen in "auto-fire", but not in "-5" or "K-12".
bool IsBreak(char32_t beforeHyphen, char32_t hyphen, char32_t next) {
    const auto isLetter = [](char32_t c) { return c >= 0x80 || (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z'); };
    return hyphen == '-' && isLetter(beforeHyphen) && isLetter(next);
}

/// Arranges characters in lines.
class Setter {
public:
    Setter(const TextStyle& style, float width) : _style(style), _width(width) {}

    void Add(char32_t codePoint, const Look& look) {
        const float advance = look.font->Advance(codePoint) * look.size;
        if (codePoint == ' ') {
            _breakAt = layout.glyphs.size();
            _widthAtBreak = _x;
            _x += advance;
            _positionAfterBreak = _x;
            return;
        }
        const size_t count = layout.glyphs.size();
        if (count >= _lineStart + 2 && _breakAt != count &&
            IsBreak(layout.glyphs[count - 2].codePoint, layout.glyphs[count - 1].codePoint, codePoint)) {
            _breakAt = count;
            _widthAtBreak = _positionAfterBreak = _x;
        }
        if (_x + advance > _width + 0.01f && _style.wraps && layout.glyphs.size() > _lineStart) {
            Wrap();
        }
        layout.glyphs.push_back({codePoint, {_x, 0}, look.font, look.size, look.color});
        _x += advance;
    }

    /// Ends the line before the next character, or at the end of the text.
    void EndLine() { EndLineAt(layout.glyphs.size(), _x); }

    TextLayout Finish() {
        EndLine();
        layout.size = {0, _y};
        for (const Line& line : _lines) {
            layout.size.x = std::max(layout.size.x, line.width);
        }
        size_t i = 0;
        for (const Line& line : _lines) {
            const float room = layout.size.x - line.width;
            const float shift = _style.align == Align::Start ? 0 : _style.align == Align::Middle ? room / 2 : room;
            for (; i < line.end; ++i) {
                layout.glyphs[i].position.x += shift;
            }
        }
        return std::move(layout);
    }

    TextLayout layout;

private:
    /// Breaks the line at the last space or hyphen, or within a word that is wider than the line.
    void Wrap() {
        layout.isConstrained = true;
        const bool hasBreak = _breakAt > _lineStart && _breakAt != NoBreak;
        const size_t next = hasBreak ? _breakAt : layout.glyphs.size();
        const float start = hasBreak ? _positionAfterBreak : _x;
        const float x = _x;
        EndLineAt(next, hasBreak ? _widthAtBreak : _x);
        for (size_t i = next; i < layout.glyphs.size(); ++i) {
            layout.glyphs[i].position.x -= start;
        }
        _x = x - start;
    }

    void EndLineAt(size_t end, float width) {
        if (!_style.wraps && _style.truncates && width > _width + 0.01f) {
            width = Clip();
            end = layout.glyphs.size();
        }
        float ascent = _style.font->Ascent() * _style.size;
        float height = _style.font->LineHeight() * _style.size;
        for (size_t i = _lineStart; i < end; ++i) {
            const TextLayout::Glyph& glyph = layout.glyphs[i];
            ascent = std::max(ascent, glyph.font->Ascent() * glyph.size);
            height = std::max(height, glyph.font->LineHeight() * glyph.size);
        }
        for (size_t i = _lineStart; i < end; ++i) {
            layout.glyphs[i].position.y = -_y - ascent;
        }
        _lines.push_back({end, width});
        _y += height;
        _lineStart = end;
        _breakAt = NoBreak;
        _x = 0;
    }

    /// Replaces the end of the line with an ellipsis. Returns the line's new width.
    float Clip() {
        layout.isConstrained = true;
        const float dots = _style.font->Advance(Ellipsis) * _style.size;
        TextLayout::Glyph last;
        while (layout.glyphs.size() > _lineStart) {
            last = layout.glyphs.back();
            layout.glyphs.pop_back();
            if (last.position.x + dots <= _width) {
                break;
            }
        }
        last.codePoint = Ellipsis;
        last.font = _style.font;
        last.size = _style.size;
        layout.glyphs.push_back(last);
        return last.position.x + dots;
    }

    static constexpr size_t NoBreak = static_cast<size_t>(-1);
    struct Line {
        size_t end; // index after its last glyph
        float width;
    };

    const TextStyle& _style;
    const float _width;
    float _x = 0;
    float _y = 0;
    std::vector<Line> _lines;
    size_t _lineStart = 0;
    size_t _breakAt = NoBreak; // index of the glyph after the last space or hyphen
    float _widthAtBreak = 0;
    float _positionAfterBreak = 0;
};

} // namespace

/// Whether the text is a number. Numbers are never cut: without its last digits, a number would be a different one.
static bool IsNumber(std::string_view text) {
    return text.find_first_of("0123456789") != text.npos && text.find_first_not_of("0123456789 .,:+-/%") == text.npos;
}

static TextLayout Set(std::string_view text, const TextStyle& style,
                      float width = std::numeric_limits<float>::infinity()) {
    Reader reader(text, style);
    Setter setter(style, width);
    while (const char32_t codePoint = reader.Next()) {
        if (codePoint == '\n') {
            setter.EndLine();
        } else if (codePoint != '\r') {
            setter.Add(codePoint, reader.CurrentLook());
        }
    }
    return setter.Finish();
}

/// Returns the width of the longest part between two places where a line can be broken.
static float LongestWordWidth(std::string_view text, const TextStyle& style) {
    float widest = 0;
    size_t start = 0;
    for (size_t i = 0; i <= text.size(); ++i) {
        const bool isSpace = i == text.size() || text[i] == ' ' || text[i] == '\n';
        const auto at = [&](size_t index) { return static_cast<char32_t>(static_cast<unsigned char>(text[index])); };
        if (isSpace || (i >= start + 2 && IsBreak(at(i - 2), at(i - 1), at(i)))) {
            widest = std::max(widest, Set(text.substr(start, i - start), style).size.x);
            start = i + isSpace;
        }
    }
    return widest;
}

TextLayout TextLayout::Of(std::string_view text, const TextStyle& style, float width) {
    constexpr float MinShrinking = 2 / 3.0f; // smallest size, relative to the original one
    const bool isNumber = style.truncates && !style.wraps && IsNumber(text);
    if (!style.wraps && !style.shrinks && !isNumber) {
        return Set(text, style, width);
    }
    const float needed = style.wraps ? LongestWordWidth(text, style) : Set(text, style).size.x;
    const bool fits = needed <= width + 0.01f;
    const float share = fits ? 1 : width / needed;
    TextStyle fitting = style;
    fitting.truncates = style.truncates && !isNumber;
    fitting.size *= isNumber || share >= MinShrinking ? share : style.wraps ? 1 : MinShrinking;
    TextLayout layout = Set(text, fitting, width);
    layout.isConstrained |= !fits;
    return layout;
}

std::optional<Color> ParseColor(std::string_view word) {
    if (word.starts_with('#') && (word.size() == 7 || word.size() == 9)) {
        uint32_t value = 0;
        const auto [end, error] = std::from_chars(word.data() + 1, word.data() + word.size(), value, 16);
        if (error == std::errc() && end == word.data() + word.size()) {
            return FromBytes(word.size() == 7 ? value << 8 | 0xFF : value);
        }
        return std::nullopt;
    }
    for (const auto& [name, rgb] : NamedColors) {
        if (name == word) {
            return FromBytes(rgb << 8 | 0xFF);
        }
    }
    return std::nullopt;
}

} // namespace platform
