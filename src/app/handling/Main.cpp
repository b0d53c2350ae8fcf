#include "app/game/Game.h"
#include "app/handling/TeammateStats.h"
#include "battle/cameras/Cameras.h"
#include "battle/input/Controls.h"
#include "bots/AiController.h"
#include "core/math/Angles.h"
#include "core/math/QuaternionUtility.h"
#include "core/random/RandomProvider.h"
#include "core/text/CommandLine.h"
#include "inventory/items/ItemDatabases.h"
#include "match/DebugCommands.h"
#include "physics/PhysTransform.h"
#include "players/registry/PlayerServices.h"
#include "players/signals/PlayerSignalBus.h"
#include "weapons/Aiming.h"
#include "weapons/Arms.h"
#include "weapons/Contacts.h"
#include "weapons/WeaponSignals.h"
#include "weapons/Weapons.h"

#include <cmath>
#include <cstdio>

// Measures how the game responds to keyboard and mouse during a fight.

namespace {

using inventory::EWeaponType;
using platform::Key;

/// A shooting range behind a base in the arena, with a player who uses keyboard and mouse, and an enemy who stands
/// still. All other players are inactive.
class Range {
public:
    explicit Range(int32_t framesPerSecond)
        : _frameSeconds(1.0 / framesPerSecond),
          _game({.mode = game::EGameMode::Deathmatch, .map = "Arena", .language = "English", .seed = 1}) {
        _game.StartMatch();
        _input.CaptureMouse(true);
        Play(0.1); // until all players have spawned
        _self = Get<players::ILocalPlayerProvider>().EntityId();
        Get<bots::IAiController>().SetLocalIsEnabled(false);
        auto& tester = Get<match::IDebugCommandHandler>();
        tester.Do(match::SetTimerStateCommand{false});
        // Protects the player from their own rockets.
        tester.Do(match::ProtectPlayerCommand{.PlayerId = _self, .IsInvulnerable = true});
        core::Vector3 corner(-20, 0.1f, 31);
        for (const auto& [id, character] : Get<core::EntitiesContext>().All<players::Character>()) {
            Place(id, corner += core::Vector3(4, 0, 0), 0);
            if (!IsFriend(Of<players::Character>(_self), character)) {
                _enemy = id;
            }
        }
        Get<players::IPlayerBusSubscriber>().Subscribe<weapons::WeaponAttackSignal>(
            _lifetime, [this](const weapons::WeaponAttackSignal& signal) {
                bullets += signal.PlayerId == _self && !signal.IsMeleeAttack ? Gun().BulletsInSpread : 0;
            });
        Get<weapons::IBulletHitPublisher>().OnBulletHit.Subscribe(
            _lifetime, [this](const weapons::BulletHitData& hit) { hits += hit.DealerId == _self; });
    }

