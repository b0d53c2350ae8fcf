/*
 * Plays rounds of battle royale with simulated keys, and counts how often landing and looting
 * behave as expected. PrintRoyales runs one Round per seed; Land has to come before TakeAllLoot,
 * because it brings the player to the ground and makes the enemies stand still. TakeAllLoot then
 * kills enemies and collects what they drop with WalkOver or TakeWeapon. A failed check doesn't
 * stop a round, but only shows in the Tally, which the rounds share. Sounds reach the checks
 * through _expectedSound and _ownSounds, which have to be set before the sound can play.
 */
#include "app/handling/Trials.h"
#include "battle/hud/panels/LootPopUp.h"
#include "battle/royale/Flow.h"
#include "bots/AiController.h"
#include "bots/navigation/MapNavMesh.h"
#include "core/math/Angles.h"
#include "core/random/RandomProvider.h"
#include "inventory/Inventory.h"
#include "match/DebugCommands.h"
#include "physics/queries/IPhysAPI.h"
#include "physics/queries/LayerMasks.h"
#include "players/damage/DamageServices.h"
#include "shell/audio/Sounds.h"
#include "shell/language/TranslatorExtensions.h"
#include "weapons/Weapons.h"

#include <cmath>
#include <cstdio>
#include <map>

namespace app {

namespace {

using core::EntityId;
using core::Vector3;
using platform::Key;

/// How often something worked, by its name.
class Tally {
public:
    void Add(const std::string& name, bool worked) {
        auto& [good, tries] = _counts[name];
        good += worked;
        ++tries;
    }
    void Print() const {
        for (const auto& [name, count] : _counts) {
            std::printf("%-46s %5d of %5d\n", name.c_str(), count.first, count.second);
        }
    }

private:
    std::map<std::string, std::pair<int, int>> _counts;
};

/// A battle royale. Its player uses keyboard and mouse, jumps out, and then looks for loot. The enemies stand still
/// once everyone has landed.
class Round {
public:
    // Making the settings also seeds the process, which happens before the match is created.
    // `tally` is kept by reference and has to outlive the round.
    Round(int32_t seed, int32_t framesPerSecond, Tally& tally)
        : _random(seed), _tally(tally), _range(framesPerSecond, SettingsOf(seed)) {
        Get<shell::ISoundController>().OnDebugSoundPlay.Subscribe(_lifetime, [this](
                                                                                 const shell::DebugSoundData& sound) {
            // The null check has to come before the player's position is looked up, because a
            // sound may play when there's no player yet. Sounds without a position don't count.
            const bool isOwn = sound.Position && !Self().IsNull() && sound.Position->distance(Position(Self())) < 1.2f;
            _ownSounds += isOwn && sound.ClipName.starts_with(_expectedSound);
        });
    }

    void Land() {
        constexpr double SecondsUntilAllAreDown = 15;
        _range.Until([&] { return State() == battle::royale::EGameplayState::Airplane; }, 20);
        _range.Play(Between(1, 10));
        Press(Key::Space);
        _range.Hold(Key::W, Between(0, 1) < 0.5);
        const auto turn = static_cast<float>(Between(-60, 60) * _range.frameSeconds);
        _expectedSound = "Land";
        // The lambda turns the view before it checks the state, and so once per frame.
        _range.Until([&] { return _range.Turn({turn, 0}), State() == battle::royale::EGameplayState::Gameplay; }, 40);
        _range.Input().ReleaseAll();
        _range.Play(2);
        _tally.Add("landing is heard", _ownSounds > 0);
        Get<bots::IAiController>().SetLocalIsEnabled(false);
        _range.Do(match::ProtectPlayerCommand{.PlayerId = Self(), .IsInvulnerable = true});
        _range.Do(match::SetTimerStateCommand{false});
        _range.Play(SecondsUntilAllAreDown);
    }

