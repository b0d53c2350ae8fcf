/*
 * Records the sounds of a match and compares their names, volumes and places with the events that
 * caused them. The fixture collects each sound that the sound controller reports; tests clear this
 * record just before the action that interests them, because the match makes sounds of its own in
 * the meantime. Some tests fire signals on the player bus, others call a service or a single sound
 * class directly, and a few look at the mixer's voices to see whether a sound still plays, moves
 * or fades. The last one lets bots fight for a minute and compares totals.
 */
#include "battle/loot/LootViews.h"
#include "battle/map/Surfaces.h"
#include "battle/players/LocalPlayerInstaller.h"
#include "battle/players/PlayerPositions.h"
#include "battle/players/Visibility.h"
#include "battle/sounds/AnimationSoundPlayer.h"
#include "battle/sounds/GamePlaySounds.h"
#include "battle/sounds/MatchSoundPlayers.h"
#include "battle/sounds/SoundsInstaller.h"
#include "battle/sounds/WalkSoundSystem.h"
#include "bots/BotsInstaller.h"
#include "core/config/Json.h"
#include "core/ids/IdGenerator.h"
#include "inventory/ActiveAbilities.h"
#include "inventory/ItemsConst.h"
#include "match/MatchHost.h"
#include "match/MatchRules.h"
#include "match/SoundControllerProxy.h"
#include "match/Timers.h"
#include "physics/PhysEngine.h"
#include "platform/host/Host.h"
#include "players/movement/CharacterContext.h"
#include "players/registry/PlayerServices.h"
#include "shell/audio/AudioInstaller.h"
#include "storage/DataServices.h"
#include "weapons/Bullets.h"
#include "weapons/Consumables.h"
#include "weapons/Explosions.h"
#include "weapons/WeaponSignals.h"
#include "weapons/Weapons.h"

namespace battle {

namespace {

using core::Vector3;
using shell::DebugSoundData;

/// Lets a test decide whether a wall blocks the view.
struct VisibleVolume final
    : core::Implements<ILocalPlayerCameraVisionController, ILocalPlayerCameraVisibilityProvider> {
    // All questions get the same answer, whatever the position or player, so a test changes the
    // whole view with one flag.
    bool IsInCone(const Vector3&) const override { return isClear; }
    bool IsUnobstructed(const Vector3&) const override { return isClear; }
    bool IsInCone(core::EntityId) const override { return isClear; }
    bool IsUnobstructed(core::EntityId) const override { return isClear; }
    bool IsVisible(core::EntityId) const override { return isClear; }

    bool isClear = true;
};

// These members form a base class listed before the match host. They therefore exist when the
// host's constructor is given the function that binds them, and they are destroyed after the host.
struct Device {
    platform::Host host;
    VisibleVolume sight;
    storage::MemoryDataService store;
};

/// A match on the Arena map with all its sounds. One of the ten players is the local player.
struct LoudMatch : Device, match::MatchHost {
    explicit LoudMatch(bool hasBots = false)
        : MatchHost({.HasLocalPlayer = true}, 1, [this, hasBots](core::Container& match) {
              // Bots are optional because their shots and steps would add sounds to tests that
              // expect an exact list.
              if (hasBots) {
                  core::RawInstaller::Install<bots::RawBotsDataInstaller>(match);
                  core::RawInstaller::Install<bots::RawBotsInstaller>(match);
              }
              match.BindInstance(host);
              match.BindInstance(sight);
              match.BindInstance(store);
              core::RawInstaller::Install<shell::AudioInstaller>(match);
              core::RawInstaller::Install<LocalPlayerInstaller>(match);
              match.Bind<MapSurfaces>();
              core::RawInstaller::Install<SoundsInstaller>(match);
          }) {
        // Volumes that tests rely on, whatever the game's data says.
        Get<BattleSounds>().GamePlay = {};
        Get<BattleSounds>().LowHealth = {};
        // The subscription comes last, so the record starts empty, without the sounds made during
        // the setup.
        Get<shell::ISoundController>().OnDebugSoundPlay.Subscribe(
            _subscriptions, [this](const DebugSoundData& sound) { played.push_back(sound); });
    }

    /// Returns a rifle that one of the players holds.
    std::shared_ptr<inventory::WeaponInstance> Rifle() {
        for (const weapons::Weapon& held : Get<core::EntitiesContext>().Values<weapons::Weapon>()) {
            if (held.WeaponInstance && held.WeaponInstance->Type == inventory::EWeaponType::Rifle) {
                return held.WeaponInstance;
            }
        }
        // Ends the test with a clear message instead of handing out a null pointer.
        throw core::Error("Nobody has a rifle");
    }
    /// Advances the match and its sounds together.
    template <class F>
    void Pass(float seconds, F watch) {
        Play(seconds, [&] {
            // The mixer gets a fixed sixtieth of a second per callback, before the test's own
            // function runs. That function therefore sees the voices as they are after the frame.
            host.AudioMixer().Advance(1.0f / 60);
            watch();
        });
    }
    void Pass(float seconds) {
        Pass(seconds, [] {});
    }

    // These helpers rely on the order of the players: the local player comes first, then a member
    // of the same team, and the last one is an opponent.
    core::EntityId Self() { return Players().front(); }
    core::EntityId Friend() { return Players()[1]; }
    core::EntityId Enemy() { return Players().back(); }
    Vector3 At(core::EntityId player) { return Get<IPlayerPositionHelper>().GetPivotPosition(player); }

