/*
 * Checks what players see of shots: impact effects, death effects, blood on walls, effect limits,
 * bullet lines, ejected cases, the quick attack signal and weapon attachments. The impact tests
 * mostly build a Range, which feeds handmade contacts through its own handler and effect
 * controller into FxCapture, so a test can compare the names of the requested effects. Names are
 * taken out after a hit, while the recorded positions and directions pile up. Other tests play a
 * ShownMatch forward and then inspect its scene, so they must play long enough for views to appear
 * before reading them.
 */
#include "Allocations.h"
#include "battle/ReadMatch.h"

#include "battle/effects/BulletEffects.h"
#include "battle/weapons/BulletViewSystems.h"
#include "battle/weapons/QuickAttack.h"
#include "core/math/QuaternionUtility.h"
#include "inventory/ItemsConst.h"
#include "match/DebugCommandHandler.h"
#include "physics/PhysTransform.h"
#include "physics/queries/LayerMasks.h"
#include "physics/scene/PhysSceneInfo.h"
#include "platform/animation/Soldier.h"
#include "platform/effects/Effects.h"
#include "shell/resources/WeaponAppearance.h"
#include "weapons/Explosions.h"
#include "weapons/Weapons.h"

#include <gmock/gmock.h>

namespace battle {

using inventory::EAttachmentType;
using inventory::EWeaponAmmunition;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

/// Records all requested effects.
struct FxCapture final : core::Implements<IFxController> {
    // Requests without a pool item are accepted but not recorded. The three lists grow together,
    // yet Take empties only the names, so after the first Take an index into one list no longer
    // fits the others.
    bool Spawn(const SpawnFxArgs& args) override {
        if (!args.PoolItemId.empty()) {
            names.emplace_back(args.PoolItemId);
            places.push_back(args.Position);
            // Stores where the effect's own z axis points: without rotation that is (0, 0, 1), and
            // a decal that faces back from the wall gives a z near -1.
            directions.push_back(quatRotate(args.Rotation, {0, 0, 1}));
        }
        return true;
    }
    // Returns what was requested since the previous call. Tests call it once just to drop effects
    // they don't want to see in the next result.
    std::vector<std::string> Take() { return std::exchange(names, {}); }

    std::vector<std::string> names;
    std::vector<core::Vector3> places;
    std::vector<core::Vector3> directions;
};

/// A wall and an enemy in front of the camera, to shoot at.
struct Range {
    explicit Range(bool isSeen = false) : isSeen(isSeen) {
        // The members, and with them the whole match, are already built here, so the seed can only
        // affect what happens from now on.
        core::SeedProcess(1);
        shown.Play(0.5);
        shown.Get<shell::IGameSettingsProvider>().Data().QualitySettings = 2;
        platform::SceneObject& wall = shown.host.Tree().Add("Wall");
        // The wall is 1 thick, so its front face lies at 20.5 - 0.5 = 20, which is exactly the hit
        // point that Hit uses.
        wall.SetPosition({0, 0, 20.5f});
        wall.SetLocalScale({100, 100, 1});
        // The shift is evaluated before the &, so this tests one bit at a time. There is no break,
        // so the highest set bit wins: a mask of binary 1010 would first give layer 1 and then
        // layer 3.
        for (int layer = 0; layer < 32; ++layer) { // puts the wall on one of the map's layers
            if (physics::LayerMasks::Map() >> layer & 1) {
                wall.SetLayer(layer);
            }
        }
        wall.Add<platform::Collider>(shown.host.Colliders(), platform::Meshes::Box());
        auto& enemy = shown.Of<players::Character>(shown.enemy);
        // Without armour and invulnerability a hit shows the plain player effect. Tests that need
        // another one set these values themselves.
        enemy.Armor = enemy.CurrentModel.Invulnerability = 0;
        shown.Of<players::Profile>(shown.enemy).Skin = {}; // a robot would show different effects
        Look({0, 1, 0});
    }

