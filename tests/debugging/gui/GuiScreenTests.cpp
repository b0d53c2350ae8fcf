/*
 * Draws a window with one text field for a number of frames and checks how GuiScreen edits its
 * text and places it on the screen. Input goes in between frames, so it takes effect only in later
 * calls of Draw. The field is found by its current text in the last frame, so a frame must be
 * drawn first.
 */
#include "debugging/gui/GuiScreen.h"

#include <gtest/gtest.h>

namespace debugging {

// GuiScreen contains different code for each version of ImGui.

namespace {

/// A panel with a text field.
struct Panel {
    void Draw(int frames) {
        for (int i = 0; i < frames; ++i) {
            screen.Draw(1.0f / 60, [&](Gui& gui) {
                const auto window = gui.Window("Test", {0, 0}, {400, 400});
                gui.Field(text, 100);
            });
        }
    }

    platform::Host host;
    GuiScreen& screen = GuiScreen::Create(host);
    std::string text = "one two";
};

} // namespace

// Players who type fast press several keys within a frame.
TEST(GuiScreen, EditsTextWithKeysThatArriveTogether) {
    using enum platform::Key;
    const struct {
        std::vector<platform::Stroke> strokes;
        const char* text;
    } cases[] = {
        {{{.key = Home}, {'a'}, {.key = Delete}, {'b'}}, "abne two"},
        {{{.key = End}, {.key = Backspace}, {.key = Backspace}, {.key = Left}, {'x'}}, "one xt"},
        {{{.key = End}, {.key = Left, .hasShift = true}, {.key = Left, .hasShift = true}, {'y'}}, "one ty"},
        {{{.key = A, .hasControl = true}, {'z'}, {'z'}, {.key = Left}, {.key = Right}, {'.'}}, "zz."},
    };
    for (const auto& [strokes, expected] : cases) {
        Panel panel;
        panel.Draw(2);
        panel.host.Input().MoveMouse(*panel.screen.LastFrame().Find(panel.text), {});
        panel.Draw(1);
        // Press and release each get a frame of their own.
        panel.screen.OnPointerDown({.id = -1});
        panel.Draw(1);
        panel.screen.OnPointerUp({.id = -1});
        panel.Draw(1);
        for (const platform::Stroke& stroke : strokes) {
            panel.screen.OnStroke(stroke);
        }
        panel.Draw(20);
        EXPECT_EQ(panel.text, expected);
    }
}

TEST(GuiScreen, FitsScreensOfAnySize) {
    Panel panel;
    // At a height of 30, the field must start above 7.5.
    for (const float height : {720.0f, 1440.0f, 30.0f, 720.0f}) {
        panel.host.Interface().SetScreen({height * 16 / 9, height});
        panel.Draw(2);
        const auto field = panel.screen.LastFrame().Find(panel.text);
        ASSERT_TRUE(field);
        EXPECT_LT(field->y, height / 4);
    }
}

} // namespace debugging
