/*
 * Lets four simulated people fight each other over faulty connections, once per kind of
 * connection, and prints what share of the hits on the shooters' own screens the server counted
 * too. Each fighter's frame callback lets the person press keys, then checks who can still see
 * them. Meanwhile, subscriptions fill one hit log from the player's match, another from the
 * server's, and a record of damage taken behind cover. The logs are compared only after the
 * fighters have stopped and the match has run on for a moment.
 */
#include "app/handling/HitLog.h"
#include "app/handling/KeyboardPlayer.h"
#include "app/handling/Trials.h"
#include "app/wire/ConnectedGame.h"
#include "core/math/QuaternionUtility.h"
#include "core/random/Random.h"
#include "physics/PhysTransform.h"
#include "physics/queries/IPhysAPI.h"
#include "physics/queries/LayerMasks.h"
#include "players/registry/PlayerServices.h"
#include "players/signals/PlayerSignalBus.h"

#include <algorithm>
#include <cstdio>

namespace app {

namespace {

using platform::Key;

/// Measures for how long a player is still hit after reaching cover on their own screen.
class CoverLog {
public:
    explicit CoverLog(OnlinePlayer& player) : _player(player) {
        player.Match().Get<players::IPlayerBusSubscriber>().Subscribe<players::PlayerDamageSignal>(
            _lifetime, [this](const players::PlayerDamageSignal& signal) {
                // Dealers who never had a free line to the player have no entry, so their damage
                // is ignored. A dealer who last saw the player at 10.00 s and whose damage arrives
                // at 10.18 s yields 0.18 s.
                const auto seen = _seen.find(signal.Damage.Dealer.Value);
                if (signal.TargetId == _player.self && seen != _seen.end()) {
                    longestSeconds = std::max(longestSeconds, _player.lastFrame - seen->second);
                }
            });
    }

    /// Must be called in each frame.
    void Look() {
        constexpr float Radius = 0.33f; // of the body, in metres
        constexpr float Heights[] = {0.3f, 0.8f, 1.3f, 1.7f};
        auto& entities = _player.Match().Get<core::EntitiesContext>();
        const auto& physics = _player.Match().Get<physics::IPhysAPI>();
        const core::Vector3 feet = entities.Get<physics::PhysTransform>(_player.self)->Position();
        for (const auto& [id, other] : entities.All<players::Body>()) {
            const core::Vector3 eyes = other.HeadHitCollider->Position();
            // Horizontal and at right angles to the line of sight, so the two lines below end at
            // the left and right edges of the body.
            const core::Vector3 side = (feet - eyes).cross({0, 1, 0}).normalized() * Radius;
            const auto isSeenAt = [&](float height) {
                const core::Vector3 middle = feet + core::Vector3(0, height, 0);
                return !physics.Linecast(eyes, middle - side, physics::LayerMasks::Map()) ||
                       !physics.Linecast(eyes, middle + side, physics::LayerMasks::Map());
            };
            // One free line out of eight is enough, so the time in cover starts only when the
            // whole body is hidden.
            if (id != _player.self && std::ranges::any_of(Heights, isSeenAt)) {
                _seen[id.Value] = _player.lastFrame;
            }
        }
    }

    double longestSeconds = 0;

private:
    OnlinePlayer& _player;
    std::map<int32_t, double> _seen; // when each of the others could last see the player
    core::Lifetime _lifetime;
};

/// A person who fights online: runs, jumps and shoots, and may have short hiccups.
class Fighter {
public:
    Fighter(OnlineMatchup& match, OnlinePlayer& player, int32_t seed, bool hasHiccups)
        : cover(player),
          here(player.Match(), player.self),
          there(match.Server().Container(), player.self),
          _player(player),
          _person(player.game, seed, static_cast<float>(player.frameSeconds)),
          _random(seed),
          _hasHiccups(hasHiccups) {
        // The callback keeps a pointer to this object, so a fighter must stay at its address while
        // the match plays.
        player.onFrame = [this] { Frame(); };
    }

    // Ends the log on the screen but leaves the server's open, so that shots already on their way
    // can still be matched. Cover is still watched, because damage may arrive late.
    void Stop() {
        here.isPaused = true;
        _player.onFrame = [this] { cover.Look(); };
    }