    // The camera always faces +z, towards the wall. A z above 20 therefore puts the hit point
    // behind it.
    void Look(const core::Vector3& from) {
        shown.Get<IMainCameraProvider>().Get().Object().SetPositionAndRotation(from, {});
    }
    // Sends one contact to the handler and returns the names of the effects it caused. An empty
    // victim means a surface was hit, and the tag then selects the material. The bullet keeps its
    // owner and weapon afterwards, so tests can reuse it for contacts of their own.
    std::vector<std::string> Hit(core::EntityId shooter, core::EntityId victim, const std::string& tag,
                                 EWeaponAmmunition ammo = EWeaponAmmunition::Light) {
        bullet.OwnerId = shooter;
        bullet.WeaponInstance = std::make_shared<inventory::WeaponInstance>();
        bullet.WeaponInstance->AmmoItem.Type = ammo;
        const auto transform = shown.Get<core::EntitiesContext>().GetShared<physics::PhysTransform>(shown.enemy);
        // The transform belongs to the enemy in the match and is shared, so the tag is only
        // borrowed for this contact and must be put back.
        const std::string old = std::exchange(transform->Tag, tag);
        handler.OnProcessContacts({{bullet, {0, 1, 0}, {0, 1, 20}, transform, victim}});
        transform->Tag = old;
        return fx.Take();
    }
    // Only tells the handler about the death and leaves the player's state alone, so a test can
    // report the same death repeatedly. The effects stay in fx until the test takes them.
    void Kill(core::EntityId victim) {
        auto& player = shown.Of<players::Player>(victim);
        handler.OnPlayerDead({player, player, {}});
    }

    // Members are built in the order of their declaration, and that order matters here: effects
    // reads isSeen, shown and fx, and handler needs effects. Destruction runs the other way round,
    // so the match outlives both.
    const bool isSeen; // whether effects are played, or only recorded
    ShownMatch shown;
    FxCapture fx;
    // If isSeen is set, effects go to the match's real controller and fx stays empty, so Hit would
    // return nothing.
    BulletEffectController effects{shown.Get<BulletEffectsSelector>(),
                                   shown.Get<ArmorEffectsDatabaseAssets>(),
                                   shown.Get<IMainCameraProvider>(),
                                   isSeen ? shown.Get<IFxController>() : fx,
                                   shown.Get<shell::IGameSettingsProvider>(),
                                   shown.Get<core::EntitiesContext>(),
                                   shown.Get<players::IPlayersInfoDatabase>(),
                                   shown.Get<BulletEffectLimiter>(),
                                   shown.host};
    BulletEffectContactHandler handler{effects,
                                       shown.Get<BulletEffectHelper>(),
                                       shown.Get<ILocalPlayerProvider>(),
                                       shown.Get<shell::IGameSettingsProvider>(),
                                       shown.Get<players::ICharacterDatabase>(),
                                       shown.Get<MapSurfaces>(),
                                       shown.host.Clock()};
    weapons::Bullet bullet;
};

} // namespace