    template <class TSignal>
    void Fire(const TSignal& signal) {
        Get<players::IPlayerBus>().Fire(signal);
    }
    void Attack(core::EntityId player, const char* weapon, inventory::EWeaponType type) {
        Fire(weapons::WeaponAttackSignal{player, {1, game::ItemId(weapon)}, type});
    }

    struct Target {
        const char* tag;
        core::EntityId player = {};
        physics::EBodyLimb limb = physics::EBodyLimb::Body;
        Vector3 point = {};
    };
    /// Simulates a frame in which bullets hit all of these targets.
    void Hit(core::EntityId shooter, std::initializer_list<Target> targets,
             inventory::EWeaponAmmunition ammo = inventory::EWeaponAmmunition::Light) {
        // No shot is fired: the bullet and its contacts are made up, and all contacts of a call
        // share this bullet's data.
        weapons::Bullet bullet{.OwnerId = shooter, .WeaponInstance = std::make_shared<inventory::WeaponInstance>()};
        bullet.WeaponInstance->TargetInstanceId = {1, inventory::ItemsConst::Spearhead};
        bullet.WeaponInstance->AmmoItem.Type = ammo;
        std::vector<weapons::BulletContactData> contacts;
        for (const Target& target : targets) {
            // The transform carries little more than a tag, which is what tells a floor from glass
            // or a player.
            auto transform = physics::PhysTransform::FromTransformInfo(Get<physics::PhysEngine>().World(),
                                                                       {.Tag = target.tag}, nullptr);
            // Walls and floors have no limbs, so the component is added just for targets that name
            // a player.
            if (!target.player.IsNull()) {
                transform->AddComponent(physics::BodyLimbBehaviourPlain{target.limb});
            }
            contacts.push_back({bullet, {}, target.point, transform, target.player});
        }
        // Each handler receives all contacts in one call, as if they had happened in the same
        // frame. That matters for sounds which must not be repeated within a frame.
        for (weapons::IBulletContactHandler& handler : Container().All<weapons::IBulletContactHandler>()) {
            handler.OnProcessContacts(contacts);
        }
    }