    /// Kills the enemies one after another, in random places, and takes their loot. Every other one is killed in melee,
    /// and drops health and ammunition as well.
    void TakeAllLoot(int32_t seed) {
        std::vector<EntityId> enemies;
        for (const auto& [id, character] : Entities().All<players::Character>()) {
            if (id != Self() && IsAlive(character)) {
                enemies.push_back(id);
            }
        }
        // With 10 enemies, this kills the first 8. Adding to `i`, instead of subtracting from the
        // unsigned size, keeps the test right with fewer than 2 enemies.
        for (size_t i = 0; i + 2 < enemies.size(); ++i) { // the round would end with the last enemy
            Place(enemies[i], RandomPlace());
            Get<players::IDamageController>().AddDamage(
                enemies[i],
                {.Dealer = Self(),
                 .DamageType = i % 2 == 0 ? inventory::EDamageType::Contact : inventory::EDamageType::Ballistic,
                 .Amount = 1000});
            _range.Play(0.2);
            // Goes through a copy of the ids, since taking one item can remove others or drop a
            // new one. What is dropped meanwhile isn't visited, but removed by the loop below.
            for (const EntityId loot : Loot()) {
                const bool isLeft = Entities().Has<inventory::ItemLoot>(loot); // not picked up on the way to another
                if (isLeft) {
                    CheckPlace(loot);
                }
                if (isLeft && IsWithinReach(loot)) {
                    // The activity moves on by one with the next enemy or seed: seed 3 and the
                    // fifth enemy (i = 4) give 7, which TakeWeapon wraps to 0, standing.
                    Entities().Has<inventory::WeaponLoot>(loot) ? TakeWeapon(loot, (static_cast<size_t>(seed) + i))
                                                                : WalkOver(loot);
                }
            }
            for (const EntityId loot : Loot()) { // otherwise, the next prompt could be about an old weapon
                Get<inventory::IItemLootSpawner>().Destroy(loot);
            }
        }
    }

private:
    static GameSettings SettingsOf(int32_t seed) {
        core::SeedProcess(seed);
        return {.mode = game::EGameMode::BattleRoyale, .language = "English", .seed = seed};
    }

    template <class T>
    T& Get() {
        return _range.Get<T>();
    }
    core::EntitiesContext& Entities() { return Get<core::EntitiesContext>(); }
    EntityId Self() { return Get<players::ILocalPlayerProvider>().EntityId(); }
    Vector3 Position(EntityId id) { return Entities().Get<physics::PhysTransform>(id)->Position(); }
    battle::royale::EGameplayState State() { return Get<battle::royale::GameplayFsm>().CurrentState(); }
    double Between(double min, double max) { return min + (max - min) * _random.NextDouble(); }

    void Press(Key key) {
        _range.Hold(key, true);
        // This is at least 2 frames at the rates used here: 2 at 30 frames per second, 5 at 60 and
        // 12 at 144.
        _range.Play(0.08);
        _range.Hold(key, false);
    }
    /// Turns to the next corner on the way to a point.
    void TurnTo(const Vector3& point) {
        constexpr float MaxPerSecond = 700; // degrees
        const Vector3 self = Position(Self());
        Vector3 next = point;
        // Corners within half a metre are skipped, because the direction to a point so close would
        // swing wildly. If none is left, or the path is empty, the player turns straight to the
        // point.
        for (const Vector3& corner : Get<bots::MapNavMesh>().Find()->FindPath(self, point)) {
            if (std::hypot(corner.x() - self.x(), corner.z() - self.z()) > 0.5f) {
                next = corner;
                break;
            }
        }
        // Keeps the top speed independent of the frame rate: 11.7 degrees per frame at 60 frames
        // per second, and 23.3 at 30.
        const float most = MaxPerSecond * static_cast<float>(_range.frameSeconds);
        const float turn = app::TurnTo(next - self, Entities().Get<players::Body>(Self())->Look).x;
        _range.Turn({std::clamp(turn, -most, most), 0});
    }