TEST(Impacts, DependOnTheMaterialAndTheAmmunition) {
    Range range;
    // The enemy's visible hit at the end of this test shows that this limit lets such shots
    // through, so the empty result before it is due to the distance.
    range.shown.Get<BulletEffectLimiter>().Limits().NonPlayerParticalSpawn = 1;
    const core::EntityId self = range.shown.self;
    EXPECT_THAT(range.Hit(self, {}, "Stairs"), ElementsAre("Wall hit", "Bullet hole"));
    EXPECT_FLOAT_EQ(range.fx.places.back().z(), 20) << "the decal is on the visible wall";
    EXPECT_THAT(range.Hit(self, {}, "Bridge"), ElementsAre("Wood hit", "Bullet hole"));
    EXPECT_THAT(range.Hit(self, {}, "Cover", EWeaponAmmunition::Heavy), ElementsAre("Metal hit", "Bullet hole"))
        << "this ammunition has no surface effects of its own";
    EXPECT_THAT(range.Hit(self, {}, "Stairs", EWeaponAmmunition::MeleeHeavy), ElementsAre("Blow", "Dent"));

    range.Look({0, 1, -6}); // 26 metres from the wall
    // From this far away the hole is left out, and only the hit effect remains.
    EXPECT_THAT(range.Hit(self, {}, "Stairs"), ElementsAre("Wall hit"));
    EXPECT_THAT(range.Hit(range.shown.enemy, {}, "Stairs"), IsEmpty())
        << "other players' shots are only visible from nearby";
    range.Look({0, 1, 21});
    EXPECT_THAT(range.Hit(self, {}, "Stairs"), IsEmpty()) << "the hit is behind the camera";
    // Now the wall is 17 metres away. Another player's shot shows its hit effect but leaves no
    // hole, although the player's own shot left one from 20 metres.
    range.Look({0, 1, 3});
    EXPECT_THAT(range.Hit(range.shown.enemy, {}, "Stairs"), ElementsAre("Wall hit"));
    range.shown.Get<shell::IGameSettingsProvider>().Data().QualitySettings = 0;
    EXPECT_THAT(range.Hit(self, {}, "Stairs"), IsEmpty());
}

TEST(Impacts, LookDifferentIfTheyHitArmourOrKillThePlayer) {
    Range range;
    const core::EntityId self = range.shown.self;
    const core::EntityId enemy = range.shown.enemy;
    EXPECT_THAT(range.Hit(enemy, self, "Player"), IsEmpty()) << "players don't see their own wounds";
    EXPECT_THAT(range.Hit(self, range.shown.match.Players()[1], "Player"), IsEmpty()) << "a friend was hit";
    range.shown.Of<players::Character>(enemy).Armor = 5;
    EXPECT_THAT(range.Hit(self, enemy, "Player"), ElementsAre("Armour hit"));
    range.shown.Of<players::Character>(enemy).Armor = 0;
    range.shown.Of<players::Character>(enemy).CurrentModel.Invulnerability = 1;
    EXPECT_THAT(range.Hit(self, enemy, "Player"), IsEmpty()) << "the hit does no damage";
    range.shown.Of<players::Character>(enemy).CurrentModel.Invulnerability = 0;
    EXPECT_THAT(range.Hit(self, enemy, "Player"), ElementsAre("Player hit"));
    range.Kill(enemy);
    // Looks only at the first effect, because a death can request more, such as blood on a wall
    // behind the victim.
    EXPECT_EQ(range.fx.Take().front(), "Death hit");
    range.Kill(enemy);
    EXPECT_THAT(range.fx.Take(), IsEmpty()) << "death effects are only shown once";
    // The result doesn't matter here. The call gives the handler a fresh hit, and also empties the
    // recorded names so that the check below sees only effects of the death.
    range.Hit(self, enemy, "Player");
    range.shown.Play(1);
    range.Kill(enemy);
    EXPECT_THAT(range.fx.Take(), IsEmpty()) << "the hit is too old to be the cause of death";

    const auto body = range.shown.Get<core::EntitiesContext>().GetShared<physics::PhysTransform>(enemy);
    const core::EntityId other = range.shown.match.Players()[8];
    // Each call stands for one frame and hits both players. If hits piled up over the frames, the
    // enemy's death would show three effects instead of one.
    for (int frame = 0; frame < 3; ++frame) {
        range.handler.OnProcessContacts(
            {{range.bullet, {0, 1, 0}, {0, 1, 9}, body, other}, {range.bullet, {0, 1, 0}, {0, 1, 9}, body, enemy}});
    }
    range.fx.Take();
    range.Kill(enemy);
    EXPECT_EQ(std::ranges::count(range.fx.Take(), "Death hit"), 1)
        << "only hits of the last frame count, even if others were hit too";
}

