#pragma once

#include "app/game/Game.h"
#include "app/wire/ConnectedGame.h"
#include "core/math/QuaternionUtility.h"
#include "inventory/Instances.h"
#include "match/DebugCommands.h"
#include "physics/PhysTransform.h"
#include "players/registry/PlayerServices.h"
#include "weapons/Weapons.h"

#include <optional>

namespace app {

/// Returns how far to turn from the view direction `look` to see in the direction of `offset`, in degrees.
core::Vector2 TurnTo(const core::Vector3& offset, core::Vector2 look);
/// Moves the mouse so that the view turns by this many degrees to the right and up in the next frame.
void TurnView(Game& game, core::Vector2 degrees);

/// A shooting range behind a base in the arena, with a player who uses keyboard and mouse, and an enemy who stands
/// still. All other players are inactive.
class Range {
public:
    /// With `pingSeconds`, plays on a server.
    explicit Range(int32_t framesPerSecond, std::optional<double> pingSeconds = {});
    /// Only starts this match, in which all players are active, and nobody is `enemy` yet.
    Range(int32_t framesPerSecond, const GameSettings& match);

    void Frame();
    int FramesIn(double seconds) const { return static_cast<int>(std::lround(seconds / frameSeconds)); }
    template <class F>
    void Play(double seconds, F beforeEach) {
        for (int frame = FramesIn(seconds); frame > 0; --frame) {
            beforeEach();
            Frame();
        }
    }
    void Play(double seconds) {
        Play(seconds, [] {});
    }
    /// Returns the seconds until the condition was met, or nullopt if that took too long.
    template <class F>
    std::optional<double> Until(F condition, double patience = 10) {
        for (int frame = 0; frame < FramesIn(patience); ++frame) {
            if (condition()) {
                return frame * frameSeconds;
            }
            Frame();
        }
        return {};
    }

    void Do(const match::DebugCommand& command);
    void Place(core::EntityId player, const core::Vector3& position, float yaw);
    void FaceEnemy(float metres);
    /// Makes the enemy run from side to side, or stop.
    void SetEnemyRunning(bool isRunning);
    /// Moves the player to a place with free space on all sides.
    void MoveToOpenSpace();

    void Hold(platform::Key key, bool isDown) { Input().SetKey(key, isDown); }
    void Press(platform::Key key);
    void Turn(core::Vector2 degrees) { TurnView(Game(), degrees); }
    /// Returns the angle from the current aim to the enemy's chest, in degrees to the right and up.
    core::Vector2 AngleToEnemy();
    /// Returns the angle from the middle of the last picture to a point, in degrees to the right and up.
    core::Vector2 AngleTo(const core::Vector3& point);
    void Aim();

    void Draw(const inventory::ItemId& weapon);
    inventory::WeaponInstance& Gun() { return *Of<weapons::Weapon>(self).WeaponInstance; }
    bool IsWeaponReady();
    void Load(int32_t rounds);

    /// Returns the direction of the camera, in degrees.
    core::Vector2 View();
    /// Returns the player's speed to the right and forwards, in metres per second.
    core::Vector2 Speed();

    app::Game& Game() { return _local ? *_local : _online->game; }
    platform::Input& Input() { return Game().Host().Input(); }
    /// A service of the match that the player sees.
    template <class T>
    T& Get() {
        return Game().Match().Get<T>();
    }
    template <class T>
    T& Of(core::EntityId player) {
        return *Get<core::EntitiesContext>().Get<T>(player);
    }
    bool IsOnline() const { return _online.has_value(); }
    /// The match that decides who is hit. Online, it's the server's.
    core::Container& Judge() { return _local ? _local->Match() : _online->Server().Container(); }

    const double frameSeconds;
    core::EntityId self;
    core::EntityId enemy;
    int bullets = 0; // fired by the player
    int hits = 0;    // that count
    int heads = 0;   // hits on the head

private:
    void MoveEnemy(double seconds);

    std::optional<app::Game> _local;
    std::optional<ConnectedGame> _online;
    std::optional<core::Vector3> _runMiddle; // the place around which the enemy runs
    float _runYaw = 0;
    core::Lifetime _lifetime;
};

} // namespace app
