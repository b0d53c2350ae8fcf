/*
 * Checks how text, icons and sprites turn into glyphs, masks and vertices. The layout tests reduce
 * a TextLayout to its letters, so that line breaks can be compared as strings. The painter tests
 * draw into a FlatList and measure the quads that arrive there, by their area or by the atlas
 * pixels they refer to.
 */
#include "core/Errors.h"
#include "core/text/Utf8.h"
#include "platform/drawing/flat/Painter.h"

#include <gmock/gmock.h>

using namespace platform;

namespace {

// Spaces have no glyphs and so don't appear in the result. y falls from line to line, and a drop
// of more than 5 is written as a slash.
std::string LettersOf(const TextLayout& layout) {
    std::string glyphs;
    float line = 0;
    for (const TextLayout::Glyph& glyph : layout.glyphs) {
        if (!glyphs.empty() && glyph.position.y < line - 5) {
            glyphs += '/';
        }
        line = glyph.position.y;
        glyphs += core::ToUtf8(glyph.codePoint);
    }
    return glyphs;
}

// Lets the cases name a width by its text, independent of the font's measurements.
float WidthOf(std::string_view text) {
    return TextLayout::Of(text, {}).size.x;
}

} // namespace

TEST(Text, WrapsAtSpacesAndHyphensAndShortensLongLines) {
    struct Case {
        const char* text;
        float width;
        bool wraps;
        const char* lines;
    };
    // An exact fit must not wrap, and trailing spaces don't count. A long word is split if there
    // is room for 7 of its 11 letters, but shrunk if there is room for 9. A hyphen allows a break
    // in "bronze-key", but not in "K-12" or "a-b". Even a width of 0 takes one letter.
    for (const Case& c : {
             Case{"hold the point", WidthOf("hold the poi"), true, "holdthe/point"},
             Case{"hold the point", WidthOf("hold the point"), true, "holdthepoint"},
             Case{"hold  ", WidthOf("hold"), true, "hold"},
             Case{"unbreakable", WidthOf("unbreak"), true, "unbreak/able"},
             // The text shrinks to keep the word whole.
             Case{"an unbreakable", WidthOf("unbreakab"), true, "an/unbreakable"},
             Case{"a bronze-key", WidthOf("a bronze-k"), true, "abronze-/key"},
             Case{"K-12 a-b", WidthOf("K-12 a"), true, "K-12/a-b"},
             Case{"one\ntwo three", 1000, false, "one/twothree"},
             Case{"unbreakable", WidthOf("unbr…"), false, "unbr…"},
             // The text shrinks, because a truncated number would look like a different one.
             Case{"12 345", WidthOf("12"), false, "12345"},
             Case{"x", 0, true, "x"},
             Case{"", 100, true, ""},
         }) {
        SCOPED_TRACE(c.text);
        EXPECT_EQ(LettersOf(TextLayout::Of(c.text, {.wraps = c.wraps}, c.width)), c.lines);
    }
}

TEST(Text, AppliesFormattingTags) {
    // The colour ends while the size is still open, so tags may overlap: c is yellow at half of
    // 20, d is bold without a colour, and e is back at 20.
    const TextLayout layout = TextLayout::Of("a<color=\"yellow\">b<size=50%>c</color><b>d</b></size>e<Ada><size=x%><",
                                             {.size = 20, .parsesMarkup = true});
    ASSERT_EQ(LettersOf(layout), "abcde<Ada><size=x%><") << "unknown tags are shown as text";
    const auto& glyphs = layout.glyphs;
    EXPECT_FALSE(glyphs[0].color);
    EXPECT_EQ(glyphs[1].color, ParseColor("yellow"));
    EXPECT_EQ(glyphs[2].color, ParseColor("yellow"));
    EXPECT_FALSE(glyphs[3].color);
    EXPECT_EQ(glyphs[2].size, 10);
    EXPECT_EQ(glyphs[3].font, &Font::Bold());
    EXPECT_EQ(glyphs[4].size, 20);

    // The last two digits are alpha: hexadecimal 80 is 128 of 255.
    EXPECT_EQ(ParseColor("#FF000080"), (Color{1, 0, 0, 128 / 255.0f}));
    EXPECT_FALSE(ParseColor("#12345G"));
    EXPECT_EQ(LettersOf(TextLayout::Of("<size=1000%>Ada", {})), "<size=1000%>Ada")
        << "tags are only read if the style allows it";
}

TEST(Text, HasGlyphsForAllSupportedLanguages) {
    for (const char32_t codePoint : U"aÄßñłŻéЖя№…€") {
        // The literal ends with a zero, which the loop visits too.
        if (codePoint) {
            const AlphaMask mask = Font::Regular().Draw(codePoint, 20, 0);
            const AlphaMask missing = Font::Regular().Draw(U'?', 20, 0);
            EXPECT_FALSE(mask.pixels.empty() || mask.pixels == missing.pixels) << static_cast<uint32_t>(codePoint);
        }
    }
}