TEST(Impacts, LeaveBloodOnANearbyWallWhenThePlayerDies) {
    // The hit point is 3 metres in front of the wall. Along the bullet's diagonal path that is 3 *
    // sqrt(2), about 4.24 metres, so a limit of 5 reaches the wall and 0.5 does not.
    for (const auto& [distance, isReached] : {std::pair(5.0f, true), {0.5f, false}}) {
        Range range;
        range.shown.Get<EffectLimitSettings>().MaxPenetrationDecalDistance = distance;
        const core::EntityId enemy = range.shown.enemy;
        range.Hit(range.shown.self, enemy, "Player"); // sets the bullet's owner and weapon for the hit below
        const auto body = range.shown.Get<core::EntitiesContext>().GetShared<physics::PhysTransform>(enemy);
        // Hits the enemy at an angle.
        range.handler.OnProcessContacts({{range.bullet, {1, 1, 16}, {0, 1, 17}, body, enemy}});
        range.fx.Take();
        range.Kill(enemy);
        // The death effect itself is always requested, so blood on the wall shows up as a further
        // name.
        EXPECT_EQ(range.fx.Take().size() > 1, isReached) << distance;
        // Directions are never cleared, so the last one belongs to the latest effect. The bullet
        // flies at 45 degrees, with a z of about 0.71, so a decal turned along its path instead of
        // the wall would miss the -0.99.
        EXPECT_EQ(range.fx.directions.back().z() < -0.99f, isReached) << "the blood lies flat on the wall";
    }
}

TEST(Impacts, AreLimitedWhenManyShotsHitAtOnce) {
    Range range;
    // Counts the shots that showed anything, not the effects. The clock stands still during the
    // loop, so all 20 hits happen at the same moment.
    const auto countShown = [&](core::EntityId shooter) {
        size_t count = 0;
        for (int shot = 0; shot < 20; ++shot) {
            count += !range.Hit(shooter, {}, "Wall").empty();
        }
        return count;
    };
    // This is a reference to the limits of the current quality level, so the assignments below
    // take effect at once.
    EffectLimit& limit = range.shown.Get<BulletEffectLimiter>().Limits();
    limit.DifficultEffectLimit = 4;
    // A limit of n lets n + 1 shots through: 4 gives 5 here, and again for the enemy's shots
    // below.
    EXPECT_EQ(countShown(range.shown.self), 5u);
    EXPECT_FALSE(range.Hit(range.shown.self, range.shown.enemy, "Player").empty())
        << "hits on players have their own limit";
    range.shown.Play(1);
    // Raised out of the way, so that only the limit for other players can stop a shot. All 20 of
    // the player's own shots must still be shown.
    limit.DifficultEffectLimit = 100;
    limit.NonPlayerParticalSpawn = 4;
    EXPECT_EQ(countShown(range.shown.self), 20u);
    range.Look({0, 1, 10});
    EXPECT_EQ(countShown(range.shown.enemy), 5u);
    range.shown.Get<shell::IGameSettingsProvider>().Data().QualitySettings = 7;
    // Compares addresses rather than values, because two quality levels could hold the same
    // numbers.
    EXPECT_EQ(&range.shown.Get<BulletEffectLimiter>().Limits(),
              &range.shown.Get<EffectLimitSettings>().Limits.back().Limit)
        << "higher values must use the highest quality level";
}

TEST(Impacts, PickRandomVariantsInProportionToTheirWeights) {
    core::Random random(1);
    const std::vector<ImpactVariant> variants{{{"A"}, 1}, {{"B"}, 3}};
    int often = 0;
    for (int i = 0; i < 4000; ++i) {
        often += GetVariantByChance(variants, random) == &variants[1];
    }
    // B has 3 of 4 parts of the weight, so 3000 of 4000 picks are expected. The standard deviation
    // is sqrt(4000 * 0.75 * 0.25), about 27, so 120 leaves more than four of them as tolerance.
    EXPECT_NEAR(often, 3000, 120);
    EXPECT_EQ(GetVariantByChance({}, random), nullptr);
}

