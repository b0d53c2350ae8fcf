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

/// Brings panels to the screen, over all else of the interface. What they cover belongs to them: neither the game nor a
/// window below feels a press there, and while one types nobody walks. Needs no window.
class GuiScreen final : public platform::TextTarget {
public:
    explicit GuiScreen(platform::Host& host);
    /// Creates a screen on a canvas of its own.
    static GuiScreen& Create(platform::Host& host);
    ~GuiScreen();

    /// Draws once a frame. Without a call the last picture stays, and with none in sight it costs nothing.
    void Draw(float deltaSeconds, const std::function<void(Gui&)>& layOut);
    void SetShown(bool isShown);

    const Gui& LastFrame() const { return _gui; }
    /// Units of the panels, from one edge of the screen to the other.
    float HeightInUnits() const;

    void OnPointerDown(const platform::PointerEvent& event) override { SetButton(event, true); }
    void OnPointerUp(const platform::PointerEvent& event) override { SetButton(event, false); }
    bool OnWheel(float notches) override;
    void OnStroke(const platform::Stroke& stroke) override { _strokes.push_back(stroke); }

    // What the object holds beside it calls
    void Paint(platform::Painter& painter) const;

private:
    void MakeLetters(int pixels);
    void SetButton(const platform::PointerEvent& event, bool isDown);
    void TakeStrokes();
    /// Gives the panels the ground they stand on.
    void Cover();

    platform::Host& _host;
    ImGuiContext* _context = nullptr;
    ImDrawData* _picture = nullptr;
    ImFont* _bold = nullptr;
    std::shared_ptr<platform::Texture> _letters;
    int _letterPixels = 0;
    struct Button {
        bool isDown = false;
        bool wasPressed = false; // since the last frame, even if it is up again
    };
    std::array<Button, 3> _buttons;
    std::deque<platform::Stroke> _strokes;
    std::optional<platform::Key> _struck; // goes up in the next frame
    std::vector<platform::Rectangle*> _grounds;
    Gui _gui;
};

} // namespace debugging
