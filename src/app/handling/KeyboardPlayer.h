#pragma once

#include "app/game/Game.h"
#include "bots/navigation/NavMesh.h"
#include "core/entities/EntitiesContext.h"
#include "core/random/Random.h"

#include <map>
#include <optional>

namespace app {

/// A person who plays a whole local match with keyboard and mouse: walks to objectives, enemies and teammates,
/// sometimes stops on the way, and shoots at visible enemies while stepping aside or backing out of the fight.
class KeyboardPlayer {
public:
    KeyboardPlayer(Game& game, int32_t seed, float frameSeconds);

    /// Uses the keys and the mouse for the next frame.
    void Play();

    core::EntityId Self() const { return _self; }
    bool IsAlive();
    /// Returns the direction in which the held keys should move the player, or zero if none are held.
    core::Vector3 HeldDirection();
    /// Returns for how many seconds the movement keys haven't changed.
    float SecondsSinceKeyChange() const { return _sinceKeyChange; }
    /// Returns the enemy whom the player fights, or null.
    core::EntityId Target() const { return _target; }

    template <class T>
    T& Get() {
        return _game.Match().Get<T>();
    }
    template <class T>
    T& Of(core::EntityId player) {
        return *Get<core::EntitiesContext>().Get<T>(player);
    }

private:
    struct Finger {
        bool isDownWanted = false;
        bool isDown = false;
        float delay = 0; // seconds until the finger has moved
    };

    float Random(float min, float max) { return min + (max - min) * static_cast<float>(_random.NextDouble()); }
    platform::Input& Input() { return _game.Host().Input(); }
    const core::Vector3& Feet();
    std::vector<core::EntityId> LivingPlayers(bool areFriends);

    void LookForEnemies();
    /// Chooses a place to go to every now and then.
    void ChooseGoal();
    /// Returns the direction along the path to the goal, or zero if the player should stand still.
    core::Vector3 FollowPath();
    /// Turns the view towards a point, as fast as a hand can.
    void TurnTowards(const core::Vector3& point);
    /// Aims and shoots at the target. Returns the evasive movement relative to the view, or zero to keep walking.
    core::Vector2 Fight();
    /// Moves the fingers until the held keys move the player in this direction, relative to the view.
    void PressTowards(core::Vector2 direction);
    void JumpIfStuck(bool isWalking);
    void ReleaseAll();

    Game& _game;
    core::Random _random;
    const float _frameSeconds;
    core::EntityId _self;
    std::map<platform::Key, Finger> _fingers;
    float _sinceKeyChange = 0;

    core::EntityId _target;
    float _targetSeconds = 0; // for which the target has been visible
    float _lookPause = 0;     // seconds until the next look for enemies
    core::Vector2 _evasion;   // x right, y ahead
    float _evasionSeconds = 0;
    float _burstSeconds = 0; // for which the trigger stays down or, if negative, has been up

    std::optional<core::Vector3> _goal;
    core::EntityId _goalPlayer; // the player whom the goal follows; may be null
    float _goalSeconds = 0;     // until the player chooses another goal
    std::vector<bots::Waypoint> _path;
    size_t _waypoint = 0;
    float _pathPause = 0;   // seconds until the player looks for a new path
    float _restSeconds = 0; // for which the player still stands still
    core::Vector3 _lastProgress;
    float _stuckSeconds = 0;
};

} // namespace app