TEST(Effects, PlayOnlyWhereTheyAreVisible) {
    ShownMatch shown;
    shown.Get<IMainCameraProvider>().Get().Object().SetPositionAndRotation({}, {});
    auto& fx = shown.Get<IFxController>();
    // The camera stands at the origin and faces +z, so a negative distance is behind it.
    // Visibility depends on the effect too: an explosion 5 metres behind is still played, a wall
    // hit 1 metre behind is not. Empty and unknown names must be refused without failing.
    struct Case {
        const char* effect;
        float ahead;
        bool isSeen;
    };
    for (const Case& it : {Case{"Wall hit", 10, true},
                           {"Wall hit", 0, true},
                           {"Wall hit", -1, false},
                           {"Wall hit", 1000, false},
                           {"Case", 15, true},
                           {"Case", 30, false},
                           {"Explosion", -5, true},
                           {"", 1, false},
                           {"Banana", 1, false}}) {
        EXPECT_EQ(fx.Spawn({it.effect, {0, 0, it.ahead}}), it.isSeen) << it.effect << " at " << it.ahead;
    }
}

TEST(Impacts, AllocateNoMemoryAfterTheFirst) {
    // Uses the real effect controller, so that playing the effects is measured as well. The
    // recording one would itself allocate for its lists.
    Range range(true);
    range.bullet.OwnerId = range.shown.self;
    range.bullet.WeaponInstance = std::make_shared<inventory::WeaponInstance>();
    const auto body = range.shown.Get<core::EntitiesContext>().GetShared<physics::PhysTransform>(range.shown.enemy);
    ASSERT_EQ(body->Tag, "Player");
    // Both contacts are in one list, so the wall needs a transform of its own; swapping the tag as
    // Hit does would change the body as well.
    const auto wall = physics::PhysTransform::FromTransformInfo(body->World(), {.Name = "Wall", .Tag = "Wall"}, {});
    // Built before counting starts and reused for each call, so the test's own allocations don't
    // show up in the result.
    const std::vector<weapons::BulletContactData> contacts{
        {range.bullet, {0, 1, 0}, {0, 1, 20}, wall, {}}, {range.bullet, {0, 1, 0}, {0, 1, 9}, body, range.shown.enemy}};
    range.handler.OnProcessContacts(contacts); // the first contact of each player may allocate
    const size_t before = allocationCount;
    for (int i = 0; i < 50; ++i) {
        range.handler.OnProcessContacts(contacts);
    }
    EXPECT_EQ(allocationCount, before);
}

TEST(Hud, AllocatesAlmostNoMemoryWhileIdle) {
    // Both matches get the same seed, place and duration, so that the difference between their
    // counts is what the HUD adds.
    const auto allocationsOf = [](ShownMatch& match) {
        core::SeedProcess(1);
        match.Place(match.self, {22, 0, -35}); // where nothing happens
        match.Play(11);                        // until the first announcements have disappeared
        const size_t before = allocationCount;
        match.Play(1);
        return allocationCount - before;
    };
    ShownMatch shown(60, [](core::Container& container) { container.Bind<ReadMatch::StillBots>(); });
    ReadMatch read;
    const size_t ofMatch = allocationsOf(shown);
    constexpr size_t ClockAndCharge = 12; // allocations for the HUD's clock and charge, which change during this second
    EXPECT_LE(allocationsOf(read), ofMatch + ClockAndCharge);
}

TEST(Bullets, FlyFromTheMuzzleToTheTarget) {
    ShownMatch shown;
    shown.Place(shown.self, {22, 0, -35});
    shown.Play(1.5);
    const auto& views = shown.Get<BulletViewDatabase>().Views;
    // Taken before the shot, because the weapon may move once it fires.
    const core::Vector3 muzzle = shown.Get<IWeaponViewProvider>().GetWeaponView(shown.self)->Muzzle()->Position();
    shown.Get<players::IPlayerInputHandler>().SetInputCommand(shown.self, players::EInputCommand::FirePress);
    // Presses fire again until a bullet view exists, since a single press might come too early to
    // cause a shot.
    shown.Play(0.5, [&] {
        if (views.empty()) {
            shown.Get<players::IPlayerInputHandler>().SetInputCommand(shown.self, players::EInputCommand::FirePress);
        }
    });
    ASSERT_FALSE(views.empty());
    const auto lines = views.front().Object->FindAllInChildren<platform::Line>();
    ASSERT_FALSE(lines.empty());
    EXPECT_LT(lines.front()->points.front().distance(muzzle), 0.3f);
    EXPECT_GT(lines.front()->points.back().distance(muzzle), 2);
    // The views are held by reference, so the check below sees the list as it is after these two
    // seconds.
    shown.Play(2);
    EXPECT_TRUE(views.empty()) << "the smoke has gone, and the view is back in the pool";

    auto& pellet = shown.host.Tree().Add("Pellet").Add<LineBulletView>(platform::Ribbon(), 1.5f);
    pellet.Die();
    EXPECT_FALSE(pellet.IsDead()) << "its path to the target is drawn first";
}

