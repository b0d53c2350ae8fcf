#pragma once

#include "core/runtime/Event.h"
#include "platform/ui/Canvas.h"
#include "platform/ui/LastPress.h"
#include "platform/ui/PointerTarget.h"
#include "platform/ui/Selection.h"

namespace platform {

/// All canvases of a game, and who has the pointers and the keyboard. Needs no window.
class Interface {
public:
    // The screen, in pixels from its lower left corner
    void SetScreen(Vector2 size) { SetScreen(size, {{}, size}); }
    void SetScreen(Vector2 size, const Box& safeArea) {
        _screen = size;
        _safeArea = safeArea;
    }
    Vector2 Screen() const { return _screen; }
    /// How far a press may tremble follows it; 0 is unknown.
    void SetDensity(float dotsPerInch) { _dotsPerInch = dotsPerInch; }
    /// Pixels.
    int DragThreshold() const;
    /// What no edge, hole or round corner of the device covers.
    const Box& SafeArea() const { return _safeArea; }

    /// Hands pointers, wheel and letters to their targets, and takes them from the game. The time is the program's own,
    /// in seconds.
    void TakeInput(Input& input, double now);
    /// The time of the last input.
    double Now() const { return _now; }
    /// Gives all rectangles their places. The host does it once a frame; a view that needs places at once may ask for
    /// it.
    void LayOut();
    void Paint(Painter& painter) const;
    /// Whether the interface leaves nothing to be seen of the world.
    bool HidesWorld() const;

    /// What is down now, also where nothing is touched.
    const std::vector<PointerEvent>& Pointers() const { return _pointers; }
    /// Gives a target that comes into sight the pointers that are down on it already: the ones that it had before,
    /// where they went down, and those that no other target has. Returns them.
    std::vector<PointerEvent> GiveBack(PointerTarget& target);
    /// The topmost touchable rectangle there; null when there is none.
    Rectangle* Find(Vector2 screen) const;

    /// Whether a pointer could touch the target now, at least after scrolling.
    bool IsReachable(const PointerTarget& target) const;
    /// The targets that are reachable, from back to front.
    std::vector<PointerTarget*> Reachable() const;

    /// A control is being pressed and let go, by whatever means; it does its part right after this.
    core::Event<const PointerTarget&> OnPress;

    /// A window comes up: arrow keys and pads go on in it, not on a panel that stays in sight.
    void Enter(Rectangle& window) { _selection.Enter(window); }
    /// Goes back as Escape does.
    void GoBack() { _selection.GoBack(); }

    /// Null takes the focus from whoever has it.
    void Focus(TextTarget* target);
    TextTarget* Focused() const { return _focused.Get(); }

private:
    friend class Canvas;

    struct Press {
        int id;
        Handle<PointerTarget> target;
        Vector2 start;
        bool isDrag = false;
        bool isSecondHalf = false; // of a double click: its target only hears of it once it becomes a drag
    };

    void Add(Canvas& canvas);
    void Remove(Canvas& canvas) { std::erase(_canvases, &canvas); }

    PointerEvent EventOf(const Pointer& pointer, Vector2 last) const;
    void Begin(const PointerEvent& event, Input& input);
    void End(const Press& press, const PointerEvent& event);
    bool IsSecondHalf(const PointerEvent& event, const PointerTarget& target) const;
    void Drag(Press& press, const PointerEvent& event);
    void Hover(const Input& input);
    void TurnWheel(Input& input);

    Vector2 _screen = Canvas::ReferenceSize;
    Box _safeArea{{}, Canvas::ReferenceSize};
    float _dotsPerInch = 0;
    std::vector<Canvas*> _canvases; // the later ones lie on top
    std::vector<PointerEvent> _pointers;
    std::vector<Press> _presses;
    LastPress _click;
    Vector2 _clickPlace;
    double _now = 0;
    Handle<PointerTarget> _hovered;
    Handle<TextTarget> _focused;
    Selection _selection{*this};
};

} // namespace platform
