/*
 * Routes pointers, wheel and keys to the controls on a stack of canvases that is sorted from back
 * to front. Once per frame, HandleInput turns pointer changes into events, updates the lists of
 * pointers and presses, and lets Begin, Drag and End notify the targets. Then it offers presses
 * that have lost their target to a new one, and handles focus, keys, hover and wheel. Targets are
 * kept in handles between frames, because they can disappear while a finger is still down.
 * Notifications go through Dispatch, so an error in one control doesn't stop the input of the
 * others.
 */
#include "platform/ui/Interface.h"

#include "platform/ui/Dispatch.h"
#include "platform/ui/widgets/ScrollView.h"

namespace platform {

namespace {

PointerTarget* TargetOf(const Rectangle* rectangle) {
    return rectangle ? rectangle->Object().FindInParents<PointerTarget>() : nullptr;
}

// The search starts at the parent, so that it can't return the target itself and loops that climb
// with it come to an end.
PointerTarget* TargetAbove(const PointerTarget& target) {
    const SceneObject* parent = target.Object().Parent();
    return parent ? parent->FindInParents<PointerTarget>() : nullptr;
}

const ScrollView* ViewAround(const PointerTarget& target) {
    const SceneObject* parent = target.Object().Parent();
    return parent ? parent->FindInParents<ScrollView>() : nullptr;
}

} // namespace

void Interface::Add(Canvas& canvas) {
    // A canvas with the same order as existing ones is inserted after them, and so ends up on top
    // of them.
    const auto above = std::ranges::upper_bound(_canvases, canvas.Order(), {}, &Canvas::Order);
    _canvases.insert(above, &canvas);
}

void Interface::LayOut() {
    for (Canvas* canvas : _canvases) {
        canvas->LayOut(_screen);
    }
}

void Interface::Paint(Painter& painter) const {
    for (const Canvas* canvas : _canvases) {
        canvas->Paint(painter);
    }
    _selection.Paint(painter);
}

bool Interface::HidesWorld() const {
    return std::ranges::any_of(_canvases, [this](const Canvas* canvas) { return canvas->HidesWorld(_screen); });
}

int Interface::DragThreshold() const {
    constexpr int MinThreshold = 8; // pixels at the density below, which early phones had
    constexpr float ReferenceDotsPerInch = 160;
    // At 320 dots per inch the result is 16 pixels. An unknown density of 0 gives the minimum of
    // 8.
    return std::max(MinThreshold, static_cast<int>(_dotsPerInch * MinThreshold / ReferenceDotsPerInch));
}

Rectangle* Interface::Find(Vector2 screen) const {
    for (auto canvas = _canvases.rbegin(); canvas != _canvases.rend(); ++canvas) {
        if (Rectangle* found = (*canvas)->Find(screen)) {
            return found;
        }
    }
    return nullptr;
}

bool Interface::IsReachable(const PointerTarget& target) const {
    const Rectangle* area = target.IsRunning() ? target.Object().Find<Rectangle>() : nullptr;
    if (!area) {
        return false;
    }
    const auto middleOf = [](const Rectangle& it) { return it.ToScreen(it.LocalBox().Middle()); };
    const auto isOpen = [&](const Rectangle& it) {
        // A rectangle inside this one may cover its centre without making it unreachable.
        const Rectangle* found = Find(middleOf(it));
        return found && (found == &it || found->Object().IsDescendantOf(it.Object()));
    };
    if (area->Contains(middleOf(*area))) {
        return isOpen(*area);
    }
    // The control's centre is outside the visible part, so it may just be scrolled away. The
    // innermost view around it whose own centre is visible then decides in its place.
    for (const ScrollView* view = ViewAround(target); view; view = ViewAround(*view)) {
        const Rectangle& room = view->Object().Get<Rectangle>();
        if (room.Contains(middleOf(room))) {
            return isOpen(room);
        }
    }
    return false;
}

std::vector<PointerTarget*> Interface::Reachable() const {
    std::vector<PointerTarget*> targets;
    for (const Canvas* canvas : _canvases) {
        for (const Rectangle* area : canvas->Shown()) {
            PointerTarget* target = area->isTouchable ? area->Object().Find<PointerTarget>() : nullptr;
            if (target && IsReachable(*target)) {
                targets.push_back(target);
            }
        }
    }
    return targets;
}

PointerEvent Interface::EventOf(const Pointer& pointer, Vector2 last) const {
    // Input counts y from the top, the interface from the bottom: on a screen 1080 high, 100
    // becomes 980.
    const Vector2 position{pointer.position.x, _screen.y - pointer.position.y};
    const Rectangle* found = Find(position);
    return {pointer.id, position, position - last, found ? &found->Object() : nullptr};
}

void Interface::HandleInput(Input& input, double now) {
    _now = now;
    _click.BeginFrame(now);
    for (const PointerChange& change : input.PointerChanges()) {
        const int id = change.pointer.id;
        const auto known = std::ranges::find(_pointers, id, &PointerEvent::id);
        const bool isKnown = known != _pointers.end();
        PointerEvent event = EventOf(change.pointer, isKnown ? known->position : Vector2{});
        if (change.kind == PointerChange::Kind::Down) {
            // A new pointer has no last position, so EventOf has measured its move from the corner
            // of the screen.
            event.move = {};
            _pointers.push_back(event);
            Begin(event, input);
            continue;
        }
        if (isKnown) {
            *known = event;
        }
        const auto press = std::ranges::find(_presses, id, &Press::id);
        if (change.kind == PointerChange::Kind::Move) {
            if (press != _presses.end()) {
                Drag(*press, event);
            }
            continue;
        }
        // The pointer is removed before End notifies the target, so handlers that ask for
        // Pointers() no longer see the lifted finger.
        std::erase_if(_pointers, [=](const PointerEvent& pointer) { return pointer.id == id; });
        if (press != _presses.end()) {
            // A copy is needed because erasing the press invalidates the iterator.
            const Press ended = *press;
            _presses.erase(press);
            if (change.kind == PointerChange::Kind::Cancel) {
                event.object = nullptr;
            }
            End(ended, event);
        }
    }
    ContinuePresses(input);
    if (_focused && !_focused->IsRunning()) {
        Focus(nullptr);
    }
    const auto isBackButton = [](const Stroke& stroke) {
        return stroke.key == Key::Escape || stroke.key == Key::PadBack;
    };
    if (_focused && std::ranges::any_of(input.Strokes(), isBackButton)) {
        Focus(nullptr); // HandleStrokes then also receives the key, and goes back
    }
    // Remembered before the strokes are handed out. If one of them ends the focus, the keyboard is
    // still consumed below, and the game doesn't react to typed keys.
    TextTarget* const writing = _focused.Get();
    if (!writing) {
        _selection.HandleStrokes(input);
    }
    Hover(input);
    TurnWheel(input);
    input.ExpectText(static_cast<bool>(_focused));
    if (writing) {
        for (const Stroke& stroke : input.Strokes()) {
            // Looked up again for each stroke, as the one before may have moved or removed the
            // focus.
            if (TextTarget* target = _focused.Get()) {
                Dispatch(*target, [&] { target->OnStroke(stroke); });
            }
        }
        input.ConsumeKeyboard();
    }
}

void Interface::Begin(const PointerEvent& event, Input& input) {
    PointerTarget* target = TargetOf(event.object ? event.object->Find<Rectangle>() : nullptr);
    if (target != _focused.Get()) {
        Focus(nullptr);
    }
    // Mouse buttons have negative ids: -1 gives MouseLeft itself, -2 the key after it. Over empty
    // space the button isn't consumed, so the game can use it.
    if (event.object && event.id < 0) {
        input.Consume(static_cast<Key>(static_cast<int>(Key::MouseLeft) - event.id - 1));
    }
    constexpr int LeftButton = -1;
    if (event.id < LeftButton) {
        return;
    }
    const bool isSecondHalf = target && IsSecondHalf(event, *target);
    // Presses on nothing are recorded too, so that ContinuePresses can offer them to a control
    // that appears there later.
    _presses.push_back({.id = event.id, .target = target, .start = event.position, .isSecondHalf = isSecondHalf});
    if (target && !isSecondHalf) {
        Dispatch(*target, [&] { target->OnPointerDown(event); });
    }
}

/// Whether a press is the second half of a double click, and therefore meant for the target of the first half. Other
/// targets next to that one can be pressed immediately.
bool Interface::IsSecondHalf(const PointerEvent& event, const PointerTarget& target) const {
    constexpr float FingerWidth = 4; // a multiple of the drag threshold; two taps rarely hit exactly the same point
    const bool isSamePosition =
        (event.position - _clickPosition).Length() <= FingerWidth * static_cast<float>(DragThreshold());
    // The other control only counts as separate if the first target can still be touched at the
    // old position. If that one has gone or is covered, this target has appeared in its place, and
    // the press may have been meant for the first.
    const bool isOtherControl =
        _click.Target() != &target && _click.Target() && TargetOf(Find(_clickPosition)) == _click.Target();
    return isSamePosition && !isOtherControl && _click.IsRepeatedOn(target);
}

void Interface::End(const Press& press, const PointerEvent& event) {
    PointerTarget* target = press.target.Get();
    if (!target || !target->IsRunning() || press.isInterrupted || press.isSecondHalf) {
        return;
    }
    const bool isClick = !press.isDrag && target->IsUnder(event);
    if (isClick && target->CanBeUsed()) {
        // Set before the target reacts, because its reaction may close the window that it is in.
        _click.Set(*target);
        _clickPosition = event.position;
    }
    Dispatch(*target, [&] {
        if (isClick && target->CanBeSelected()) {
            OnPress(*target);
        }
        target->OnPointerUp(event);
    });
}

void Interface::ContinuePresses(const Input& input) {
    for (Press& press : _presses) {
        PointerTarget* before = press.target.Get();
        const bool isShown = before && before->IsRunning();
        if (isShown && !press.isInterrupted) {
            continue;
        }
        // Stays set even if the target returns, until OnPointerFound accepts the pointer and the
        // press is replaced.
        press.isInterrupted = true;
        if (press.id < 0 && !input.IsPointerShown()) {
            continue; // a captured mouse touches nothing
        }
        // The search relies on finding the pointer: HandleInput adds it before the press and
        // removes both on release.
        PointerEvent event = *std::ranges::find(_pointers, press.id, &PointerEvent::id);
        event.move = {};
        // A thumb that already pushes a stick before it appears must move it from where it went down.
        PointerEvent start = event;
        start.position = press.start;
        PointerTarget* under = TargetOf(Find(start.position));
        if (!under) {
            continue; // perhaps the window is still fading in, and its controls haven't reached their positions
        }
        PointerTarget& target = isShown ? *before : *under;
        const bool isOwn = isShown && !press.isFound;
        Dispatch(target, [&] {
            if (target.OnPointerFound(start, isOwn)) {
                // Replacing the whole press also clears isDrag, so the distance is measured again
                // from the start and a target above can still take over the drag.
                press = {.id = press.id, .target = target, .start = start.position, .isFound = !isOwn};
                target.OnPointerDrag(event);
            }
        });
    }
}

void Interface::Drag(Press& press, const PointerEvent& event) {
    PointerTarget* target = press.target.Get();
    if (!target || !target->IsRunning() || press.isInterrupted) {
        return;
    }
    const Vector2 fromStart = event.position - press.start;
    if (!press.isDrag && fromStart.Length() > static_cast<float>(DragThreshold())) {
        press.isDrag = true;
        PointerTarget* taker = target;
        // Climbs to the first target that wants this direction. On a button in a scroll view, for
        // example, the view can take over.
        while (taker && !taker->WantsDrag(fromStart)) {
            taker = TargetAbove(*taker);
        }
        if (taker && (taker != target || press.isSecondHalf)) {
            press.target = taker;
            PointerEvent end = event;
            end.object = nullptr;
            // The target of a second half never received OnPointerDown, so it gets no OnPointerUp
            // either. The taker does get its OnPointerDown, even if it is that same target.
            if (!std::exchange(press.isSecondHalf, false)) {
                Dispatch(*target, [&] { target->OnPointerUp(end); });
            }
            Dispatch(*taker, [&] { taker->OnPointerDown(event); });
            return;
        }
    }
    if (!press.isSecondHalf) {
        Dispatch(*target, [&] { target->OnPointerDrag(event); });
    }
}

void Interface::Hover(const Input& input) {
    PointerTarget* over = nullptr;
    // An active selection takes precedence over the mouse, so two controls are never highlighted
    // at once.
    if (_selection.IsActive()) {
        over = _selection.Get();
    } else if (input.IsPointerShown()) {
        over = TargetOf(Find({input.MousePosition().x, _screen.y - input.MousePosition().y}));
    }
    PointerTarget* before = _hovered.Get();
    if (over == before) {
        return;
    }
    _hovered = over;
    if (before) {
        Dispatch(*before, [&] { before->OnHover(false); });
    }
    if (over) {
        Dispatch(*over, [&] { over->OnHover(true); });
    }
}

void Interface::TurnWheel(Input& input) {
    PointerTarget* target = input.Wheel() != 0 ? _hovered.Get() : nullptr;
    // Goes outwards from the hovered control until one uses the wheel. If none does, it isn't
    // consumed and stays available to the game.
    for (; target; target = TargetAbove(*target)) {
        bool isUsed = false;
        Dispatch(*target, [&] { isUsed = target->OnWheel(input.Wheel()); });
        if (isUsed) {
            input.ConsumeWheel();
            return;
        }
    }
}

void Interface::Focus(TextTarget* target) {
    TextTarget* before = _focused.Get();
    if (before == target) {
        return;
    }
    // Stored before the callbacks, so a handler that calls Focus with the same target returns at
    // the check above instead of recursing.
    _focused = target;
    if (before) {
        Dispatch(*before, [&] { before->OnFocus(false); });
    }
    if (target) {
        Dispatch(*target, [&] { target->OnFocus(true); });
    }
}

} // namespace platform