TEST(Shots, StartAtTheMuzzleOfRunningPlayers) {
    // Runs at a low and a high frame rate, because a start point left over from the previous frame
    // would lag behind a running player by a different distance in each.
    for (const double framesPerSecond : {30, 144}) {
        ShownMatch shown(framesPerSecond);
        match::DebugCommandHandler(shown.match.Container())
            .Do(match::ChangeWeaponCommand{shown.enemy, inventory::ItemsConst::Spearhead});
        shown.Place(shown.enemy, {22, 0, -35});
        // Places the camera 6 metres from the shooter, near enough for the ejected case to be
        // shown.
        shown.Get<IMainCameraProvider>().Get().Object().SetPosition({22, 1.5f, -41});
        shown.Play(1.5);
        const auto& tracers = shown.Get<BulletViewDatabase>().Views;
        auto& cases = *shown.Get<platform::Effects>().Object().FindInChildren("Case")->Find<platform::ParticleSystem>();
        auto& input = shown.Get<players::IPlayerInputHandler>();
        // Advances one frame at a time and stops at the first tracer, so that the line and the
        // muzzle are compared in the same frame. At 144 frames per second the 100 frames last
        // about 0.69 seconds, and attacking starts at frame 44, when the player is already
        // running.
        for (int frame = 0; tracers.empty() && frame < 100; ++frame) {
            input.SetMoveInput(shown.enemy, {1, 0}, static_cast<float>(shown.frameSeconds));
            if (frame * shown.frameSeconds > 0.3) {
                input.SetInputCommand(shown.enemy, players::EInputCommand::Attack);
            }
            shown.host.Advance(shown.frameSeconds);
        }
        ASSERT_FALSE(tracers.empty());
        const IWeaponView& weapon = *shown.Get<IWeaponViewProvider>().GetWeaponView(shown.enemy);
        for (const platform::Line* line : tracers.front().Object->FindAllInChildren<platform::Line>()) {
            EXPECT_LT(line->points.front().distance(weapon.Muzzle()->Position()), 0.01f) << framesPerSecond;
        }
        platform::DrawList list;
        cases.OnDraw(list);
        ASSERT_EQ(list.particles.billboards.size(), 1u);
        EXPECT_LT(list.particles.billboards.front().position.distance(weapon.CaseEjector()->Position()), 0.01f)
            << framesPerSecond;
    }
}

