/*
 * Surprises bots in simulated matches, measures how long they take to notice, turn to, face and
 * shoot the player, and prints the spread of these times for four game modes. An Ambush holds one
 * match. Its Try picks a bot, finds a place for the player and hands over to Watch, which feeds
 * the input frame by frame and fills in a Reaction. The steps share the tested bot in
 * _range.enemy, and _hasShot, which a signal handler sets during the frames. The player has to
 * stay invisible until Watch begins, or else the bot could know of him before the surprise.
 */
#include "app/handling/EnemyStats.h"
#include "app/handling/Range.h"
#include "bots/AiComponent.h"
#include "bots/AiController.h"
#include "bots/AiSettings.h"
#include "bots/senses/SensoryMemory.h"
#include "core/math/Angles.h"
#include "core/random/Random.h"
#include "core/random/RandomProvider.h"
#include "inventory/WalkableGround.h"
#include "physics/PhysCollisionObject.h"
#include "players/signals/PlayerSignalBus.h"
#include "weapons/Grenades.h"
#include "weapons/Vision.h"

#include <algorithm>
#include <cmath>
#include <cstdio>

namespace app {

namespace {

using platform::Key;

/// How the player surprises a bot.
enum class ESurprise { None, Miss, Hit, Run, Sprint, Land, Kill, Grenade };

struct Surprise {
    const char* name;
    ESurprise kind;
    float metres; // distance behind the bot; negative in front of it
};

// Several rows share a kind, so results are stored by row number and not by ESurprise. Only the
// grenade has the player in front, where the bot can fight him before it lands.
constexpr Surprise Surprises[] = {
    {"stands 5 m behind", ESurprise::None, 5},      {"misses from 8 m", ESurprise::Miss, 8},
    {"misses from 20 m", ESurprise::Miss, 20},      {"hits from 8 m", ESurprise::Hit, 8},
    {"hits from 20 m", ESurprise::Hit, 20},         {"hits from 30 m", ESurprise::Hit, 30},
    {"runs up from 9 m", ESurprise::Run, 9},        {"sprints up from 9 m", ESurprise::Sprint, 9},
    {"lands 4 m behind", ESurprise::Land, 4},       {"kills a neighbour at 20 m", ESurprise::Kill, 20},
    {"grenade at the feet", ESurprise::Grenade, -9}};

/// Seconds until the bot reacted; -1 for never.
struct Reaction {
    // Times count from the moment of the surprise, not from the first frame of Watch. `turned` is
    // worked out backwards, and is slightly below 0 if the bot was already turning at that moment.
    double noticed = -1;
    double turned = -1; // began to turn to the player
    double faced = -1;
    double shot = -1;            // at the player
    // With this large default, an attempt without an observed explosion isn't counted as close to
    // one.
    float grenadeDistance = 100; // metres between the bot and the explosion
};

/// A person who surprises bots in a match. All other players are inactive and invisible to bots.
class Ambush {
public:
    // The match and the random choices use the same seed. The rate of 60 frames per second matters
    // to Watch, whose schedule is written in frame numbers: 6 frames are 0.1 s.
    explicit Ambush(const GameSettings& match) : _range(60, match), _random(match.seed) {
        _range.Do(match::SetTimerStateCommand{false});
        _range.Get<bots::AiSettings>().BoredomDetectionEnabled = false; // otherwise bots would be sent to the player
        _range.Get<players::IPlayerBusSubscriber>().Subscribe<weapons::WeaponAttackSignal>(
            _lifetime,
            [this](const weapons::WeaponAttackSignal& signal) { _hasShot |= signal.PlayerId == _range.enemy; });
        for (const auto& [id, character] : Entities().All<players::Character>()) {
            if (id != _range.self && !IsFriend(_range.Of<players::Character>(_range.self), character)) {
                _bots.push_back(id);
            }
        }
        _range.Play(3);
        _range.Draw(inventory::ItemId("Weapon.Spearhead"));
    }

