#include "platform/ui/Selection.h"

#include "platform/drawing/flat/Painter.h"
#include "platform/ui/Dispatch.h"
#include "platform/ui/Interface.h"
#include "platform/ui/Style.h"
#include "platform/ui/widgets/FormRow.h"
#include "platform/ui/widgets/ScrollView.h"
#include "platform/ui/widgets/Tabs.h"

#include <limits>
#include <optional>

namespace platform {

namespace {

constexpr size_t MaxRemembered = 16;

std::optional<Vector2> DirectionOf(Key key) {
    switch (key) {
    case Key::Left:
    case Key::PadLeft:
        return Vector2{-1, 0};
    case Key::Right:
    case Key::PadRight:
        return Vector2{1, 0};
    case Key::Up:
    case Key::PadUp:
        return Vector2{0, 1};
    case Key::Down:
    case Key::PadDown:
        return Vector2{0, -1};
    default:
        return std::nullopt;
    }
}

Box OnScreen(const Rectangle& area) {
    return {area.ToScreen(area.LocalBox().min), area.ToScreen(area.LocalBox().max)};
}

Box OnScreen(const PointerTarget& target) {
    return OnScreen(target.Object().Get<Rectangle>());
}

/// Whether two boxes are lined up across the direction of movement: one above the other when moving sideways, or next
/// to each other when moving up or down.
bool IsAligned(const Box& a, const Box& b, Vector2 direction) {
    const auto shared = [&](float Vector2::*axis) {
        return std::min(a.max.*axis, b.max.*axis) - std::max(a.min.*axis, b.min.*axis);
    };
    float Vector2::*const along = direction.x != 0 ? &Vector2::x : &Vector2::y;
    float Vector2::*const across = direction.x != 0 ? &Vector2::y : &Vector2::x;
    const float smaller = std::min(a.max.*along - a.min.*along, b.max.*along - b.min.*along);
    return shared(across) <= 0 && shared(along) > smaller / 2;
}

/// Returns the distance to a box in a direction. Boxes that are off to the side count as farther away. Infinite if the
/// box isn't in that direction.
float Distance(const Box& from, const Box& to, Vector2 direction) {
    constexpr float SidewaysWeight = 4;
    constexpr float MiddleWeight = 0.1f; // of two boxes straight ahead, prefers the one that is better aligned
    const Vector2 between = to.Middle() - from.Middle();
    const Vector2 gap{std::max({0.0f, to.min.x - from.max.x, from.min.x - to.max.x}),
                      std::max({0.0f, to.min.y - from.max.y, from.min.y - to.max.y})};
    const bool isLevel = direction.x != 0;
    const float ahead = between.x * direction.x + between.y * direction.y;
    if (ahead <= 1 || IsAligned(from, to, direction)) {
        return std::numeric_limits<float>::infinity();
    }
    const float sideways = isLevel ? gap.y : gap.x;
    const float aside = std::abs(isLevel ? between.y : between.x);
    return (isLevel ? gap.x : gap.y) + SidewaysWeight * sideways + (sideways > 0 ? 1 : MiddleWeight) * aside;
}

/// Returns the distance between two targets in a direction. Down leads to the controls inside a card, and up back to
/// the card.
float Distance(const PointerTarget& from, const PointerTarget& to, Vector2 direction) {
    const Box start = OnScreen(from);
    const FormRow* row = direction.y != 0 ? to.Object().Find<FormRow>() : nullptr;
    const Box end = row ? OnScreen(row->row) : OnScreen(to);
    const bool isNested = to.Object().IsDescendantOf(from.Object());
    if (!isNested && !from.Object().IsDescendantOf(to.Object())) {
        return Distance(start, end, direction);
    }
    return direction.y == (isNested ? -1 : 1) ? std::abs(start.max.y - end.max.y)
                                              : std::numeric_limits<float>::infinity();
}

} // namespace

void Selection::HandleStrokes(Input& input) {
    _accepted.BeginFrame(_interface.Now());
    const bool isPointing = input.MouseMove().x != 0 || input.MouseMove().y != 0 || !input.PointerChanges().empty();
    if (input.IsMouseCaptured() || isPointing) {
        _isActive = false;
    }
    if (input.IsMouseCaptured()) {
        // A menu that is opened during a match starts at its default button, not at the setting that was used last.
        _pressed.clear();
        return;
    }
    for (const Stroke& stroke : input.Strokes()) {
        if (stroke.codePoint) { // typed characters come without a key
            continue;
        }
        const bool isHeld = !DirectionOf(stroke.key) && !input.WasPressed(stroke.key); // only arrow keys repeat
        if (!isHeld && HandleKey(stroke.key)) {
            input.Consume(stroke.key);
        }
    }
    _isActive |= input.Device() == InputDevice::Pad && !isPointing; // players with a pad need to see the selection
    if (_isEntering && !(_window && _window->IsRunning() && _window->blocksPointers)) {
        _isEntering = false;
        Select(_isActive ? FindStart() : nullptr);
    }
    if (_isActive && !_isEntering && !(_selected && _interface.IsReachable(*_selected))) {
        PointerTarget* successor = _selected && _selected->IsRunning() ? nullptr : FindSuccessor();
        Select(successor ? successor : FindStart());
    }
    if (_selected) {
        _lastBox = OnScreen(*_selected);
    }
}

void Selection::Enter(Rectangle& window) {
    _window = window;
    _isEntering = true;
    _selected = {};
}

/// Finds a replacement for a selected control that is gone, e.g. because its list was rebuilt. Returns the control in
/// that list that is now closest to where the old one was; null if there is none.
PointerTarget* Selection::FindSuccessor() const {
    PointerTarget* nearest = nullptr;
    float shortest = std::numeric_limits<float>::infinity();
    if (_list && _list->IsActive()) {
        _interface.LayOut(); // new controls have no position before this
        for (PointerTarget* target : _interface.Reachable()) {
            const float distance = (OnScreen(*target).Middle() - _lastBox.Middle()).Length();
            if (target->CanBeSelected() && target->Object().Parent() == _list.Get() && distance < shortest) {
                shortest = distance;
                nearest = target;
            }
        }
    }
    return nearest;
}

bool Selection::HandleKey(Key key) {
    if (std::exchange(_lastKey, key) != key) {
        _accepted.Forget(); // a double press requires the same key twice
    }
    if (key == Key::Escape || key == Key::PadBack) {
        return GoBack();
    }
    if (key == Key::PadMenu) {
        // The button that opens the menu of a match must also close it.
        return PressDefaultButton();
    }
    if (key == Key::PadLeftShoulder || key == Key::PadRightShoulder) {
        return SwitchTab(key == Key::PadLeftShoulder ? -1 : 1);
    }
    const std::optional<Vector2> direction = DirectionOf(key);
    if (!direction && key != Key::Enter && key != Key::PadAccept) {
        return false;
    }
    if (_isActive && _isEntering) {
        return true; // the key was meant for the previous view
    }
    if (!_isActive || !_selected || !_interface.IsReachable(*_selected)) {
        if (!direction && PressDefaultButton()) {
            return true;
        }
        Select(FindStart()); // the first press only shows the selection
        _isActive = static_cast<bool>(_selected);
        return _isActive;
    }
    direction ? Move(*direction) : Press();
    return true;
}

PointerTarget* Selection::Topmost(bool (PointerTarget::*matches)() const) const {
    const std::vector<PointerTarget*> reachable = _interface.Reachable();
    const auto topmost = std::ranges::find_if(reachable.rbegin(), reachable.rend(), matches);
    return topmost == reachable.rend() ? nullptr : *topmost;
}

bool Selection::GoBack() {
    PointerTarget* const target = Topmost(&PointerTarget::IsBackButton);
    if (target) {
        Use(*target);
    }
    return target;
}

bool Selection::PressDefaultButton() {
    PointerTarget* const target = Topmost(&PointerTarget::IsDefaultButton);
    if (target) {
        Accept(*target);
    }
    return target;
}

/// Switches to the previous or next tab. Returns false if there are no tabs within reach.
bool Selection::SwitchTab(int direction) {
    const std::vector<PointerTarget*> reachable = _interface.Reachable();
    for (auto target = reachable.rbegin(); target != reachable.rend(); ++target) {
        const SceneObject* row = (*target)->Object().Parent();
        if (const Tabs* tabs = row ? row->Find<Tabs>() : nullptr) {
            const int next = tabs->Selected() + direction;
            if (next >= 0 && next < static_cast<int>(tabs->Size())) {
                Toggle& tab = (*tabs)[static_cast<size_t>(next)];
                Use(tab);
                Select(&tab);
                _isActive = true;
            }
            return true;
        }
    }
    return false;
}

void Selection::Accept(PointerTarget& target) {
    if (!_accepted.IsRepeatedOn(target)) {
        _accepted.Set(target);
        Use(target);
    }
}

void Selection::Press() {
    std::erase_if(_pressed, [this](const Pressed& pressed) { return pressed.target == _selected; });
    if (_pressed.size() == MaxRemembered) {
        _pressed.erase(_pressed.begin());
    }
    _pressed.push_back({_selected, _list, OnScreen(*_selected).Middle()});
    Accept(*_selected);
    if (_selected && _selected->IsSelectedLast()) {
        _pressed.pop_back(); // there is no window to return from
    }
}

void Selection::Use(PointerTarget& target) {
    _wentBack = target.IsBackButton();
    Dispatch(target, [&] {
        _interface.OnPress(target);
        target.OnKeyPress();
    });
}

void Selection::Move(Vector2 direction) {
    bool isUsed = false;
    Dispatch(*_selected, [&] { isUsed = _selected->OnStep(direction); });
    if (isUsed) {
        return;
    }
    PointerTarget* nearest = nullptr;
    float shortest = std::numeric_limits<float>::infinity();
    const std::vector<PointerTarget*> reachable = _interface.Reachable();
    for (PointerTarget* target : reachable) {
        const float distance = target->CanBeSelected() ? Distance(*_selected, *target, direction) : shortest;
        if (distance < shortest) {
            shortest = distance;
            nearest = target;
        }
    }
    if (nearest) {
        Select(nearest);
        return;
    }
    for (auto target = reachable.rbegin(); target != reachable.rend(); ++target) {
        if (dynamic_cast<ScrollView*>(*target) && (*target)->OnStep(direction)) {
            return;
        }
    }
}

void Selection::Select(PointerTarget* target) {
    const SceneObject* parent = target ? target->Object().Parent() : nullptr;
    const Tabs* tabs = parent ? parent->Find<Tabs>() : nullptr;
    if (tabs && parent != _list.Get()) {
        target = &(*tabs)[static_cast<size_t>(tabs->Selected())]; // starts at the tab whose page is open
    }
    const ScrollView* view = parent ? parent->FindInParents<ScrollView>() : nullptr;
    if (view && !(_isActive && _selected && _selected->Object().IsDescendantOf(view->Object()))) {
        target = &view->EntranceTo(*target);
    }
    _selected = target;
    _list = target ? target->Object().Parent() : nullptr;
    for (const SceneObject* above = _list.Get(); above; above = above->Parent()) {
        if (ScrollView* scroll = above->Find<ScrollView>()) {
            scroll->Reveal(target->Object().Get<Rectangle>());
        }
    }
}

/// Whether an object is active and nothing covers it at this position.
bool Selection::IsOnTop(const SceneObject& object, Vector2 position) const {
    const Rectangle* found = _interface.Find(position);
    return object.IsActive() && (!found || &found->Object() == &object || found->Object().IsDescendantOf(object) ||
                                 object.IsDescendantOf(found->Object()));
}

/// Returns the reachable control that was pressed last. If it has disappeared since then, like a reward that has been
/// claimed, returns the control nearest to its position. Returns null if nothing was pressed in this view.
PointerTarget* Selection::FindRemembered(const std::vector<PointerTarget*>& open) const {
    for (auto pressed = _pressed.rbegin(); pressed != _pressed.rend(); ++pressed) {
        PointerTarget* const target = pressed->target.Get();
        if (target && !target->IsBackButton() && std::ranges::find(open, target) != open.end() &&
            (_wentBack || !target->IsSelectedLast())) {
            return target;
        }
        const bool isGone = !target || (!target->IsRunning() && !target->IsSelectedLast());
        if (pressed->list && isGone && IsOnTop(*pressed->list, pressed->position)) {
            const auto distance = [&](const PointerTarget* other) {
                return (OnScreen(*other).Middle() - pressed->position).Length();
            };
            const auto nearest = std::ranges::min_element(open, {}, distance);
            return nearest == open.end() ? nullptr : *nearest;
        }
    }
    return nullptr;
}

/// Returns the control at which the selection starts: the one that was last pressed here, otherwise the default button,
/// the chosen one of several options, or the first control that isn't a back button. Controls with IsSelectedLast are
/// avoided unless the player goes back to them. Returns null if there is no control, or if the default button can't be
/// selected.
PointerTarget* Selection::FindStart() {
    std::vector<PointerTarget*> open = _interface.Reachable();
    const bool hasDefaultButton = std::ranges::any_of(open, &PointerTarget::IsDefaultButton);
    std::erase_if(open, [](const PointerTarget* target) { return !target->CanBeSelected(); });
    if (PointerTarget* remembered = FindRemembered(open)) {
        return remembered;
    }
    const auto main = std::ranges::find_if(open, &PointerTarget::IsDefaultButton);
    if (hasDefaultButton && main == open.end()) {
        return nullptr; // nothing is selected, so that Enter still presses the default button
    }
    if (main != open.end() && !(*main)->IsSelectedLast()) {
        return *main;
    }
    const auto first = std::ranges::find_if(
        open, [](const PointerTarget* target) { return !target->IsBackButton() && !target->IsSelectedLast(); });
    const auto chosen = std::ranges::find_if(open, &PointerTarget::IsChosen);
    if (chosen != open.end()) {
        return *chosen;
    }
    const auto back = std::ranges::find_if(open, &PointerTarget::IsBackButton);
    return first != open.end() ? *first : back != open.end() ? *back : open.empty() ? nullptr : open.front();
}

void Selection::Paint(Painter& painter) const {
    constexpr float Distance = 4;
    constexpr float Width = 3;
    constexpr float Rim = 1.5f;
    if (!_isActive || !_selected || !_selected->IsRunning()) {
        return;
    }
    const float scale = _selected->Object().FindInParents<Canvas>()->Scale();
    const Box box = OnScreen(*_selected);
    painter.transform = {{scale, 0}, {0, scale}, {}};
    painter.clip = {{}, _interface.Screen()};
    painter.alpha = 1;
    painter.light = 0;
    const Box around = Box{box.min * (1 / scale), box.max * (1 / scale)}.Expanded(Distance);
    // The dark rim keeps the frame visible on bright backgrounds, and next to the frame of a chosen card.
    painter.Draw(Sprite::Line(Style::Corner + Distance + Rim, Width + 2 * Rim), around.Expanded(Rim), Style::Backdrop);
    painter.Draw(Sprite::Line(Style::Corner + Distance, Width), around, Style::TextColor);
}

} // namespace platform