TEST(QuickAttack, SignalsWhenItWouldHitAndAgainAfterACooldown) {
    ShownMatch shown;
    shown.Play(1.5);
    std::vector<bool> received;
    core::Lifetime lifetime;
    shown.Get<players::IPlayerBusSubscriber>().Subscribe<weapons::QuickAttackSignal>(
        lifetime, [&](const weapons::QuickAttackSignal& signal) { received.push_back(signal.CanHit); });
    QuickAttackController quick(shown.Get<players::IPlayerBus>(), shown.Get<weapons::IWeaponDatabase>(),
                                shown.Get<weapons::IPlayerWeaponHelper>(), shown.Get<players::ICharacterDatabase>(),
                                shown.Get<weapons::IDamageableHelper>(), shown.Get<weapons::WeaponsSettings>(),
                                shown.Get<ILocalPlayerProvider>());
    // The first update reports the initial state, false. Later ones signal only a change, or the
    // end of a cooldown.
    quick.Update(0.1f);
    quick.OnDamageableUnderRay(shown.enemy, shown.self, 0.5f);
    quick.Update(0.1f);
    EXPECT_THAT(received, ElementsAre(false)) << "other players' targets don't matter";
    // 1.1 is out of reach and sends nothing new, while 0.9 is within reach and sends true. The
    // exit that follows belongs to the other player and must not take the target away.
    quick.OnDamageableUnderRay(shown.self, shown.enemy, 1.1f);
    quick.Update(0.1f);
    quick.OnDamageableUnderRay(shown.self, shown.enemy, 0.9f);
    quick.Update(0.1f);
    quick.OnDamageableExitRay(shown.enemy, shown.self);
    quick.Update(0.1f);
    EXPECT_THAT(received, ElementsAre(false, true));
    // The cooldown runs out during the second of the four updates (0.15, 0.05, below 0). The
    // target is still in reach, so true is sent once more, and the remaining updates add nothing.
    quick.SetCooldown(0.15f);
    for (int i = 0; i < 4; ++i) {
        quick.Update(0.1f);
    }
    EXPECT_THAT(received, ElementsAre(false, true, true));
    // Losing the target would be a change to report, but nothing may arrive once the controller is
    // disabled.
    quick.OnDamageableExitRay(shown.self, shown.enemy);
    quick.Disable();
    quick.Update(0.1f);
    EXPECT_EQ(received.size(), 3u);
}

TEST(Attachments, ReplaceTheDefaultPartsOfAWeapon) {
    ShownMatch shown;
    platform::SceneObject& rifle = shown.host.Tree().Add("Rifle");
    platform::BuildWeapon(rifle, "Weapon.Spearhead");
    // Lists the part in each slot in a fixed order, with an empty name for a slot that has none,
    // such as the laser of the default rifle.
    const auto parts = [&] {
        std::vector<std::string> names;
        for (const char* slot : {"Optic", "Ammunition", "Muzzle", "Laser"}) {
            const platform::SceneObject* part = platform::FindWeaponPart(rifle, slot);
            names.push_back(part ? part->Name() : "");
        }
        return names;
    };
    EXPECT_THAT(parts(), ElementsAre("Sight", "Magazine", "Tip", ""));
    const auto& applicator = shown.Get<shell::IWeaponAttachmentsViewApplicator>();
    using inventory::AttachmentId;
    applicator.ApplyAttachments(rifle, {AttachmentId("Spearhead.Optic.Holo"), AttachmentId("Spearhead.Laser.Red"),
                                        AttachmentId("Spearhead.Muzzle.Brake")});
    EXPECT_THAT(parts(), ElementsAre("HoloOptic", "Magazine", "BrakeMuzzle", "RedLaser"));
    // Each call replaces the whole set: the sight and the tip return to their defaults because
    // only the drum is listed now.
    applicator.ApplyAttachments(rifle, {AttachmentId("Spearhead.Ammunition.Drum")});
    EXPECT_THAT(parts(), ElementsAre("Sight", "DrumAmmunition", "Tip", ""));
    // Looks the mesh up again each time, as applying attachments may exchange parts of the rifle.
    const auto color = [&] { return rifle.FindAllInChildren<platform::MeshView>()[1]->material.color; };
    const platform::Color own = color();
    applicator.ApplyAttachments(rifle, {AttachmentId("Spearhead.Skin.Ember")});
    EXPECT_NE(color(), own);
    // An attachment that doesn't fit is ignored, but the call still removes the previous skin, so
    // the colour returns to the rifle's own.
    applicator.ApplyAttachments(rifle, {AttachmentId("Liberator.Optic.Tactical")});
    EXPECT_EQ(color(), own);
    EXPECT_THAT(parts(), ElementsAre("Sight", "Magazine", "Tip", "")) << "the attachment is for another weapon";
}

} // namespace battle
