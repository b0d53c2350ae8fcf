/*
 * Plays whole matches with a simulated keyboard player, and measures how much teammates get in the
 * way. For each game mode, PlayAll calls PlayMatch with one seed per match and collects the
 * resulting SpaceStats. Within a match, Watch looks at the game after each frame and adds the
 * frame's seconds to the totals that apply. The totals of all matches are summed before they are
 * divided, so a long match weighs more than a short one.
 */
#include "app/handling/PersonalSpaceStats.h"

#include "app/Workers.h"
#include "app/handling/KeyboardPlayer.h"
#include "core/math/Angles.h"
#include "core/random/RandomProvider.h"
#include "match/MatchStatus.h"
#include "physics/PhysTransform.h"
#include "physics/queries/IPhysAPI.h"
#include "physics/queries/LayerMasks.h"
#include "players/bodies/Body.h"
#include "players/character/Character.h"
#include "players/movement/PlayerRigidbody.h"

#include <algorithm>
#include <cmath>
#include <cstdio>

namespace app {

namespace {

using core::EntityId;
using core::Vector3;

/// Seconds of a match, except where noted.
struct SpaceStats {
    // The fields work in pairs, as `blocked` is printed relative to `alive`, `pushes` to
    // `resting`, `hidden` to `aiming`, and `crowded` to `team`. A condition that changes when one
    // of them grows has to suit its partner too.
    double alive = 0;
    double blocked = 0; // held movement keys didn't move the player, because of a teammate
    double resting = 0; // no movement key was held
    int32_t pushes = 0; // rests during which the player was moved by half a metre or more
    double aiming = 0;  // at the same enemy for at least half a second
    double hidden = 0;  // the part of `aiming` in which a teammate was in front of that enemy
    double team = 0;    // at least three teammates were alive
    double crowded = 0; // the part of `team` in which all of them were at the same capture point or flag
};

float FlatLength(const Vector3& vector) {
    return std::hypot(vector.x(), vector.z());
}

// Call Frame once after each step of the game, with that step's length. Rests and aiming last over
// many frames, so their progress is kept in fields. The player and the stats are held by reference
// and must outlive this object.
class Watch {
public:
    Watch(KeyboardPlayer& player, SpaceStats& stats) : _player(player), _stats(stats) {}

    void Frame(float seconds) {
        // The list is rebuilt first, because the methods below rely on it for this frame.
        _friends.clear();
        for (const auto& [id, other] : _player.Get<core::EntitiesContext>().All<players::Character>()) {
            const bool isFriend = IsFriend(_player.Of<players::Character>(_player.Self()), other);
            if (id != _player.Self() && isFriend && players::IsAlive(other)) {
                _friends.push_back(id);
            }
        }
        // This comes before the check for death, since it concerns only the teammates and goes on
        // while the player is dead.
        WatchPlaces(seconds);
        if (!_player.IsAlive()) {
            // Death ends a rest and an aim, so the next life can't continue them from another
            // position.
            _restSeconds = _aimSeconds = 0;
            return;
        }
        _stats.alive += seconds;
        _stats.blocked += IsBlocked() ? seconds : 0;
        WatchRest(seconds);
        WatchAim(seconds);
    }

private:
    const Vector3& Feet(EntityId player) { return _player.Of<physics::PhysTransform>(player).Position(); }

    void WatchPlaces(float seconds) {
        constexpr float Near = 4; // metres
        // This also keeps out an empty list, for which all_of would report a crowd.
        if (_friends.size() < 3) {
            return;
        }
        _stats.team += seconds;
        for (const match::ObjectiveStatus& place : _player.Get<match::MatchStatus>().Places) {
            const bool isCrowded = std::ranges::all_of(
                _friends, [&](EntityId id) { return FlatLength(Feet(id) - place.Position) < Near; });
            _stats.crowded += isCrowded ? seconds : 0;
        }
    }