    CoverLog cover;
    HitLog here;
    HitLog there;

private:
    void Frame() {
        constexpr double SecondsBetweenJumps = 2;
        constexpr double SecondsBetweenHiccups = 3;
        _person.Play();
        cover.Look();
        // Must come after Play, which releases the space bar at its start. The next Play ends the
        // jump key's press again.
        if (Happens(SecondsBetweenJumps)) {
            _player.game.Host().Input().SetKey(Key::Space, true);
        }
        here.isPaused = _player.lastFrame < _hiccupEnd;
        if (_hasHiccups && !here.isPaused && Happens(SecondsBetweenHiccups)) {
            const double seconds = 0.1 + 0.2 * _random.NextDouble();
            if (_random.Next(2) == 0) {
                _player.link.Hang(seconds);
            } else {
                _player.nextFrame += seconds;
            }
            // Hits on the screen don't count until one frame after the hiccup: 0.2 s from 10.00 s
            // at 60 frames per second lasts until about 10.22 s.
            _hiccupEnd = _player.lastFrame + seconds + _player.frameSeconds;
        }
    }
    // The chance grows with the frame's length, so the mean holds at any frame rate: for 2 s at 60
    // frames per second it is about 1 in 120.
    bool Happens(double meanSeconds) { return _random.NextDouble() * meanSeconds < _player.frameSeconds; }

    OnlinePlayer& _player;
    KeyboardPlayer _person;
    core::Random _random;
    bool _hasHiccups;
    double _hiccupEnd = 0;
};

} // namespace

void PrintFights(int32_t framesPerSecond, double pingSeconds) {
    constexpr size_t People = 4;
    constexpr double Seconds = 60;
    std::printf("hits on the screen that count:");
    double cover = 0;
    const struct {
        const char* name;
        double loss = 0;
        bool hasHiccups = false;
        bool isThirdPerson = false;
    } cases[] = {{""}, {"with 2 % loss ", 0.02}, {"after hiccups ", 0, true}, {"in third person ", 0, false, true}};
    for (const auto& [name, loss, hasHiccups, isThirdPerson] : cases) {
        const LinkFaults faults{.loss = loss, .delaySeconds = pingSeconds / 2, .jitterSeconds = 0.002};
        // Frames are slightly too long, because a real display is never in step with the server.
        OnlineMatchup match(game::EGameMode::SoloDeathmatch, std::vector(People, faults), true,
                            1.003 / framesPerSecond);
        std::vector<std::unique_ptr<Fighter>> fighters;
        for (const auto& player : match.players) {
            const auto seed = static_cast<int32_t>(fighters.size()) + 1;
            fighters.push_back(std::make_unique<Fighter>(match, *player, seed, hasHiccups));
            player->game.Host().Input().SetKey(Key::V, isThirdPerson);
        }
        // Restored health and supplies keep the fights going, as a dead person lets go of all
        // keys.
        match.onStep = [&] {
            for (const core::EntityId player : match.Server().Players()) {
                match.Server().Get<players::ICharacterController>().SetHealth(player, 1000);
            }
            for (const auto& player : match.players) {
                match.Refill(*player);
            }
        };
        match.Play(Seconds);
        for (const auto& fighter : fighters) {
            fighter->Stop();
        }
        match.Play(0.5); // until the last shots have arrived
        int hits = 0;
        int counted = 0;
        for (const auto& fighter : fighters) {
            // Compared with itself, a log yields all its bullets. Against the server's, each shot
            // and target counts the smaller number, so additional hits on the server can't raise
            // the share.
            hits += fighter->here.CountIn(fighter->here);
            counted += fighter->here.CountIn(fighter->there);
            if (!hasHiccups) { // they delay the damage as well
                // With a ping of 0.06 s, a longest time of 0.30 s leaves 0.18 s.
                cover = std::max(cover, fighter->cover.longestSeconds - 2 * pingSeconds);
            }
        }
        std::printf(" %s%.1f %% of %d", name, 100.0 * counted / std::max(hits, 1), hits);
    }
    std::printf("\nhit after reaching cover   %.2f s at most, beyond the delay\n", cover);
}

} // namespace app
