#pragma once

#include "app/game/Game.h"
#include "battle/hud/panels/BottomPanel.h"
#include "battle/hud/panels/TouchPanels.h"
#include "battle/players/LocalPlayer.h"
#include "battle/tutorial/Steps.h"
#include "bots/navigation/MapNavMesh.h"
#include "core/math/Angles.h"
#include "core/random/RandomProvider.h"
#include "inventory/Loot.h"
#include "physics/PhysTransform.h"
#include "players/bodies/Body.h"
#include "players/character/Character.h"

#include <functional>

namespace app {

/// A new player in the tutorial, who does what each step asks for, using only an input device.
struct Lesson {
    using Step = battle::ETutorialStep;
    using enum platform::InputDevice;

    explicit Lesson(int32_t seed, const std::string& language = "English")
        : game({.mode = game::EGameMode::Tutorial, .language = language, .seed = seed}) {
        core::SeedProcess(seed);
        game.StartMatch();
        input.CaptureMouse(true);
        Play(0.2);
        self = Get<battle::ILocalPlayerProvider>().EntityId();
    }

    template <class T>
    T& Get() {
        return game.Match().Get<T>();
    }
    template <class T>
    T& Of(core::EntityId player) {
        return *Get<core::EntitiesContext>().Get<T>(player);
    }
    battle::ITutorialSystem& Tutorial() { return Get<battle::ITutorialSystem>(); }
    const core::Vector3& PositionOf(core::EntityId id) { return Of<physics::PhysTransform>(id).Position(); }

    void Frame() {
        game.Host().Advance(frameSeconds);
        input.BeginFrame();
        seconds += frameSeconds;
    }
    void Play(double time) {
        for (double passed = 0; passed < time; passed += frameSeconds) {
            Frame();
        }
    }
    void Press(platform::Key key, double time = 0.1) {
        input.SetKey(key, true);
        Play(time);
        input.SetKey(key, false);
    }

    void SendTouch(platform::PointerChange::Kind kind, int finger, core::Vector2 position) {
        input.SetPointer(kind, {finger, {position.x, game.Host().Interface().Screen().y - position.y}});
    }
    static core::Vector2 MiddleOf(const platform::Rectangle& area) { return area.ToScreen(area.LocalBox().Middle()); }

    /// Switches to another input device. The game detects this when the device is first used.
    void Take(platform::InputDevice other) {
        Walk(false);
        Turn({});
        if (std::exchange(device, other) == Touch) {
            SendTouch(platform::PointerChange::Kind::Up, 1, _thumb);
        }
        if (device == Touch) {
            Tap(_thumb);
        }
    }
    void Tap(core::Vector2 position) {
        SendTouch(platform::PointerChange::Kind::Down, 3, position);
        Play(0.1);
        SendTouch(platform::PointerChange::Kind::Up, 3, position);
        Play(0.1);
    }

    /// Turns by this many degrees to the right and up, no faster than a hand could.
    void Turn(core::Vector2 way) {
        constexpr float PixelsPerDegree = 6;
        constexpr float MaxPerFrame = 60; // pixels
        const core::Vector2 move{std::clamp(way.x * PixelsPerDegree, -MaxPerFrame, MaxPerFrame),
                                 std::clamp(way.y * PixelsPerDegree, -MaxPerFrame, MaxPerFrame)};
        if (device == Keys) {
            input.MoveMouse({}, {move.x, -move.y});
        } else if (device == Pad) {
            // The game ignores stick deflections of up to Slack. Over the last Slow degrees of a turn, the stick is
            // gradually released.
            constexpr float Slack = 0.17f, Slow = 30;
            const float push = std::min(Slack + way.Length() / Slow, 1.0f);
            input.SetStick(platform::PadStick::Right, way.Length() > 0.5f ? way * (push / way.Length()) : way * 0);
        } else {
            SendTouch(platform::PointerChange::Kind::Down, 1, _thumb);
            _thumb = _thumb + move * 0.3f;
            SendTouch(platform::PointerChange::Kind::Move, 1, _thumb);
        }
    }
    void Walk(bool isWalking) {
        using enum platform::PointerChange::Kind;
        if (device == Keys) {
            input.SetKey(platform::Key::W, isWalking);
        } else if (device == Pad) {
            input.SetStick(platform::PadStick::Left, {0, isWalking ? 1.0f : 0.0f});
        } else if (isWalking) {
            const core::Vector2 stick = MiddleOf(Get<battle::TouchInputPanelPresenter>().view->moveArea);
            SendTouch(Down, 2, stick);
            SendTouch(Move, 2, stick + core::Vector2{0, 100});
        } else {
            SendTouch(Up, 2, {});
        }
    }
    /// Presses or releases the trigger. With touch controls, weapons fire automatically.
    void HoldTrigger(bool isPressed) {
        if (device != Touch) {
            input.SetKey(device == Pad ? platform::Key::PadRightTrigger : platform::Key::MouseLeft, isPressed);
        }
    }
    void DrawOther() {
        if (device != Touch) {
            return Press(device == Pad ? platform::Key::PadNorth : platform::Key::Digit1);
        }
        Tap(MiddleOf(Get<battle::BottomPanelPresenter>().view->weaponButton.Area()));
    }