    bool IsBlocked() {
        constexpr float MinSpeed = 2;         // metres per second, about a third of the slowest running speed
        constexpr float TimeToSpeedUp = 0.25; // seconds
        constexpr float Touch = 1.2f;         // metres between the middles of two bodies
        const Vector3 way = _player.HeldDirection();
        // Only the speed along the held direction counts, so a player who slides sideways past a
        // body can still be blocked.
        const float speed = _player.Of<players::PlayerRigidbody>(_player.Self()).Velocity.dot(way);
        if (way.fuzzyZero() || speed > MinSpeed || _player.SecondsSinceKeyChange() < TimeToSpeedUp) {
            return false;
        }
        const Vector3& feet = Feet(_player.Self());
        physics::RaycastHitResult wall;
        // Looks for a wall that would explain the low speed instead. The capsule covers heights
        // from 0.4 m (0.85 - 0.45) to 1.95 m (1.5 + 0.45) above the feet, so lower steps don't
        // count as walls.
        const bool isAtWall =
            _player.Get<physics::IPhysAPI>().CapsuleCast(feet + Vector3(0, 1.5f, 0), feet + Vector3(0, 0.85f, 0), 0.45f,
                                                         way, wall, 0.3f, physics::LayerMasks::Obstacles());
        return !isAtWall && std::ranges::any_of(_friends, [&](EntityId id) {
            const Vector3 offset = Feet(id) - feet;
            const float distance = FlatLength(offset);
            // The teammate must also be ahead: at a distance of 1 m, more than 0.3 m of it must
            // lie along the held direction. For a direction of length 1, that is an angle of up to
            // about 73 degrees to either side.
            return distance < Touch && std::abs(offset.y()) < players::BodyConst::PlayerHeight &&
                   offset.dot(way) > 0.3f * distance;
        });
    }

    void WatchRest(float seconds) {
        constexpr float TimeToStop = 0.7f;
        constexpr float MinPush = 0.5f;
        // The wait lets the player come to a stop first. Otherwise, their own sliding would be
        // taken for a push.
        const bool isResting = _player.HeldDirection().fuzzyZero() && _player.SecondsSinceKeyChange() > TimeToStop &&
                               _player.Of<players::PlayerRigidbody>(_player.Self()).IsGrounded;
        if (!isResting) {
            _restSeconds = 0;
            return;
        }
        const Vector3& feet = Feet(_player.Self());
        // Zero marks a new rest. The seconds are added only afterwards, so the position is taken
        // once, in the first frame.
        if (_restSeconds == 0) {
            _restPosition = feet;
            _isPushed = false;
        }
        _restSeconds += seconds;
        _stats.resting += seconds;
        // The distance is measured from where the rest began, so small shoves add up. The exchange
        // runs only beyond the limit, and lets each rest count as one push at most.
        if (FlatLength(feet - _restPosition) > MinPush && !std::exchange(_isPushed, true)) {
            ++_stats.pushes;
        }
    }