    void Frame() {
        if (!_enemy.IsNull()) {
            Get<players::ICharacterController>().SetHealth(_enemy, 1000);
        }
        _game.Host().Advance(_frameSeconds);
        _input.BeginFrame();
    }
    int FramesIn(double seconds) const { return static_cast<int>(std::lround(seconds / _frameSeconds)); }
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
                return frame * _frameSeconds;
            }
            Frame();
        }
        return {};
    }

    void FaceEnemy(float metres) {
        constexpr float WallYaw = 90; // degrees
        const core::Vector3 stand(-22, 0.1f, -31.7f);
        Place(_self, stand, WallYaw);
        Place(_enemy, stand + core::Vector3(metres, 0, 0), -WallYaw);
        Play(0.3);
        Aim();
    }
    /// Moves the player to a place with free space on all sides.
    void MoveToOpenSpace() {
        Place(_self, {22, 0.1f, -30}, 0);
        Play(0.3);
    }
    void Hold(Key key, bool isDown) { _input.SetKey(key, isDown); }
    void Press(Key key) {
        Hold(key, true);
        Frame();
        Hold(key, false);
    }
    /// Moves the mouse so that the view turns by this many degrees to the right and up in the next frame.
    void Turn(core::Vector2 degrees) {
        constexpr float PixelsPerDegree = 1 / 0.09f;
        const float pixels = PixelsPerDegree / Get<battle::IPlayerControlsHelper>().Sensitivity();
        _input.MoveMouse({}, {degrees.x * pixels, -degrees.y * pixels});
    }
    /// Returns the angle from the current aim to the enemy's chest, in degrees to the right and up.
    core::Vector2 AngleToEnemy() {
        const players::Body& body = Of<players::Body>(_self);
        const core::Vector3 chest = Of<physics::PhysTransform>(_enemy).Position() + core::Vector3(0, 1.1f, 0);
        const core::Vector3 offset =
            chest - Get<weapons::IPlayerAimingController>().GetCameraLookRay(_self, body).Origin;
        return {core::DeltaAngle(body.Look.x, std::atan2(offset.x(), offset.z()) * core::DegreesPerRadian),
                std::atan2(offset.y(), std::hypot(offset.x(), offset.z())) * core::DegreesPerRadian - body.Look.y};
    }
    void Aim() {
        Play(0.1, [this] { Turn(AngleToEnemy()); });
    }

    void Draw(const inventory::ItemId& weapon) {
        Get<match::IDebugCommandHandler>().Do(match::ChangeWeaponCommand{_self, weapon});
        Until([&] { return Of<weapons::Weapon>(_self).WeaponId == weapon && IsWeaponReady(); });
    }
    inventory::WeaponInstance& Gun() { return *Of<weapons::Weapon>(_self).WeaponInstance; }
    bool IsWeaponReady() { return Of<weapons::ArmsContext>(_self).CurrentState == weapons::EArmsState::Armed; }
    void Load(int32_t rounds) {
        Gun().MagazineAmount = rounds;
        Gun().MagazineStorage = 500;
    }

    /// Returns the direction of the camera, in degrees.
    core::Vector2 View() {
        const core::Vector3 ahead = Get<battle::IMainCameraProvider>().Get().Object().Forward();
        return {std::atan2(ahead.x(), ahead.z()) * core::DegreesPerRadian,
                std::asin(ahead.y()) * core::DegreesPerRadian};
    }
    /// Returns the player's speed to the right and forwards, in metres per second.
    core::Vector2 Speed() {
        const core::Vector3 velocity = core::QuaternionUtility::Rotate(
            Of<physics::PhysTransform>(_self).Rotation().inverse(), Of<players::PlayerRigidbody>(_self).Velocity);
        return {velocity.x(), velocity.z()};
    }

    template <class T>
    T& Get() {
        return _game.Match().Get<T>();
    }

    int bullets = 0;
    int hits = 0;

private:
    template <class T>
    T& Of(core::EntityId player) {
        return *Get<core::EntitiesContext>().Get<T>(player);
    }
    void Place(core::EntityId player, const core::Vector3& position, float yaw) {
        Get<players::IPlayersSpawner>().PlacePlayerToPosition(player, position,
                                                              core::QuaternionUtility::RotationAxisDeg({0, 1, 0}, yaw));
    }

    const double _frameSeconds;
    app::Game _game;
    platform::Input& _input = _game.Host().Input();
    core::EntityId _self;
    core::EntityId _enemy;
    core::Lifetime _lifetime;
};

void PrintTurns(Range& range) {
    for (const core::Vector2 turn : {core::Vector2{30, 0}, core::Vector2{0, 20}}) {
        const bool isAside = turn.x != 0;
        range.FaceEnemy(10);
        const core::Vector2 start = range.View();
        std::printf("turn completed %-8s", isAside ? "sideways" : "up");
        range.Turn(turn);
        for (int picture = 1; picture <= 8; ++picture) {
            range.Frame();
            const core::Vector2 now = range.View();
            const float share = isAside ? core::DeltaAngle(start.x, now.x) / turn.x : (now.y - start.y) / turn.y;
            std::printf("%5.0f %%", 100 * share);
        }
        std::printf("  in the following frames\n");
    }
}

void PrintClicks(Range& range) {
    constexpr float Turns[] = {-90, -60, -30, 30, 60, 90}; // degrees
    range.Draw(inventory::ItemId("Weapon.FX200"));
    for (const int later : {0, 1, 2}) {
        int hits = 0;
        for (const float turn : Turns) {
            range.FaceEnemy(10);
            range.Turn({turn, 0});
            range.Play(0.5);
            range.Load(5);
            const int before = range.hits;
            const int frames = range.FramesIn(0.1);
            const core::Vector2 step = range.AngleToEnemy() * (1.0f / static_cast<float>(frames));
            for (int frame = 1; frame <= frames + later; ++frame) {
                range.Turn(frame <= frames ? step : core::Vector2());
                range.Hold(Key::MouseLeft, frame == frames + later);
                range.Frame();
            }
            range.Hold(Key::MouseLeft, false);
            range.Play(0.3);
            hits += range.hits > before;
        }
        std::printf("clicks %d frames after a turn%14d of %zu hit\n", later, hits, std::size(Turns));
    }
}

