#pragma once

#include "debugging/gui/Gui.h"
#include "platform/drawing/flat/Texture.h"
#include "platform/host/Host.h"

#include <array>
#include <deque>
#include <functional>

struct ImGuiContext;
struct ImDrawData;
struct ImFont;

namespace debugging {

/// Shows debug panels on top of everything except loading screens, connection screens and adverts. Clicks on a panel
/// reach neither the game nor windows below it, and while the user types into a field, keys don't control the player.
/// Works without a window.
class GuiScreen final : public platform::TextTarget {
public:
    explicit GuiScreen(platform::Host& host);
    /// Creates a screen on a canvas of its own.
    static GuiScreen& Create(platform::Host& host);
    ~GuiScreen();

    /// Lays out and draws the panels. Call it once a frame; without a call, the last picture stays.
    void Draw(float deltaSeconds, const std::function<void(Gui&)>& layOut);
    void SetShown(bool isShown);

    const Gui& LastFrame() const { return _gui; }
    /// Returns the screen's height, in the units of the panels.
    float HeightInUnits() const;

    void OnPointerDown(const platform::PointerEvent& event) override { SetButton(event, true); }
    void OnPointerUp(const platform::PointerEvent& event) override { SetButton(event, false); }
    bool OnWheel(float notches) override;
    void OnStroke(const platform::Stroke& stroke) override { _strokes.push_back(stroke); }

    // Paints the panels as they were last laid out by Draw. Called by the graphic that shows them.
    void Paint(platform::Painter& painter) const;

private:
    void MakeFontTexture(int pixels);
    void SetButton(const platform::PointerEvent& event, bool isDown);
    void HandleStrokes();
    /// Puts a rectangle behind each panel, to catch presses.
    void Cover();

    platform::Host& _host;
    ImGuiContext* _context = nullptr;
    ImDrawData* _drawData = nullptr;
    ImFont* _bold = nullptr;
    std::shared_ptr<platform::Texture> _fontTexture;
    int _fontPixels = 0;
    struct Button {
        bool isDown = false;
        bool wasPressed = false; // since the last frame, even if released again
    };
    std::array<Button, 3> _buttons;
    std::deque<platform::Stroke> _strokes;
    std::optional<platform::Key> _pressedKey; // key that is pressed in this frame and released in the next
    std::vector<platform::Rectangle*> _backgrounds;
    Gui _gui;
};

} // namespace debugging