    void Place(EntityId player, const Vector3& position) {
        Get<players::IPlayersSpawner>().PlacePlayerToPosition(player, position + Vector3(0, 0.05f, 0),
                                                              core::Quaternion::getIdentity());
        _range.Play(0.3);
    }
    /// Returns a random place where players can stand, which includes roofs.
    Vector3 RandomPlace() {
        const auto& physics = Get<physics::IPhysAPI>();
        const int map = physics::LayerMasks::Map();
        for (;;) {
            const Vector3 sky(static_cast<float>(Between(-23, 23)), 12, static_cast<float>(Between(-35, 35)));
            physics::RaycastHitResult ground;
            physics::RaycastHitResult lid;
            // The surface must be flatter than about 37 degrees, whose cosine is 0.8, and a ball
            // of 0.4 m radius must be able to rise 1.5 m above it without touching the map.
            // Otherwise another spot is drawn, until one fits.
            if (physics.Raycast(sky, {0, -1, 0}, ground, 20, map) && ground.normal.y() > 0.8f &&
                !physics.SphereCast(ground.point + Vector3(0, 0.5f, 0), 0.4f, {0, 1, 0}, lid, 1.5f, map)) {
                return ground.point;
            }
        }
    }

    std::vector<EntityId> Loot() {
        std::vector<EntityId> ids;
        for (const auto& [id, loot] : Entities().All<inventory::ItemLoot>()) {
            ids.push_back(id);
        }
        return ids;
    }
    // Tests the way from a fixed spot instead of from the player, so the answer doesn't depend on
    // where he was put last.
    bool IsWithinReach(EntityId loot) {
        const Vector3 yard(-22, 0, -31.7f);
        return Get<bots::MapNavMesh>().Find()->CanReach(yard, Position(loot), 0.9f);
    }
    void CheckPlace(EntityId loot) {
        constexpr float Height = 0.15f; // at which loot is placed above the ground
        constexpr int Sides = 16;
        const auto& physics = Get<physics::IPhysAPI>();
        const int map = physics::LayerMasks::Map();
        const Vector3 place = Position(loot);
        physics::RaycastHitResult ground;
        // The ray starts a little above the loot, so that it also finds ground that's slightly too
        // high. For loot at a height of 2 m, the ground has to be between 1.75 and 1.95 m.
        _tally.Add("loot lies on the ground",
                   physics.Raycast(place + Vector3(0, 0.3f, 0), {0, -1, 0}, ground, 1, map) &&
                       std::abs(ground.point.y() + Height - place.y()) < 0.1f);
        int clear = 0;
        for (int side = 0; side < Sides; ++side) {
            const float angle = 360.0f / Sides * static_cast<float>(side) * core::RadiansPerDegree;
            // The eyes are 1.5 m to the side of the loot and 1.5 m above it, in 16 directions 22.5
            // degrees apart. Three free ones are enough, as loot may lie in a corner.
            const Vector3 eyes = place + Vector3(std::sin(angle), 1, std::cos(angle)) * 1.5f;
            clear += !physics.Linecast(eyes, place, map);
        }
        _tally.Add("loot is visible", clear >= 3);
    }
    /// Places the player a few metres away from the loot, on the way to which there is no wall.
    void StepBackFrom(EntityId loot) {
        const Vector3 place = Position(loot);
        const Vector3 aside(static_cast<float>(Between(-6, 6)), 0, static_cast<float>(Between(-6, 6)));
        Place(Self(), Get<bots::MapNavMesh>().Find()->Walk(place, place + aside));
    }

    // Makes room for health and ammunition, which a player with full stocks might leave lying.
    // Cells without a weapon instance are skipped.
    void MakeNeedy() {
        Entities().Get<players::Character>(Self())->Health = 30;
        for (const auto& cell : Entities().Get<inventory::PlayerInventory>(Self())->Weapons) {
            if (const auto weapon = Get<inventory::IWeaponInstancesDatabase>().TryGet(cell)) {
                weapon->MagazineStorage = 0;
            }
        }
    }
    void WalkOver(EntityId loot) {
        // Read now, because the loot no longer exists once it's taken.
        const std::string item = Entities().Get<inventory::ItemLoot>(loot)->ItemId.ToText();
        const Vector3 place = Position(loot);
        StepBackFrom(loot);
        _range.Hold(Key::W, true);
        const auto isGone = [&] {
            MakeNeedy(); // in every frame, because the player may walk over several items
            TurnTo(place);
            return !Entities().Has<inventory::ItemLoot>(loot);
        };
        const bool isTaken = _range.Until(isGone, 3).has_value();
        _range.Input().ReleaseAll();
        _tally.Add("walking over it picks up " + item, isTaken);
    }