    // Runs one surprise from start to end. The result is empty if no place was found or the bot's
    // AI is off; the caller then leaves the attempt out, instead of counting it as a bot that
    // didn't react.
    std::optional<Reaction> Try(const Surprise& surprise) {
        Prepare();
        const auto place = FindPlace(surprise.metres);
        if (!place) {
            return {};
        }
        const core::EntityId bot = _range.enemy;
        if (!_range.Of<bots::AiComponent>(bot).IsEnabled) {
            return {}; // the match is over
        }
        const core::Vector3 offset = Feet(bot) - *place;
        const float yaw = std::atan2(offset.x(), offset.z()) * core::DegreesPerRadian;
        // For Land, the player starts 2.5 m up and falls while Watch is already measuring.
        // Otherwise, 5 cm keep him from starting inside the ground.
        _range.Place(_range.self, *place + core::Vector3(0, surprise.kind == ESurprise::Land ? 2.5f : 0.05f, 0), yaw);
        _range.Load(30);
        if (surprise.kind != ESurprise::Land) {
            _range.Play(0.15, [this] { _range.Turn(_range.AngleToEnemy()); }); // until the player stands still
        }
        core::EntityId neighbour;
        if (surprise.kind == ESurprise::Kill) {
            neighbour = _bots[0] == bot ? _bots[1] : _bots[0];
            _range.Place(neighbour, Feet(bot) + core::Vector3(1.5f, 0.05f, 0), 0);
            // Prepare made the neighbour invulnerable. This command leaves that flag out, because
            // the player's shots have to kill him.
            _range.Do(match::ProtectPlayerCommand{.PlayerId = neighbour, .IsInvisible = true});
        }
        SetVisible(true);
        const Reaction result = Watch(surprise, neighbour);
        // Watch can end with keys still down, such as W after a run, and they would act on the
        // next attempt.
        _range.Input().ReleaseAll();
        return result;
    }

private:
    core::EntitiesContext& Entities() { return _range.Get<core::EntitiesContext>(); }
    core::Vector3 Feet(core::EntityId id) { return _range.Of<physics::PhysTransform>(id).Position(); }
    void SetVisible(bool isVisible) {
        _range.Do(
            match::ProtectPlayerCommand{.PlayerId = _range.self, .IsInvulnerable = true, .IsInvisible = !isVisible});
    }

    /// Leaves only one bot active.
    void Prepare() {
        SetVisible(false);
        auto& ai = _range.Get<bots::IAiController>();
        _range.enemy = _bots[static_cast<size_t>(_random.Next(static_cast<int32_t>(_bots.size())))];
        for (const auto& [id, character] : Entities().All<players::Character>()) {
            if (id != _range.self && id != _range.enemy) {
                ai.StopAi(id);
                _range.Do(match::ProtectPlayerCommand{.PlayerId = id, .IsInvulnerable = true, .IsInvisible = true});
            }
        }
        _range.Do(match::ProtectPlayerCommand{.PlayerId = _range.enemy});
        // The AI of this bot may have been stopped as a bystander's in an earlier attempt, or
        // still be running. Stopping it before the start treats both cases alike.
        ai.StopAi(_range.enemy);
        ai.StartAi(_range.enemy);
        _range.Play(1 + _random.NextDouble());
    }

    /// Waits until there is free ground this far behind the bot, or in front of it if `metres` is negative.
    std::optional<core::Vector3> FindPlace(float metres) {
        constexpr double Patience = 20;
        const auto& line = _range.Get<weapons::IVisionLineRayCast>();
        auto& ground = _range.Get<inventory::IWalkableGround>();
        for (int frame = 0; frame < _range.FramesIn(Patience); ++frame) {
            _range.Frame();
            const core::Vector3 feet = Feet(_range.enemy);
            if (frame % 5 != 0 || !_range.Of<players::PlayerRigidbody>(_range.enemy).IsGrounded ||
                !IsAlive(_range.Of<players::Character>(_range.enemy))) {
                continue;
            }
            const float side = static_cast<float>(_random.NextDouble() * 60 - 30);
            const float yaw = (_range.Of<players::Body>(_range.enemy).Look.x + side) / core::DegreesPerRadian;
            // With a yaw of 0 and 8 metres, this is feet - (0, 0, 8), behind the bot; with -9,
            // it's 9 m along its view.
            const core::Vector3 wanted = feet - core::Vector3(std::sin(yaw), 0, std::cos(yaw)) * metres;
            const auto place = ground.Walk(feet, wanted);
            const core::Vector3 low(0, 0.5f, 0);
            // A result 1 m or more from the wanted point is rejected, since the distances in the
            // table have to hold roughly. The lines at head height and at 0.5 m make sure that
            // neither a wall nor low cover is in between.
            if (place && place->distance(wanted) < 1 &&
                line.IsUnobstructed(*place + players::BodyConst::HeadOffset, feet + players::BodyConst::HeadOffset) &&
                line.IsUnobstructed(*place + low, feet + low)) {
                return place;
            }
        }
        return {};
    }

