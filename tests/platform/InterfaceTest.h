#pragma once

#include "core/text/Utf8.h"
#include "platform/host/Host.h"
#include "platform/ui/Build.h"

#include <gmock/gmock.h>

namespace platform {

/// A canvas on a screen of the reference size, where a unit is a pixel, with functions that simulate input.
class InterfaceTest : public testing::Test {
protected:
    void Frame() {
        host.Advance(1.0 / 60);
        host.Input().BeginFrame();
    }
    /// Waits until a player could have seen the effect of the last press. Another press before that would count as a
    /// double click.
    void Wait() {
        Frame();
        Frame();
        host.Advance(0.4);
        host.Input().BeginFrame();
    }
    static Vector2 FromAbove(Vector2 place) { return {place.x, Canvas::ReferenceSize.y - place.y}; }
    void Touch(PointerChange::Kind kind, Vector2 place, int finger = 0) {
        host.Input().SetPointer(kind, {finger, FromAbove(place)});
        Frame();
    }
    void Tap(Vector2 place) {
        Touch(PointerChange::Kind::Down, place);
        Touch(PointerChange::Kind::Up, place);
        Wait();
    }
    void Tap(const Component& control) { Tap(MiddleOf(control)); }
    void Drag(Vector2 from, Vector2 to) {
        Touch(PointerChange::Kind::Down, from);
        for (int i = 1; i <= 10; ++i) {
            Touch(PointerChange::Kind::Move, from + (to - from) * (0.1f * i));
        }
        Touch(PointerChange::Kind::Up, to);
    }
    void AddKeyPress(Key key) {
        host.Input().SetKey(key, true);
        host.Input().SetKey(key, false);
    }
    void Type(std::string_view text) {
        for (size_t i = 0; i < text.size();) {
            host.Input().Type(core::NextCodePoint(text, i));
        }
    }
    static Vector2 MiddleOf(const Component& control) {
        const Rectangle& place = control.Object().Get<Rectangle>();
        return place.ToScreen(place.LocalBox().Middle());
    }
    static Box OnScreen(const Rectangle& place) {
        return {place.ToScreen(place.LocalBox().min), place.ToScreen(place.LocalBox().max)};
    }

    /// Returns a counter of the clicks on a button.
    int& ClicksOn(Button& button) {
        int& count = *counts.emplace_back(std::make_unique<int>(0));
        button.OnClick.Subscribe(lifetime, [&count] { ++count; });
        return count;
    }

    Host host;
    Rectangle& canvas = AddCanvas(host.Tree(), host.Interface());
    std::vector<std::unique_ptr<int>> counts;
    core::Lifetime lifetime;
};

} // namespace platform