    /// Walks to a weapon, and presses E a moment after the prompt has appeared, while doing something else.
    void TakeWeapon(EntityId loot, size_t activity) {
        struct Activity {
            const char* name;
            std::optional<Key> key;
            bool isHeld = false;
        };
        constexpr Activity Activities[] = {{"standing", {}},
                                           {"walking past", Key::W, true},
                                           {"reloading", Key::R},
                                           {"shooting", Key::MouseLeft, true},
                                           {"aiming", Key::MouseRight, true},
                                           {"throwing", Key::G},
                                           {"striking", Key::C}};
        constexpr double MaxReloadSeconds = 6;
        const auto& [name, key, isHeld] = Activities[activity % std::size(Activities)];
        const auto* view = _range.Game().Host().Tree().Find("Canvas")->FindInChildren<battle::LootPopUpPanelView>();
        const Vector3 place = Position(loot);
        StepBackFrom(loot);
        // A half-empty magazine with a reserve makes reloading possible and leaves rounds for
        // shooting: with a maximum of 30, that's 15 in the gun and 30 more.
        if (const auto weapon = Entities().Get<weapons::Weapon>(Self())->WeaponInstance) {
            weapon->MagazineAmount = weapon->MagazineMax / 2;
            weapon->MagazineStorage = weapon->MagazineMax;
        }
        _range.Hold(Key::W, true);
        const bool isShown = _range.Until([&] { return TurnTo(place), view->take.IsRunning(); }, 3).has_value();
        _tally.Add("prompt appears", isShown);
        _range.Hold(Key::W, false);
        // A key that isn't held is only tapped. A held one stays down until after E, so that the
        // pick-up is tried during the activity.
        if (key) {
            _range.Hold(*key, true);
            _range.Play(0.08);
            _range.Hold(*key, isHeld);
        }
        _range.Play(Between(0.2, 0.4)); // until the player reacts
        // The prompt's text and a copy of the weapons are kept before E is pressed, because both
        // can change with the pick-up.
        const std::string offered = view->lootName.Get();
        const auto inventory = Entities().Get<inventory::PlayerInventory>(Self());
        const auto before = inventory->Weapons;
        _expectedSound = "PickUpWeapon";
        _ownSounds = 0;
        Press(Key::E);
        _range.Input().ReleaseAll();
        _range.Play(MaxReloadSeconds);
        std::string taken;
        for (const auto& weapon : inventory->Weapons) {
            // The new weapon is the one that isn't in the copy from before. Its translated name is
            // used, so that it can be compared with the prompt.
            if (!weapon.IsNone() && std::ranges::count(before, weapon) == 0) {
                taken = shell::TranslatorExtensions::GetWeapon(weapon.TargetItemId).ToText();
            }
        }
        _tally.Add(std::string("E picks up the weapon while ") + name, !taken.empty());
        // These checks need a weapon, so their totals are smaller if some pick-ups fail. Hearing
        // the sound twice fails the last one, just as silence does.
        if (!taken.empty()) {
            _tally.Add("it's the weapon in the prompt", taken == offered);
            _tally.Add("it's heard once", _ownSounds == 1);
        }
    }

    core::Random _random;
    Tally& _tally;
    std::string _expectedSound = "Land"; // beginning of its name
    int _ownSounds = 0;                  // sounds with that name at the player's position
    core::Lifetime _lifetime;
    Range _range;
};

} // namespace

// Seeds start at 1, so the frame rates come in the order 30, 144, 60, and a `count` of 3 covers
// each of them once.
void PrintRoyales(int32_t count) {
    constexpr int32_t FramesPerSecond[] = {60, 30, 144};
    Tally tally;
    for (int32_t seed = 1; seed <= count; ++seed) {
        Round round(seed, FramesPerSecond[seed % 3], tally);
        round.Land();
        round.TakeAllLoot(seed);
    }
    tally.Print();
}

} // namespace app