    std::vector<DebugSoundData> played;

private:
    // Declared after the record, so it is destroyed first and the callback can't write to a record
    // that is gone.
    core::Lifetime _subscriptions;
};

// Joins the names with spaces and drops the digits at their ends, since a sound may have several
// numbered variants. Clips named Rifle2 and Crack1 become "Rifle Crack", and an empty record
// becomes an empty text.
std::string ClipNames(const std::vector<DebugSoundData>& sounds) {
    std::string names;
    for (const DebugSoundData& sound : sounds) {
        std::string name = sound.ClipName;
        while (!name.empty() && std::isdigit(name.back())) {
            name.pop_back();
        }
        names += (names.empty() ? "" : " ") + name;
    }
    return names;
}

} // namespace

TEST(GamePlaySounds, DependOnTheEventAndOnWhereItHappens) {
    using enum inventory::EWeaponType;
    using enum inventory::EWeaponAmmunition;
    using inventory::ItemsConst::Spearhead;
    using physics::EBodyLimb;
    LoudMatch match;
    match.Pass(1);
    const core::EntityId self = match.Self();
    const core::EntityId mate = match.Friend();
    const core::EntityId enemy = match.Enemy();
    const Vector3 center(0, 1, 0);
    const Vector3 wall(3, 1, 0);
    // A reference to the opponent's live state, so that single cases can give the opponent armour
    // or protection.
    auto& victim = players::GetCharacter(match.Get<core::EntitiesContext>(), enemy);
    const auto knife = std::make_shared<inventory::WeaponInstance>();
    const auto explode = [&](const game::ItemId& explosive) {
        match.Get<weapons::IExplosionsController>().MakeExplosion(enemy, {9, 0, 0}, {}, {}, explosive, nullptr);
    };

    // The keys are full clip names with their digits, because the reach is looked up later by the
    // name of the clip that was really played.
    std::map<std::string, float> reaches; // of each clip, in metres
    for (const shell::ClipWithDistance& shot : match.Get<BattleSounds>().Weapons.At(Spearhead).Shoots) {
        reaches[shot.Clip.AudioClip] = shot.MaxDistance;
    }
    for (const shell::SoundEntry& entry : match.Get<shell::AudioSettings>().SoundEntries) {
        reaches[entry.AudioClip.Clip.AudioClip] = entry.AudioClip.MaxDistance;
    }

    struct Case {
        const char* what;
        std::function<void()> action;
        std::string played;
        std::optional<Vector3> place; // position of the first sound
        float volume = 1;             // without a wall in the way
        float hidden = 0.5f;          // volume behind a wall
        bool checksReach = false;     // MaxDistance must be the one in the data
    };
    // The cases share one match and run in this order, each of them twice: with a clear view and
    // behind a wall.
    const Case cases[] = {
        {"own shot", [&] { match.Attack(self, "Weapon.Spearhead", Rifle); }, "Rifle Crack", match.At(self) + center, 1,
         0.5f, true},
        {"an enemy's shot", [&] { match.Attack(enemy, "Weapon.Strip", Shotgun); }, "Shotgun", match.At(enemy) + center,
         0.8f},
        {"a melee attack", [&] { match.Attack(enemy, "Weapon.MeleeKatana", Melee); }, "Blade", match.At(enemy) + center,
         0.24f, 0.15f},
        {"a weapon without sounds", [&] { match.Attack(enemy, "Weapon.None", Rifle); }, "", {}},

        {"bullets that hit stone and wood",
         [&] {
             // Five contacts in one frame give two sounds. The second floor isn't heard again, the
             // last two contacts add nothing, and the sound for stone comes from the first
             // contact.
             match.Hit(enemy, {{"Floor", {}, {}, wall}, {"Bridge"}, {"Floor"}, {"ServerPhysics"}, {"Player"}});
         },
         "HitStone HitWood", wall, 1, 1},
        {"a hit within 35 metres",
         [&] {
             match.Hit(enemy, {{"Wall", {}, {}, {0, 0, 34.9f}}});
         },
         "HitStone",
         {{0, 0, 34.9f}},
         1,
         1},
        {"a hit beyond 35 metres",
         [&] {
             match.Hit(enemy, {{"Wall", {}, {}, {0, 0, 35.1f}}});
         },
         "",
         {}},
        {"a rocket on glass",
         [&] {
             match.Hit(enemy, {{"Glass", {}, {}, wall}}, Rocket);
         },
         "HitRocket", wall, 1, 1},

        {"own hit",
         [&] {
             // A hit on the body and one on the head in the same frame share one sound, which is
             // that of the body.
             match.Hit(self, {{"Player", enemy}, {"Player", enemy, EBodyLimb::Head}});
         },
         "HitBody",
         {},
         1,
         1},
        {"own hit on armour",
         [&] {
             // The armour is set inside the action because the loop below resets it before each
             // run.
             victim.Armor = 10;
             match.Hit(self, {{"Player", enemy}});
         },
         "HitArmour",
         {},
         1,
         1},
        {"own hit on a head",
         [&] {
             match.Hit(self, {{"Player", enemy, EBodyLimb::Head}});
         },
         "HitHead",
         {},
         1,
         1},
        {"own hit on an enemy who is still protected after the spawn",
         [&] {
             victim.CurrentModel.Invulnerability = 1;
             match.Hit(self, {{"Player", enemy}});
         },
         "",
         {}},
        {"own hit on a friend",
         [&] {
             match.Hit(self, {{"Player", mate}});
         },
         "",
         {}},
        {"another player's hit",
         [&] {
             match.Hit(mate, {{"Player", enemy}});
         },
         "",
         {}},

        {"being hit by two pellets",
         [&] {
             match.Pass(0.6f); // cries are at least 0.6 seconds apart
             match.played.clear();
             match.Fire(players::PlayerDamageSignal{self});
             // The second signal comes in the same frame and adds neither another hit sound nor
             // another cry.
             match.Fire(players::PlayerDamageSignal{self});
             match.Pass(0.01f); // the cry follows in the next frame, once it is clear that the player has survived
         },
         "OwnHit HurtYoung",
         {},
         1,
         1},
        {"being hit on armour",
         [&] {
             match.Fire(players::PlayerDamageSignal{self, {}, true});
         },
         "OwnArmourHit",
         {},
         1,
         1},
        {"another player being hit", [&] { match.Fire(players::PlayerDamageSignal{enemy}); }, "", {}},
        {"an explosion",
         [&] { explode(inventory::ItemsConst::GrenadeExplosive); },
         "Explosion",
         {{9, 0, 0}},
         1,
         0.5f,
         true},
        {"a discharge", [&] { explode(inventory::ItemsConst::DischargeExplosive); }, "Discharge", {{9, 0, 0}}, 1, 0.5f},
        {"a charging discharge",
         [&] {
             using namespace inventory;
             match.Fire(AbilityStateChangedSignal{
                 .OwnerId = enemy, .AbilityId = AbilityId("Discharge"), .State = EAbilityState::PreActive});
         },
         "DischargeCharge", match.At(enemy) + center, 0.8f},
        {"an enemy who draws a weapon",
         [&] {
             match.Fire(weapons::WeaponChangedSignal{enemy, match.Rifle(), knife});
         },
         "DrawWeapon", match.At(enemy) + center, 0.8f},
        {"an enemy who respawns",
         [&] {
             match.Fire(players::PlayerRespawnSignal{enemy});
             match.Pass(0.01f); // replicated players get their new position after the signal
         },
         "Return", match.At(enemy) + center, 0.8f},
        {"the grenade's pin",
         [&] { match.Get<match::ISoundControllerProxy>().Play(game::SoundId("GrenadeActivationSound"), wall); },
         "GrenadePin", wall, 1, 1, true},
    };
    // Chosen to make the melee volumes easy to follow: 0.3 * 0.8 = 0.24 with a clear view and 0.3
    // * 0.5 = 0.15 behind a wall.
    victim.CurrentModel.MeleeAttackVolume = 0.3f;
    for (const Case& one : cases) {
        SCOPED_TRACE(one.what);
        for (const bool isClear : {true, false}) {
            match.sight.isClear = isClear;
            // A frame passes between the change of view and the clearing of the record, so that
            // sounds of this frame aren't taken for those of the action.
            match.Pass(0.01f);
            // An earlier case may have left armour or protection behind, which would change the
            // sound of the next hit.
            victim.Armor = victim.CurrentModel.Invulnerability = 0;
            match.played.clear();
            one.action();
            EXPECT_EQ(ClipNames(match.played), one.played);
            if (match.played.empty()) {
                // Cases that expect silence end here, as there is no first sound to look at.
                continue;
            }
            const DebugSoundData& sound = match.played.front();
            EXPECT_EQ(sound.Position.has_value(), one.place.has_value());
            // Whether there is a position has been compared already. If both are missing, both
            // fall back to the origin and this check passes.
            EXPECT_LT(sound.Position.value_or(Vector3()).distance(one.place.value_or(Vector3())), 0.01f);
            // An opponent's shot has a volume of 0.8 in view and 0.5 behind a wall. The wall's
            // factor replaces the other one; multiplying them would give 0.4.
            EXPECT_FLOAT_EQ(sound.InfoVolume, isClear ? one.volume : one.hidden);
            if (one.checksReach) {
                EXPECT_EQ(sound.MaxDistance, reaches.at(sound.ClipName));
            }
            // Ends the voices of this run, so that they don't pile up in the mixer over all the
            // cases.
            match.host.AudioMixer().StopAll();
        }
    }
}

TEST(GamePlaySounds, IncludeOtherPlayersBulletsThatPassCloseToTheHead) {
    struct Case {
        float beside; // metres to the right of the head; the bullets also pass a metre above it
        bool isOwn;
        const char* played;
    };
    LoudMatch match;
    match.Pass(1);
    match.Get<players::IPlayersSpawner>().PlacePlayerToPosition(match.Self(), {22, 0, -25}, {}); // in the open
    // The position is that of the player's pivot, and the head is taken to be 1.25 metres above
    // it.
    const Vector3 head = match.At(match.Self()) + Vector3(0, 1.25f, 0);
    // The bullets also pass a metre above the head, so the real distances are about 2.24 metres,
    // which is heard, and 3.64 metres, which isn't. The third bullet is as close as the first but
    // is the player's own.
    for (const Case& one : {Case{-2, false, "FlyBy"}, Case{-3.5f, false, ""}, Case{-2, true, ""}}) {
        match.played.clear();
        const core::EntityId shooter = one.isOwn ? match.Self() : match.Enemy();
        auto [id, bullet] = match.Get<weapons::IBulletFactory>().Create(match.Rifle());
        // The bullet starts six metres behind the head along z and flies past it in a straight
        // line.
        match.Get<weapons::ISlowBulletSystem>().LaunchBullet(id, bullet, shooter,
                                                             {head + Vector3(one.beside, 1, -6), {0, 0, 1}});
        match.Pass(0.2f);
        // Leaves out everything but fly-bys, such as impacts and steps, which don't matter here.
        std::erase_if(match.played, [](const DebugSoundData& sound) { return !sound.ClipName.starts_with("Fly"); });
        EXPECT_EQ(ClipNames(match.played), one.played) << one.beside;
        if (!match.played.empty()) {
            // The sound belongs to the point where the bullet passes the head, not to where it was
            // fired or to where a frame happened to end.
            EXPECT_NEAR(match.played[0].Position->z(), head.z(), 0.1f);
        }
    }
}

TEST(GamePlaySounds, IncludeFlyBysOfBulletsThatLandJustPastTheHead) {
    // With long frames, a bullet may pass the head and land within a single step, and with short
    // ones it is near the head for many steps. Both must give exactly one sound.
    for (const float framesPerSecond : {10.0f, 60.0f, 240.0f}) {
        LoudMatch match;
        match.Pass(1);
        match.Get<players::IPlayersSpawner>().PlacePlayerToPosition(match.Self(), {22, 0, -25}, {});
        const Vector3 head = match.At(match.Self()) + Vector3(0, 1.25f, 0);
        const auto countFlyBys = [&] {
            return std::ranges::count_if(match.played,
                                         [](const auto& sound) { return sound.ClipName.starts_with("Fly"); });
        };
        match.played.clear();
        auto [id, bullet] = match.Get<weapons::IBulletFactory>().Create(match.Rifle());
        // The bullet flies downwards at an angle. It is closest after 2.8 metres, at about 1.08
        // metres from the head, and lands soon after.
        match.Get<weapons::ISlowBulletSystem>().LaunchBullet(id, bullet, match.Enemy(),
                                                             {head + Vector3(1, 2, -2), {0, -0.6f, 0.8f}});
        for (float passed = 0; passed < 0.3f; passed += 1 / framesPerSecond) {
            // Frames are advanced directly, because Pass would leave their length to the match.
            // The mixer stands still meanwhile, which is fine for counting the recorded sounds.
            match.Frame(1 / framesPerSecond);
        }
        EXPECT_EQ(countFlyBys(), 1) << framesPerSecond;
    }
}

TEST(ReloadSound, StopsWhenThePlayerDies) {
    LoudMatch match;
    match.Pass(1);
    auto& self = match.Of<players::Player>(0);
    match.Fire(weapons::WeaponReloadingSignal{{match.Self(), match.Of<weapons::Weapon>(0).WeaponInstance}});
    // The reload sound uses the first voice after those for music and ambience.
    const auto isHeard = [&] { return match.host.AudioMixer().IsPlaying({4, 1}); };
    // The rest of the name depends on the weapon, as in ReloadRifle, so just the first six letters
    // are compared. If nothing was played, the text is empty and the check fails.
    ASSERT_EQ(ClipNames(match.played).substr(0, 6), "Reload");
    ASSERT_TRUE(isHeard());
    match.Fire(players::PlayerDeadSignal{self, match.Of<players::Player>(match.Players().size() - 1), {}});
    EXPECT_FALSE(isHeard());
}

TEST(GamePlaySounds, IncludeAFootstepEveryTwoMetresOnTheGround) {
    struct Leg {
        const char* what;
        Vector3 movement; // per frame
        int frames;
        bool isGrounded;
        int steps;
    };
    // The walking sound is tested on its own, without a match, so that each frame's movement is
    // exact.
    WalkSound walk{{game::SoundId("Left"), game::SoundId("Right")}};
    Vector3 place(50, 0, 50); // far from the origin
    // Kept across all legs, because left and right must go on alternating after a pause, a flight
    // or a respawn.
    std::string next = "Left";
    // Distance carries over between legs. Running covers 17 * 0.125 = 2.125 metres, which gives
    // one step; another 6.375 metres make 8.5 in all, so three more follow. The slow walk adds
    // 2.16 metres in tiny pieces and gives one. Flying is silent, landing counts as a step, and a
    // jump of 30 metres in one frame isn't taken for walking.
    for (const Leg& leg :
         {Leg{"appears and stands still", {}, 100, true, 0}, Leg{"runs", {0.125f, 0, 0}, 17, true, 1},
          Leg{"keeps running", {0.125f, 0, 0}, 51, true, 3}, Leg{"walks slowly", {0.0006f, 0, 0}, 3600, true, 1},
          Leg{"flies", {0, 0, 0.5f}, 60, false, 0}, Leg{"lands", {0, 0, 0.1f}, 2, true, 1},
          Leg{"respawns elsewhere", {30, 0, 0}, 1, true, 0}}) {
        int steps = 0;
        for (int frame = 0; frame < leg.frames; ++frame) {
            place += leg.movement;
            // Null means that no step is due in this frame.
            if (const game::SoundId* step = walk.Walk(place, leg.isGrounded)) {
                EXPECT_EQ(step->ToText(), std::exchange(next, next == "Left" ? "Right" : "Left"));
                ++steps;
            }
        }
        EXPECT_EQ(steps, leg.steps) << leg.what;
    }
}

TEST(GamePlaySounds, FollowFlyingPlayers) {
    LoudMatch match;
    match.Pass(0.3f);
    // After 0.3 seconds the music hasn't begun yet, so the next sound gets the mixer's first
    // voice. Passing more time above would change which voice this is.
    const platform::Voice jet{0, 1};
    match.played.clear();
    match.Fire(players::PlayerJetpackStateChangeSignal{match.Enemy(), true});
    EXPECT_EQ(ClipNames(match.played), "Jetpack");
    match.Get<players::IPlayersSpawner>().PlacePlayerToPosition(match.Enemy(), {22, 0, -25}, {});
    match.Pass(0.1f);
    ASSERT_TRUE(match.host.AudioMixer().Find(jet));
    // The player has been moved after the sound began, so the voice must have followed.
    EXPECT_NEAR(match.host.AudioMixer().Find(jet)->position->x(), 22, 0.5f);
    match.Fire(players::PlayerJetpackStateChangeSignal{match.Enemy(), false});
    EXPECT_FALSE(match.host.AudioMixer().Find(jet));
}

TEST(GamePlaySounds, IncludeOneThudWhenAPlayerTouchesTheGround) {
    struct Drop {
        float height; // metres
        bool diesInTheAir;
        int thuds;
    };
    LoudMatch match;
    match.Pass(1);
    const Vector3 ground(22, 0.01f, -25);
    const core::EntityId player = match.Enemy();
    // A drop of 0.2 metres is too small to be heard. The last drop repeats the height of 2.5
    // metres with a player who dies on the way, so death is the one difference; it comes last
    // because the player isn't revived.
    for (const Drop& drop :
         {Drop{0.2f, false, 0}, Drop{1, false, 1}, Drop{2.5f, false, 1}, Drop{6, false, 1}, Drop{2.5f, true, 0}}) {
        match.Get<players::IPlayersSpawner>().PlacePlayerToPosition(player, ground + Vector3(0, drop.height, 0), {});
        match.Pass(0.1f);
        // Sounds from placing the player in the air must not be counted as part of the fall.
        match.played.clear();
        if (drop.diesInTheAir) {
            match.Get<players::ICharacterController>().SetHealth(player, 0);
        }
        int thuds = 0;
        match.Pass(1.5f, [&] {
            // Takes the sounds of this frame and leaves the record empty. Each thud is thus
            // counted once and compared with the player's height at that very moment.
            for (const DebugSoundData& sound : std::exchange(match.played, {})) {
                if (sound.ClipName.starts_with("Land")) {
                    ++thuds;
                    EXPECT_LT(match.At(player).y(), 0.3f) << "too early after a fall from " << drop.height << " metres";
                }
            }
        });
        EXPECT_EQ(thuds, drop.thuds) << drop.height;
    }
}

TEST(GamePlaySounds, MoveWithThePlayerWhoMakesThem) {
    LoudMatch match;
    match.Pass(1);
    const core::EntityId player = match.Enemy();
    const auto move = [&](const Vector3& step) {
        match.Get<players::IPlayersSpawner>().PlacePlayerToPosition(player, match.At(player) + step, {});
        match.Pass(0.01f);
    };
    const Vector3 center(0, 1, 0);
    // The request names the player as well as the position; the id is what lets the voice follow
    // later on.
    const platform::Voice voice = match.Get<IGamePlaySoundController>().Play(
        {.Sound = shell::AudioClipEntry{"ReloadRifle"}, .Position = match.At(player) + center, .PlayerId = player});
    // Looks the voice up anew each time. The voice must still be playing, since the result is used
    // without a check.
    const auto position = [&] { return *match.host.AudioMixer().Find(voice)->position; };
    for (int step = 0; step < 10; ++step) {
        move({0.5f, 0, 0});
        ASSERT_LT(position().distance(match.At(player) + center), 0.1f);
    }
    const Vector3 before = position();
    // Steps of half a metre per frame were followed. A jump of 20 metres isn't: the sound stays
    // where the player was, instead of leaping across the map.
    move({0, 0, 20}); // the player respawns
    EXPECT_LT(position().distance(before), 0.1f);
}

TEST(GamePlaySounds, IncludeQuieterFootstepsForFriends) {
    LoudMatch match;
    match.Pass(0.5f);
    for (const core::EntityId walker : {match.Enemy(), match.Friend()}) {
        // With a volume of 1 in the character's data, the numbers below are the plain factors for
        // opponents and friends.
        players::GetCharacter(match.Get<core::EntitiesContext>(), walker).CurrentModel.StepsVolume = 1;
        match.played.clear();
        // Thirty frames of 0.1 metres cover 2.9 metres, enough for one step but not for a second.
        // The first placement is a long jump and doesn't count as walking.
        for (int i = 0; i < 30; ++i) {
            const Vector3 place(22, 0, -35 + 0.1f * static_cast<float>(i)); // away from other players
            match.Get<players::IPlayersSpawner>().PlacePlayerToPosition(walker, place, {});
            match.Pass(1.0f / 60);
        }
        ASSERT_EQ(ClipNames(match.played), "BootStone");
        EXPECT_FLOAT_EQ(match.played[0].InfoVolume, walker == match.Enemy() ? 0.8f : 0.28f);
    }
}

TEST(SprintStartSound, CarriesAsFarAsFootsteps) {
    LoudMatch match;
    match.Pass(0.5f);
    match.played.clear();
    match.Get<core::EntitiesContext>().Get<players::CharacterContext>(match.Enemy())->CurrentState =
        players::ECharacterState::Sprint;
    // Updates just the system under test, with no time passing, so that no other system can change
    // the state that was set above before the sound is made.
    for (core::IUpdatable& updatable : match.Container().All<core::IUpdatable>()) {
        if (dynamic_cast<WalkSoundSystem*>(&updatable)) {
            updatable.Update(0);
        }
    }
    ASSERT_EQ(ClipNames(match.played), "Dash");
    const game::SoundId step("OtherPlayerStep_Left");
    // The reach is compared with that of another player's step in the data, so the test holds when
    // that value is changed there.
    EXPECT_EQ(match.played[0].MaxDistance, match.Get<shell::ISoundDatabase>().TryGet(step)->MaxDistance);
}

TEST(GamePlaySounds, IncludePickupsOnlyOfWeaponsAndConsumables) {
    using enum inventory::EItemType;
    LoudMatch match;
    // The handler is created here and called directly, so no loot has to lie on the ground and no
    // other handler takes part.
    PlayerItemPickHandler loot(match.Get<IGamePlaySoundController>(), match.Get<IPlayerPositionHelper>());
    match.played.clear();
    for (const inventory::EItemType type : {Ammunition, Armor, Currency, Weapon, Consumable}) {
        loot.OnItemLootPickUp({.PlayerId = match.Self(), .LootId = {}, .ItemId = {}, .Type = type});
    }
    // Five pickups give two sounds, in the order of the last two types.
    EXPECT_EQ(ClipNames(match.played), "PickUpWeapon PickUp");
}

TEST(GamePlaySounds, AnnounceAnEmptyMagazineOnlyOnce) {
    LoudMatch match;
    match.Pass(2);
    const auto weapon = match.Rifle();
    match.played.clear();
    weapon->MagazineAmount = 0;
    match.Pass(0.02f);
    // Any player may hold this rifle and others go on making sounds, so the name is searched for
    // within the whole record.
    EXPECT_NE(ClipNames(match.played).find("EmptyMagazine"), std::string::npos);
    // The magazine is still empty during the next half second, so a sound tied to the state and
    // not to the change would show up again.
    match.played.clear();
    match.Pass(0.5f);
    EXPECT_EQ(ClipNames(match.played).find("EmptyMagazine"), std::string::npos) << "the sound must not repeat";
}

TEST(GamePlaySounds, IncludeAClickForEachPullOfAnEmptyWeaponsTrigger) {
    LoudMatch match;
    match.Pass(2);
    const auto weapons = match.Get<weapons::IPlayerWeaponHelper>().TryGetWeapons(match.Self(), false);
    // Both weapons lose all their ammunition, so that neither a reload nor a change of weapon can
    // help.
    for (const auto& weapon : {weapons->Current, weapons->Other}) {
        weapon->MagazineAmount = weapon->MagazineStorage = 0;
    }
    // Lets the sounds that announce the empty magazines pass before the record is cleared.
    match.Pass(0.1f);
    match.played.clear();
    for (int pull = 0; pull < 3; ++pull) {
        // The trigger is pressed in each frame for 0.1 seconds and then released for as long. Each
        // such series counts as one pull, so three pulls give three clicks.
        match.Pass(0.1f, [&] { match.Get<weapons::IFireModeController>().FirePress(match.Self()); });
        match.Pass(0.1f);
    }
    EXPECT_EQ(ClipNames(match.played), "EmptyMagazine EmptyMagazine EmptyMagazine");
}

TEST(Music, IntensifiesInCloseMatches) {
    LoudMatch match;
    // With one point per kill and a limit of 40, the numbers of kills below are the scores
    // themselves.
    match.Get<match::MatchRules>().ScorePerKill = 1;
    match.Get<match::MatchRules>().ScoreLimit = 40;
    match.Pass(1);
    const auto parts = [&] {
        // Waits long enough for the volumes to finish fading before they are read.
        match.Pass(3.1f);
        return std::pair(match.host.AudioMixer().Find({1, 1})->volume, match.host.AudioMixer().Find({2, 1})->volume);
    };
    const size_t last = match.Players().size() - 1;
    const auto kill = [&](size_t killer, size_t victim, int times) {
        for (int i = 0; i < times; ++i) {
            // The signal alone counts as a kill; nobody has to die in the match.
            match.Fire(
                players::PlayerDeadSignal{match.Of<players::Player>(victim), match.Of<players::Player>(killer), {}});
        }
    };
    EXPECT_EQ(parts(), std::pair(0.0f, 0.0f));
    kill(0, last, 30);
    EXPECT_EQ(parts(), std::pair(0.0f, 0.0f)) << "one side is far ahead";
    // The score is now 30 to 28. A lead of 30 was not close, and one of 2 is.
    kill(last, 0, 28);
    EXPECT_EQ(parts(), std::pair(1.0f, 0.0f)) << "the match is close";
    match.Get<match::ITimer>().SetTime(29);
    EXPECT_EQ(parts(), std::pair(1.0f, 1.0f)) << "the match is close and about to end";
}

TEST(GamePlaySounds, GetQuieterWhileHealthIsCritical) {
    LoudMatch match;
    match.Pass(0.5f);
    auto& mixer = match.host.AudioMixer();
    // The music isn't there after half a second but is after 0.7. Other tests rely on this when
    // they expect their own sound in the first voice.
    EXPECT_FALSE(mixer.Find({0, 1}));
    match.Pass(0.2f);
    ASSERT_TRUE(mixer.Find({0, 1})) << "the music begins";
    EXPECT_TRUE(mixer.Find({1, 1})) << "the music for close matches begins silently";
    const float music = mixer.Find({0, 1})->volume;
    // Plays a fresh sound and reads the volume that the controller gives it, so the result shows
    // what applies to new sounds at this moment.
    const auto volume = [&] {
        return mixer.Find(match.Get<shell::ISoundController>().Play(shell::AudioClipEntry{"Tick"}))->volume;
    };
    const auto become = [&](EHealthLevel level) {
        match.Get<IClientPlayerBus>().Fire(LocalPlayerHealthLevelChangedSignal{level});
        // Two seconds let the change of volume finish.
        match.Pass(2);
    };
    // A low level changes nothing yet; the critical one does.
    become(EHealthLevel::Low);
    EXPECT_EQ(volume(), 1);
    become(EHealthLevel::Critical);
    EXPECT_LT(volume(), 0.7f);
    EXPECT_LT(mixer.Find({0, 1})->volume, music / 2);
    become(EHealthLevel::ZeroDeath);
    // Death ends the muffling at once for new sounds, and the music returns to the volume measured
    // at the beginning.
    EXPECT_EQ(volume(), 1);
    EXPECT_FLOAT_EQ(mixer.Find({0, 1})->volume, music);
}

TEST(GamePlaySounds, IncludeBreathingWhenAFlightHasUsedUpAllStamina) {
    LoudMatch match;
    const auto isHeardAfterFlightOf = [&](core::EntityId player) {
        match.Fire(players::PlayerJetpackStateChangeSignal{player, false});
        // No time has passed in this match, so the music hasn't begun and breathing would take the
        // first voice.
        return match.host.AudioMixer().Find({0, 1}) != nullptr;
    };
    EXPECT_FALSE(isHeardAfterFlightOf(match.Self())) << "some stamina is left";
    // The opponent has to come first: once the local player's breathing holds the first voice, the
    // check could no longer show that the opponent is silent.
    for (const core::EntityId player : {match.Enemy(), match.Self()}) {
        match.Get<players::ICharacterController>().SetStamina(player, 0);
        EXPECT_EQ(isHeardAfterFlightOf(player), player == match.Self());
    }
}

TEST(GamePlaySounds, TickOncePerSecondWhileTheFlagIsBeingCaptured) {
    // Stands in for the match's own flag, so that the test decides who is capturing. Both
    // questions about the team are answered from the same field.
    struct Flag final : core::Implements<match::IFlagCapturingController> {
        const core::Event<>& OnStart() const override { return start; }
        game::EPlayerTeam CurrentCaptureTeam() const override { return team; }
        void Start(float) override {}
        match::Dominance GetDominantTeamOnFlag() const override { return {team}; }

        core::Event<> start;
        game::EPlayerTeam team = game::EPlayerTeam::None;
    };
    LoudMatch match;
    match.Pass(1);
    Flag flag;
    // Created by hand because it must watch the flag above. The flag is declared first and so
    // outlives this object, which refers to it.
    CaptureTimeSoundController ticks(match.Get<match::ITimer>(), match.Get<shell::ISoundController>(), flag,
                                     match.Get<match::ILocalPlayerTeamProvider>(), match.Get<core::ITimeProvider>());
    ticks.OnGameStart({});
    match.played.clear();
    flag.team = match.Get<match::ILocalPlayerTeamProvider>().GetTeam();
    match.Get<match::ITimer>().Start(10);
    match.Pass(2.9f);
    // Three ticks fit into 2.9 seconds because the first one doesn't wait for a whole second to
    // pass.
    EXPECT_EQ(ClipNames(match.played), "TickOurs TickOurs TickOurs");
}

TEST(GamePlaySounds, TickInTheLastSecondsAndThenFallSilent) {
    LoudMatch match;
    match.Get<match::MatchRules>().Common.SecondsBeforeTimerExpired = 5;
    match.Pass(1);
    match.played.clear();
    // The timer runs from 5.5 down to 0.2 seconds and passes 5, 4, 3, 2 and 1 on the way, with one
    // tick each.
    match.Get<match::ITimer>().SetTime(5.5f);
    match.Get<IClientPlayerBus>().Fire(LocalPlayerHealthLevelChangedSignal{EHealthLevel::Critical});
    match.Pass(5.3f);
    EXPECT_EQ(ClipNames(match.played), "Tick Tick Tick Tick Tick");
    match.played.clear();
    match.Pass(0.8f);
    // The timer has run out by now. Leaving the critical level normally brings the music back, and
    // this must not happen after the end.
    match.Get<IClientPlayerBus>().Fire(LocalPlayerHealthLevelChangedSignal{EHealthLevel::Normal});
    match.Pass(0.7f);
    EXPECT_EQ(ClipNames(match.played), "") << "the HUD plays the sound for the result";
    EXPECT_EQ(match.host.AudioMixer().Find({0, 1})->volume, 0) << "the music has faded out";
}

TEST(GamePlaySounds, IncludeBatteryChargingOnlyForTheLocalPlayer) {
    LoudMatch match;
    match.Pass(0.3f);
    auto& battery = match.Get<weapons::IBatteryConsumableStrategyHelper>();
    // An opponent goes through the same steps first and must not be heard.
    battery.OnAction(match.Enemy());
    battery.OnPostAction(match.Enemy());
    EXPECT_EQ(ClipNames(match.played), "");
    battery.OnAction(match.Self());
    EXPECT_EQ(ClipNames(match.played), "BatteryStart BatteryLoop");
    // Only 0.3 seconds have passed, so the two battery sounds hold the first two voices, ahead of
    // the music.
    const auto isPlaying = [&](uint32_t slot) { return match.host.AudioMixer().IsPlaying({slot, 1}); };
    EXPECT_TRUE(isPlaying(0) && isPlaying(1));
    // Cancelling has to stop the loop as well as the opening sound, or the charging would be heard
    // for ever.
    battery.OnCancel(match.Self());
    EXPECT_FALSE(isPlaying(0) || isPlaying(1));
}

TEST(GamePlaySounds, PlayWhenAnimationStatesBegin) {
    LoudMatch match;
    match.Pass(0.3f);
    // Both states use the same clip and just one has an entry event, so the sound must come from
    // entering the state.
    auto animations = std::make_shared<const platform::AnimationSet>(core::FromJson<platform::AnimationData>(
        R"({"Clips": {"Leap": {}}, "Layers": [{"Name": "Body", "States": [{"Name": "Rest", "Clip": "Leap"},
            {"Name": "Leap", "Clip": "Leap", "OnEnter": "Jump"}]}]})",
        "test"));
    auto& animator = match.host.Tree().Add("Body").Add<platform::Animator>(std::move(animations));
    auto& player = animator.Object().Add<AnimationSoundPlayer>(match.Get<IGamePlaySoundController>());
    player.player = match.Enemy();
    // The sound is expected at this object and not at the opponent whose id the component holds.
    animator.Object().SetPosition({1, 2, 3});
    const auto leap = [&] {
        match.played.clear();
        // Going through the other state first makes each call enter the leap anew. A short advance
        // after each change lets the animator take it in.
        animator.Play("Rest");
        match.host.Advance(0.01);
        animator.Play("Leap");
        match.host.Advance(0.01);
        return ClipNames(match.played);
    };
    EXPECT_EQ(leap(), "Jump");
    EXPECT_EQ(match.played[0].Position, Vector3(1, 2, 3));
    EXPECT_FLOAT_EQ(match.played[0].InfoVolume, 0.8f);
    // The same leap must be silent while the component is disabled.
    player.SetEnabled(false);
    EXPECT_EQ(leap(), "");
}

