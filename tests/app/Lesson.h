#pragma once

#include "app/game/Game.h"
#include "battle/players/LocalPlayer.h"
#include "battle/tutorial/Steps.h"
#include "bots/navigation/MapNavMesh.h"
#include "core/random/RandomProvider.h"
#include "inventory/Loot.h"
#include "physics/PhysTransform.h"
#include "players/bodies/Body.h"
#include "players/character/Character.h"

#include <functional>

namespace app {

/// Somebody who plays for the first time, by mouse and keys alone, and does what is asked for.
struct Lesson {
    using Step = battle::ETutorialStep;

    explicit Lesson(int32_t seed) : game({.mode = core::EGameMode::Tutorial, .language = "English", .seed = seed}) {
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
        game.Host().Advance(FrameSeconds);
        input.BeginFrame();
        seconds += FrameSeconds;
    }
    void Play(double time) {
        for (double passed = 0; passed < time; passed += FrameSeconds) {
            Frame();
        }
    }
    void Press(platform::Key key, double time = 0.1) {
        input.SetKey(key, true);
        Play(time);
        input.SetKey(key, false);
    }

    /// Turns towards the point, as quickly as a hand does. How many degrees are left.
    float LookAt(const core::Vector3& point) {
        constexpr float PixelsPerDegree = 6;
        constexpr float MostPerFrame = 60; // pixels
        const core::Vector3 way = point - (PositionOf(self) + players::BodyConst::HeadOffset);
        const core::Vector2 look = Of<players::Body>(self).Look;
        constexpr float Degrees = 57.29578f;
        const float yaw = std::remainder(std::atan2(way.x(), way.z()) * Degrees - look.x, 360.0f);
        const float pitch = std::atan2(way.y(), std::hypot(way.x(), way.z())) * Degrees - look.y;
        input.MoveMouse({}, {std::clamp(yaw * PixelsPerDegree, -MostPerFrame, MostPerFrame),
                             std::clamp(-pitch * PixelsPerDegree, -MostPerFrame, MostPerFrame)});
        return std::hypot(yaw, pitch);
    }
    /// One frame on the way there.
    void WalkTo(const core::Vector3& place) {
        const auto* ways = Get<bots::MapNavMesh>().Find();
        const core::Vector3& position = PositionOf(self);
        core::Vector3 next = place;
        for (const core::Vector3& point : ways->FindPath(position, place)) {
            if (std::hypot(point.x() - position.x(), point.z() - position.z()) > 0.5f) {
                next = point;
                break;
            }
        }
        next.setY(position.y() + players::BodyConst::PlayerHeadHeight);
        input.SetKey(platform::Key::W, LookAt(next) < 20);
        Frame();
        input.SetKey(platform::Key::W, false);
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
    /// One frame of a fight, from so near.
    void Fight(float distance) {
        const core::EntityId enemy = NearestEnemy();
        if (PositionOf(enemy).distance(PositionOf(self)) > distance) {
            return WalkTo(PositionOf(enemy));
        }
        const float left = LookAt(PositionOf(enemy) + core::Vector3(0, 1.2f, 0));
        input.SetKey(platform::Key::MouseLeft, left < 4 && !input.IsDown(platform::Key::MouseLeft));
        Frame();
    }
    core::EntityId Loot() {
        for (const auto& [id, loot] : Get<core::EntitiesContext>().All<inventory::ItemLoot>()) {
            return id;
        }
        return {};
    }
    void TakeLoot() { Loot().IsNull() ? Frame() : WalkTo(PositionOf(Loot())); }

    /// One frame of what the present step asks for.
    void Obey() {
        switch (Tutorial().CurrentStep()) {
        case Step::SwipeRightLeftStep:
            input.MoveMouse({}, {4, 0});
            return Frame();
        case Step::MoveStep:
            return WalkTo(PositionOf(self) + GetLookDirection(Of<players::Body>(self)));
        case Step::TakeFirstWeaponStep:
        case Step::TakeSecondWeapon:
            return TakeLoot();
        case Step::KillEnemyWithKatana:
            return Fight(1.6f);
        case Step::ChangeWeaponStep:
            return Press(platform::Key::Digit1);
        case Step::ShootingTargetStep:
        case Step::KillAllEnemiesStep:
            return Fight(9);
        case Step::KeepGoingStep:
            return WalkTo(battle::TutorialPlaces::KeepGoing);
        case Step::FinishStep:
            return WalkTo(battle::TutorialPlaces::Finish);
        }
    }
    /// Until the step is over, or the player has lost patience.
    void Finish(Step step) {
        constexpr double Patience = 60;
        const double end = seconds + Patience;
        while (!Tutorial().IsComplete(step) && seconds < end) {
            Obey();
        }
        input.SetKey(platform::Key::MouseLeft, false);
    }

    static constexpr double FrameSeconds = 1.0 / 60;

    Game game;
    platform::Input& input = game.Host().Input();
    core::EntityId self;
    double seconds = 0;
};

} // namespace app