void PrintSteps(Range& range) {
    constexpr float Full = 0.95f; // fraction of the final speed that counts as full speed
    constexpr float Dodging = 4;  // metres per second; fast enough to dodge shots
    const auto run = [&](Key key) {
        range.MoveToOpenSpace();
        range.Hold(key, true);
        range.Play(0.8);
        return range.Speed().Length();
    };
    for (const auto& [name, key] : {std::pair{"ahead", Key::W}, {"back", Key::S}}) {
        std::printf("speed %-16s%5.1f m/s\n", name, run(key));
        range.Hold(key, false);
    }
    const float speed = run(Key::A);
    range.Hold(Key::A, false);
    range.Hold(Key::D, true);
    const auto dodges = range.Until([&] { return range.Speed().x > Dodging; });
    const auto rest = range.Until([&] { return range.Speed().x > Full * speed; });
    range.Hold(Key::D, false);
    std::printf("speed %-16s%5.1f m/s; after reversing, %.2f s to reach %.0f m/s and %.2f s to reach full speed\n",
                "sideways", speed, dodges.value_or(INFINITY), Dodging, dodges.value_or(0) + rest.value_or(INFINITY));
}

/// Fires bursts from each gun at an enemy's chest, at several distances, while compensating for the recoil. Prints how
/// many bullets hit.
void PrintSpread(Range& range) {
    constexpr float Distances[] = {4, 7, 10, 20}; // metres
    constexpr int Bursts = 8;
    constexpr double BurstSeconds = 1.2;
    std::printf("%-20s", "bullets on target at");
    for (const char* stance : {"hip", "sights"}) {
        for (const float distance : Distances) {
            std::printf("%8.0f m", distance);
        }
        std::printf(" %-8s", stance);
    }
    std::printf("\n");
    for (const inventory::WeaponItem& weapon : range.Get<inventory::InventoryDatabase>().Weapons) {
        if (weapon.Type == EWeaponType::Melee || weapon.Type == EWeaponType::Fists) {
            continue;
        }
        range.Draw(weapon.ParentId);
        std::printf("%-20s", weapon.ParentId.ToText().c_str());
        for (const bool isAimed : {false, true}) {
            for (const float distance : Distances) {
                range.Hold(Key::MouseRight, isAimed);
                range.FaceEnemy(distance);
                range.bullets = range.hits = 0;
                for (int burst = 0; burst < Bursts; ++burst) {
                    range.Load(100);
                    range.Hold(Key::MouseLeft, true);
                    range.Play(BurstSeconds, [&] { range.Turn(range.AngleToEnemy()); });
                    range.Hold(Key::MouseLeft, false);
                    range.Play(3);
                    range.Aim();
                }
                std::printf("%4d/%-5d", range.hits, range.bullets);
            }
            std::printf("%9s", "");
        }
        range.Hold(Key::MouseRight, false);
        std::printf("\n");
    }
}

struct Arguments {
    std::vector<int32_t> rates{30, 60, 144};
    bool hasSpread = true;
    int32_t matches = 0;
};

// clang-format off
constexpr core::Option<Arguments> Options[] = {
    {"[RATE]",       "", "frames per second (default: 30, 60 and 144 in turn)",
        [](Arguments& arguments, std::string_view text) { arguments.rates = {core::ReadCount(text)}; }},
    {"--no-spread",  "", "skip the spread measurements, which take longest",
        [](Arguments& arguments, std::string_view) { arguments.hasSpread = false; }},
    {"--company",   "N", "play N matches with bots instead, and report how they turn and whether they get in the player's way",
        [](Arguments& arguments, std::string_view text) { arguments.matches = core::ReadCount(text); }},
};
// clang-format on

void Run(const Arguments& arguments) {
    if (arguments.matches > 0) {
        return app::PrintTeammateStats(arguments.matches);
    }
    for (const int32_t rate : arguments.rates) {
        core::SeedProcess(1);
        Range range(rate);
        std::printf("\nAt %d frames per second\n", rate);
        PrintTurns(range);
        PrintClicks(range);
        PrintSteps(range);
        if (arguments.hasSpread) {
            PrintSpread(range);
        }
        std::fflush(stdout);
    }
}

} // namespace

int main(int count, char** texts) {
    return core::RunProgram(
        "fracas-handling",
        "Plays with simulated keys and mouse at a steady frame rate, and measures turning, clicks, steps and spread.",
        Options, {texts + 1, texts + count}, Run);
}