TEST(GamePlaySounds, CoverEveryShotDeathReloadAndArmourBreak) {
    LoudMatch match(true);
    std::map<std::string, int> expected;
    core::Lifetime counting;
    auto& bus = match.Get<players::IPlayerBusSubscriber>();
    // Adds 1 for a shot and 0 for a melee attack, whose sounds aren't among the names of firearms
    // below.
    bus.Subscribe<weapons::WeaponAttackSignal>(counting,
                                               [&](const auto& attack) { expected["shots"] += !attack.IsMeleeAttack; });
    bus.Subscribe<players::PlayerDeadSignal>(counting, [&](const auto&) { ++expected["deaths"]; });
    bus.Subscribe<weapons::WeaponReloadingSignal>(counting, [&](const auto&) { ++expected["reloads"]; });
    bus.Subscribe<players::PlayerArmorDestroyedSignal>(counting, [&](const auto&) { ++expected["broken armour"]; });
    match.Pass(60);

    // Maps each clip to the event that it stands for. A clip that accompanies another, such as the
    // crack of a rifle, is left out, so that no shot is counted twice.
    const std::map<std::string, const char*> kinds{
        {"Rifle", "shots"},      {"Pistol", "shots"},         {"HeavyPistol", "shots"},
        {"Shotgun", "shots"},    {"SniperRifle", "shots"},    {"SubmachineGun", "shots"},
        {"MachineGun", "shots"}, {"RocketLauncher", "shots"}, {"ArmourBreak", "broken armour"},
        {"ShellOpen", "reloads"}};
    std::map<std::string, int> played;
    for (const DebugSoundData& sound : match.played) {
        const std::string name = ClipNames({sound});
        const auto kind = kinds.find(name);
        // Reload and death clips come in several kinds and are matched by how their names begin.
        // Names without an event are counted under themselves, which the checks for steps and
        // impacts use.
        ++played[kind != kinds.end()          ? kind->second
                 : name.starts_with("Reload") ? "reloads"
                 : name.starts_with("Death")  ? "deaths"
                                              : name];
    }
    for (const auto& [what, count] : expected) {
        // An event without any sound gives a count of zero here and fails, and so does a sound
        // that was played twice.
        EXPECT_EQ(played[what], count) << what;
    }
    // Equal totals would prove little if hardly anything had happened, so the minute must contain
    // plenty of shots, steps and impacts.
    EXPECT_GT(expected["shots"], 50);
    EXPECT_GT(played["BootStone"], 200);
    EXPECT_GT(played["BootWood"], 0);
    EXPECT_GT(played["HitStone"], 10);
}

} // namespace battle