    float AngleFromView(const core::Vector3& place) {
        return std::abs(TurnTo(place - Feet(_range.enemy), _range.Of<players::Body>(_range.enemy).Look).x);
    }

    /// Puts a live grenade at the bot's feet, as if it had just landed.
    void DropGrenade() {
        auto& grenades = _range.Get<weapons::IGrenadeController>();
        const core::EntityId grenade = _range.Get<weapons::IGrenadeSpawner>().Spawn(_range.self, "Grenade", 2);
        grenades.PickUpInHand(grenade);
        grenades.Throw(grenade, {});
        const core::Vector3 offset = Feet(_range.self) - Feet(_range.enemy);
        auto& transform = _range.Of<physics::PhysTransform>(grenade);
        transform.SetPosition(Feet(_range.enemy) + offset.normalized() * 1.2f + core::Vector3(0, 0.3f, 0));
        // Without this, the speed from the throw could carry the grenade away from the bot. The
        // upcast gives null for an object that isn't a rigid body.
        if (auto* body = btRigidBody::upcast(&transform.CollisionObject()->NativeCollisionObject())) {
            body->setLinearVelocity({0, 0, 0});
        }
    }

    Reaction Watch(const Surprise& surprise, core::EntityId neighbour) {
        constexpr double Patience = 4;
        constexpr int ThrowFrame = 60; // when the fight has begun
        const core::EntityId bot = _range.enemy;
        Reaction result;
        std::vector<float> angles;
        double start = 0;
        _hasShot = false;
        for (int frame = 0; frame < _range.FramesIn(Patience); ++frame) {
            const double now = frame * _range.frameSeconds;
            const core::Vector2 aim = _range.AngleToEnemy();
            switch (surprise.kind) {
            case ESurprise::None:
                break;
            case ESurprise::Miss:
            case ESurprise::Hit:
                if (frame < 24) {
                    // Turns the miss distance into an angle: 1.2 m beside the target is about 8.6
                    // degrees at 8 m and 3.4 at 20 m, so the shots pass equally close at both
                    // distances.
                    const float aside = surprise.kind == ESurprise::Miss ? 1.2f / surprise.metres * 57.3f : 0;
                    _range.Turn(aim + core::Vector2{aside, 0});
                }
                _range.Hold(Key::MouseLeft, frame >= 6 && frame < 18);
                start = 6 * _range.frameSeconds;
                break;
            case ESurprise::Kill:
                if (frame < 40) {
                    _range.Turn(_range.AngleTo(Feet(neighbour) + core::Vector3(0, 1.1f, 0)));
                    _range.Get<players::ICharacterController>().SetHealth(neighbour, 1);
                }
                _range.Hold(Key::MouseLeft, frame >= 12 && frame < 30);
                start = 12 * _range.frameSeconds;
                break;
            case ESurprise::Run:
            case ESurprise::Sprint:
                _range.Turn({aim.x, 0});
                _range.Hold(Key::W, aim.x < 90);
                _range.Hold(Key::Shift, surprise.kind == ESurprise::Sprint && frame > 5);
                break;
            case ESurprise::Land:
                break;
            case ESurprise::Grenade:
                _range.Turn(aim);
                if (frame == ThrowFrame) {
                    DropGrenade();
                }
                start = ThrowFrame * _range.frameSeconds;
                break;
            }
            _range.Frame();
            angles.push_back(AngleFromView(Feet(_range.self)));
            const bots::MemoryRecord* record =
                Entities().Get<bots::AiComponent>(bot)->SensoryMemory->SensedPlayers.Find(_range.self);
            // A time before `start` is negative, so this test stays open and the value is written
            // again in later frames, until one at or after `start` settles it. The grenade needs
            // this, as the bot may sense the player in the second before it.
            if (result.noticed < 0 && record && record->TimeLastSensed >= 0) {
                result.noticed = now - start;
            }
            if (result.faced < 0 && angles.back() < 45) {
                result.faced = now - start;
                // Goes back from the first frame within 45 degrees for as long as the angle was
                // shrinking by more than 1 degree per frame. With 170, 170, 140, 100, 60, 40 it
                // stops at index 1, the last frame before the turn, so `turned` is 1/60 s minus
                // `start`.
                size_t i = angles.size() - 1;
                for (; i > 0 && angles[i - 1] > angles[i] + 1; --i) {
                }
                result.turned = static_cast<double>(i) * _range.frameSeconds - start;
            }
            if (result.shot < 0 && _hasShot) {
                result.shot = now - start;
            }
            for (const auto& [id, grenade] : Entities().All<weapons::Grenade>()) {
                if (grenade.State == weapons::GrenadeState::CanBlow) {
                    result.grenadeDistance = Feet(id).distance(Feet(bot));
                }
            }
        }
        return result;
    }