    void WatchAim(float seconds) {
        constexpr float MinSeconds = 0.5f;
        constexpr float MaxAngle = 5; // degrees
        constexpr float BodyRadius = 0.35f;
        const EntityId enemy = _player.Target();
        const core::Ray& aim = _player.Of<players::Body>(_player.Self()).Aim;
        // Without an enemy, the vector is zero, and the strict comparison below (0 > 0) then means
        // not aimed.
        const Vector3 shot = enemy.IsNull() ? Vector3(0, 0, 0) : Feet(enemy) + Vector3(0, 1.1f, 0) - aim.Origin;
        // Compares cosines, which needs no angle to be computed. At 10 m, 5 degrees are about 0.87
        // m beside the point.
        const bool isAimed = shot.dot(aim.Direction) > shot.length() * std::cos(MaxAngle / core::DegreesPerRadian);
        // The exchange must stay on the left, so that `_enemy` is updated even when the aim is
        // off. A change of enemy restarts the time.
        if (std::exchange(_enemy, enemy) != enemy || !isAimed) {
            _aimSeconds = 0;
            return;
        }
        if ((_aimSeconds += seconds) < MinSeconds) {
            return;
        }
        _stats.aiming += seconds;
        const bool isHidden = std::ranges::any_of(_friends, [&](EntityId id) {
            const Vector3 toBody = Feet(id) - aim.Origin;
            // How far along the level line to the enemy the teammate is, from 0 at the eye to 1 at
            // the enemy. With the enemy 10 m ahead and a teammate 4 m ahead and 0.2 m aside, it is
            // 40 / 100 = 0.4, and the teammate is 0.2 m from the line, within BodyRadius.
            const float share = toBody.dot(Vector3(shot.x(), 0, shot.z())) / std::pow(FlatLength(shot), 2.0f);
            const float height = shot.y() * share - toBody.y(); // of the shot above the teammate's feet
            return share > 0 && share < 1 && FlatLength(toBody - shot * share) < BodyRadius && height > 0 &&
                   height < players::BodyConst::PlayerHeight;
        });
        _stats.hidden += isHidden ? seconds : 0;
    }

    KeyboardPlayer& _player;
    SpaceStats& _stats;
    std::vector<EntityId> _friends; // living teammates
    float _restSeconds = 0;
    Vector3 _restPosition;
    bool _isPushed = false;
    EntityId _enemy;
    float _aimSeconds = 0; // at `_enemy`
};

SpaceStats PlayMatch(game::EGameMode mode, const char* variant, int32_t seed) {
    constexpr float Frame = 1.0f / 60;
    SpaceStats stats;
    // Comes before the game is built, so that random numbers drawn while building it follow the
    // seed too.
    core::SeedProcess(seed);
    Game game({.mode = mode, .variant = variant, .language = "English", .seed = seed});
    game.StartMatch();
    for (int i = 0; i < 6; ++i) { // until all players have spawned
        game.Host().Advance(Frame);
    }
    KeyboardPlayer player(game, seed, Frame);
    Watch watch(player, stats);
    while (player.Get<match::MatchStatus>().State != match::EGameplayState::GameOver) {
        // The keys must be set before the game advances, to take effect in this frame. The watch
        // comes last and sees the result.
        player.Play();
        game.Host().Advance(Frame);
        game.Host().Input().BeginFrame();
        watch.Frame(Frame);
    }
    return stats;
}

} // namespace

void PrintPersonalSpace(int32_t matches) {
    constexpr int32_t Processes = 3;
    struct Row {
        game::EGameMode mode;
        const char* variant;
    };
    for (const Row& row : {Row{game::EGameMode::Deathmatch, ""}, Row{game::EGameMode::Domination, ""},
                           Row{game::EGameMode::Gunfight, "hill"}}) {
        // Seeds depend only on the match's number, so each mode is played with the same ones.
        const auto all = PlayAll<SpaceStats>(
            matches, Processes, [&](int32_t match) { return PlayMatch(row.mode, row.variant, match + 1); });
        const auto sum = [&](auto field) {
            double total = 0;
            for (const SpaceStats& stats : all) {
                total += stats.*field;
            }
            return total;
        };
        // For example, 3 s blocked in 120 s alive are printed as 1.50 s per minute.
        std::printf("%s %s: per minute, teammates block the player for %.2f s, and push a player who stands still %.2f "
                    "times. They hide %.1f %% of the enemies. All are at the same place %.1f %% of the time\n",
                    core::ToText(row.mode).c_str(), row.variant,
                    60 * sum(&SpaceStats::blocked) / sum(&SpaceStats::alive),
                    60 * sum(&SpaceStats::pushes) / sum(&SpaceStats::resting),
                    100 * sum(&SpaceStats::hidden) / sum(&SpaceStats::aiming),
                    100 * sum(&SpaceStats::crowded) / sum(&SpaceStats::team));
        std::fflush(stdout);
    }
}

} // namespace app