    /// Starts to turn towards a point. Returns the angle to it before the turn, in degrees.
    float LookAt(const core::Vector3& point) {
        const core::Vector3 way = point - (PositionOf(self) + players::BodyConst::HeadOffset);
        const core::Vector2 look = Of<players::Body>(self).Look;
        const float yaw = std::remainder(std::atan2(way.x(), way.z()) * core::DegreesPerRadian - look.x, 360.0f);
        const float pitch = std::atan2(way.y(), std::hypot(way.x(), way.z())) * core::DegreesPerRadian - look.y;
        Turn({yaw, pitch});
        return std::hypot(yaw, pitch);
    }
    /// Walks towards a position for one frame.
    void WalkTo(const core::Vector3& destination) {
        const auto* navMesh = Get<bots::MapNavMesh>().Find();
        const core::Vector3& position = PositionOf(self);
        core::Vector3 next = destination;
        for (const core::Vector3& point : navMesh->FindPath(position, destination)) {
            if (std::hypot(point.x() - position.x(), point.z() - position.z()) > 0.5f) {
                next = point;
                break;
            }
        }
        next.setY(position.y() + players::BodyConst::PlayerHeadHeight);
        Walk(LookAt(next) < 20);
        Frame();
    }

    core::EntityId NearestEnemy() {
        core::EntityId nearest;
        for (const auto& [id, character] : Get<core::EntitiesContext>().All<players::Character>()) {
            const bool isNearer = nearest.IsNull() || PositionOf(id).distance(PositionOf(self)) <
                                                          PositionOf(nearest).distance(PositionOf(self));
            if (id != self && IsAlive(character) && isNearer) {
                nearest = id;
            }
        }
        return nearest;
    }
    /// Fights the nearest enemy for one frame. Walks closer if the enemy is more than `distance` metres away.
    void Fight(float distance) {
        const core::EntityId enemy = NearestEnemy();
        if (PositionOf(enemy).distance(PositionOf(self)) > distance) {
            return WalkTo(PositionOf(enemy));
        }
        Walk(false);
        const float left = LookAt(PositionOf(enemy) + core::Vector3(0, 1.2f, 0));
        HoldTrigger(left < 4 && !std::exchange(_isTriggerHeld, !_isTriggerHeld));
        Frame();
    }
    core::EntityId Loot() {
        for (const auto& [id, loot] : Get<core::EntitiesContext>().All<inventory::ItemLoot>()) {
            return id;
        }
        return {};
    }
    void TakeLoot() { Loot().IsNull() ? Frame() : WalkTo(PositionOf(Loot())); }

    /// Does what the current step asks for, usually for one frame.
    void Obey() {
        switch (Tutorial().CurrentStep()) {
        case Step::SwipeRightLeftStep:
            Turn({0.7f, 0});
            return Frame();
        case Step::MoveStep:
            return WalkTo(PositionOf(self) + GetLookDirection(Of<players::Body>(self)));
        case Step::TakeFirstWeaponStep:
        case Step::TakeSecondWeapon:
            return TakeLoot();
        case Step::KillEnemyWithKatana:
            return Fight(1.6f);
        case Step::ChangeWeaponStep:
            DrawOther();
            return Play(0.5); // changing weapons takes a moment
        case Step::ShootingTargetStep:
        case Step::KillAllEnemiesStep:
            return Fight(9);
        case Step::KeepGoingStep:
            return WalkTo(battle::TutorialPlaces::KeepGoing);
        case Step::FinishStep:
            return WalkTo(battle::TutorialPlaces::Finish);
        }
    }
    /// Plays until the step is complete, or a minute has passed.
    void Finish(Step step) {
        constexpr double Patience = 60;
        const double end = seconds + Patience;
        while (!Tutorial().IsComplete(step) && seconds < end) {
            Obey();
        }
        HoldTrigger(false);
        Walk(false);
        Turn({});
    }

    platform::InputDevice device = Keys;
    double frameSeconds = 1.0 / 60;

    Game game;
    platform::Input& input = game.Host().Input();
    core::EntityId self;
    double seconds = 0;

private:
    core::Vector2 _thumb{900, 360}; // position of the finger that turns the view, in pixels
    bool _isTriggerHeld = false;
};

} // namespace app