    Range _range;
    core::Random _random;
    std::vector<core::EntityId> _bots;
    bool _hasShot = false;
    core::Lifetime _lifetime;
};

void PrintTimes(const char* name, std::vector<double> times, size_t tries) {
    // The limit isn't 0, because only -1 stands for no reaction; a turn that began just before the
    // surprise is slightly negative and still counts.
    std::erase_if(times, [](double time) { return time < -0.5; });
    std::ranges::sort(times);
    if (times.empty()) {
        std::printf("  %s never             ", name);
    } else {
        // The percentage refers to the attempts with a result. Of 10 sorted times, those at the
        // indices 1, 5 and 9 are printed.
        std::printf("  %s %3.0f%% %.2f %.2f %.2f", name,
                    100.0 * static_cast<double>(times.size()) / static_cast<double>(tries), times[times.size() / 10],
                    times[times.size() / 2], times[times.size() * 9 / 10]);
    }
}

} // namespace

// Collects the reactions of a mode by table row, and then prints one line per row. The tries are
// rounded up to whole matches: 5 tries give (5 + 1) / 2 = 3 matches, and so up to 6 attempts per
// row.
void PrintReactions(int32_t tries) {
    using enum game::EGameMode;
    constexpr int32_t TriesPerMatch = 2; // otherwise, some matches would end
    std::printf("share of bots, and seconds after which 10%%, half and 90%% of these had reacted\n");
    for (const game::EGameMode mode : {Deathmatch, SoloDeathmatch, Domination, Gunfight}) {
        std::array<std::vector<Reaction>, std::size(Surprises)> all;
        for (int32_t seed = 1; seed <= (tries + TriesPerMatch - 1) / TriesPerMatch; ++seed) {
            // Comes before the Ambush, whose constructor already plays 3 seconds of the match.
            core::SeedProcess(seed);
            Ambush ambush({.mode = mode, .language = "English", .seed = seed});
            for (int32_t i = 0; i < TriesPerMatch; ++i) {
                for (size_t kind = 0; kind < std::size(Surprises); ++kind) {
                    if (auto reaction = ambush.Try(Surprises[kind])) {
                        all[kind].push_back(*reaction);
                    }
                }
            }
        }
        std::printf("\n%s\n", core::ToText(mode).c_str());
        for (size_t kind = 0; kind < std::size(Surprises); ++kind) {
            const auto& reactions = all[kind];
            const auto times = [&](double Reaction::*time) {
                std::vector<double> result;
                for (const Reaction& reaction : reactions) {
                    result.push_back(reaction.*time);
                }
                return result;
            };
            std::printf("%-26s%4zu", Surprises[kind].name, reactions.size());
            PrintTimes("notice", times(&Reaction::noticed), reactions.size());
            PrintTimes("turn", times(&Reaction::turned), reactions.size());
            PrintTimes("face", times(&Reaction::faced), reactions.size());
            PrintTimes("shoot", times(&Reaction::shot), reactions.size());
            if (Surprises[kind].kind == ESurprise::Grenade) {
                const auto close = std::ranges::count_if(
                    reactions, [](const Reaction& reaction) { return reaction.grenadeDistance < 3; });
                std::printf("  %d less than 3 m from the explosion", static_cast<int>(close));
            }
            std::printf("\n");
        }
        std::fflush(stdout);
    }
}

} // namespace app