TEST(Icons, RejectInvalidPaths) {
    EXPECT_EQ(Icon("M0 512L512 512L512 0Z").Draw(8).pixels.size(), 64u);
    // In this order: no outline, not closed, a missing coordinate, closed twice, a coordinate far
    // too large, and an unknown command.
    for (const char* path : {"Z", "M1 1L9 9", "M1 1L9", "M1 1L9 9L1 9ZZ", "M1 1L9 999999L1 9Z", "M1 1X"}) {
        EXPECT_THROW(Icon{path}, core::ArgumentError) << path;
    }
}

TEST(Painter, ClipsSpritesAndDrawsOnlyTheFilledPart) {
    UiAtlas atlas;
    FlatList list;
    const auto areaOf = [&](const Sprite& sprite, const Affine& position, const Fill& fill) {
        list.Clear();
        Painter painter(list, atlas);
        painter.clip = {{0, 0}, {100, 100}};
        painter.transform = position;
        painter.Draw(sprite, {{0, 0}, {40, 40}}, Color{}, fill);
        // Adds up the signed areas of the quads, which have four vertices each. Gaps or overlaps
        // between the pieces of a sprite would change the sum.
        float area = 0;
        const auto& v = list.Vertices();
        for (size_t i = 0; i < v.size(); i += 4) {
            for (int corner = 0; corner < 4; ++corner) {
                const Vector2 a = v[i + corner].position;
                const Vector2 b = v[i + (corner + 1) % 4].position;
                area += (a.x * b.y - a.y * b.x) / 2;
            }
        }
        return area;
    };
    using From = Fill::From;
    const Affine upright{{1, 0}, {0, 1}, {10, 10}};
    // The sprite reaches from x = 80 to 120, and the clip ends at 100, so half of it remains.
    const Affine half{{1, 0}, {0, 1}, {80, 10}};
    // A pure rotation, as 0.36 + 0.64 = 1. The area stays the same, and all corners lie inside the
    // clip.
    const Affine turned{{0.6f, 0.8f}, {-0.8f, 0.6f}, {50, 10}};
    const auto picture = std::make_shared<Texture>(Texture{16, 16, Texture::Kind::Color});
    for (const Sprite& sprite : {Sprite::Plain(), Sprite::Round(8), Sprite::Of(picture), Sprite::Of(picture, 4)}) {
        EXPECT_NEAR(areaOf(sprite, upright, {}), 1600, 0.5f);
        EXPECT_NEAR(areaOf(sprite, half, {}), 800, 0.5f);
        EXPECT_NEAR(areaOf(sprite, turned, {}), 1600, 0.5f);
        for (const From from : {From::Left, From::Right, From::Top, From::Bottom}) {
            EXPECT_NEAR(areaOf(sprite, upright, {from, 0.3f}), 480, 0.5f);
        }
        // An eighth of a turn cuts out a triangle with two sides of 20, and 20 * 20 / 2 = 200.
        EXPECT_NEAR(areaOf(sprite, upright, {From::Clockwise, 0.125f}), 200, 0.5f);
        EXPECT_NEAR(areaOf(sprite, upright, {From::Clockwise, 0.625f}), 1000, 0.5f);
        EXPECT_EQ(areaOf(sprite, upright, {From::Left, 0}), 0);
        // The height would be 40 * 0.01 = 0.4 but is kept at 1, which leaves 20 * 1.
        EXPECT_NEAR(areaOf(sprite, {{0.5f, 0}, {0, 0.01f}, {10, 10}}, {}), 20, 0.5f) << "thin lines stay visible";
    }
}

TEST(Painter, RepaintsTextIfTheAtlasWasClearedWhileDrawingIt) {
    UiAtlas atlas;
    FlatList list;
    const TextLayout text = TextLayout::Of("Your place: 9", {});
    // Finds the part of the atlas that each quad shows, between two opposite corners, and counts
    // the quads whose part is blank because the atlas was cleared after they had been written.
    const auto countMissingGlyphs = [&](PaintedText& painted, float scale) {
        list.Clear();
        Painter painter(list, atlas);
        painter.transform = {{scale, 0}, {0, scale}, {}};
        painter.Draw(text, {}, {}, painted);
        const Texture& texture = *atlas.Picture();
        int missing = 0;
        for (size_t i = 0; i < list.Vertices().size(); i += 4) {
            const Vector2 from = list.Vertices()[i + 3].texture;
            const Vector2 to = list.Vertices()[i + 1].texture;
            int covered = 0;
            for (auto y = static_cast<size_t>(from.y); y < static_cast<size_t>(to.y); ++y) {
                for (auto x = static_cast<size_t>(from.x); x < static_cast<size_t>(to.x); ++x) {
                    covered += texture.pixels[y * texture.width + x] > 0;
                }
            }
            missing += covered == 0;
        }
        return missing;
    };
    int timesIncomplete = 0;
    for (float scale = 5; scale < 20; scale += 0.1f) {
        // New for each scale, so nothing is reused from the last one. The first drawing may be
        // incomplete, but the second gets the same PaintedText and must show every glyph.
        PaintedText painted;
        timesIncomplete += countMissingGlyphs(painted, scale) > 0;
        EXPECT_EQ(countMissingGlyphs(painted, scale), 0) << scale;
    }
    EXPECT_GT(timesIncomplete, 0) << "the atlas was never cleared in the middle of the text";
}
