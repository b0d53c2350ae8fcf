/*
 * Checks how abilities and auras look and sound in a running match. Tests trigger an effect either
 * with a bare signal on the player bus or through the abilities controller, and then inspect
 * render layers, overlay materials, effect objects and the names of played sounds. AbilityMatch
 * holds the shared helpers and first waits for the end of spawn protection. Many checks follow a
 * signal without a Play in between, so they also require that the view reacts at once; a Play
 * marks an effect that needs time.
 */
#include "battle/ShownMatch.h"

#include "battle/abilities/HuntAbility.h"
#include "battle/abilities/ShieldAbility.h"
#include "battle/abilities/VfxTemplates.h"
#include "inventory/AbilityControllers.h"
#include "inventory/ItemsConst.h"
#include "physics/PhysTransform.h"
#include "players/auras/Buffs.h"
#include "players/damage/DamageServices.h"
#include "weapons/Weapons.h"

#include <gtest/gtest.h>

namespace battle {

namespace {

using inventory::EAbilityState;

struct AbilityMatch : ShownMatch {
    AbilityMatch() {
        core::SeedProcess(1);
        // With the 0.2 seconds from the base constructor this makes 2.7, which is more than the 2
        // that SetNumbers gives to invulnerability on spawn.
        Play(2.5); // until spawn protection has ended
    }

    core::EntityId Friend() { return match.Players()[1]; }
    // Sends only the signal that reports a new state. The abilities controller is not called, so
    // the test needs neither a selected ability nor charge.
    void Fire(core::EntityId owner, const char* ability, EAbilityState state) {
        Get<players::IPlayerBus>().Fire(inventory::AbilityStateChangedSignal{
            .OwnerId = owner, .AbilityId = inventory::AbilityId(ability), .State = state});
    }
    // Goes through the controller, unlike Fire. The charge is written directly, so that the test
    // need not earn it first.
    void Use(core::EntityId owner, const char* ability) {
        auto& abilities = Get<inventory::IActiveAbilitiesController>();
        abilities.SelectAbility(owner, {inventory::AbilityId(ability), 1});
        Of<players::Character>(owner).AbilityCharge = 100;
        abilities.UseAbility(owner);
    }

    /// Returns the layer of the body and weapon that other players see, or -1 if their parts are on different layers.
    /// Ignores parts on HeldLayer.
    int LayerOf(core::EntityId player) {
        int layer = Of<BodyView>(player).Renderers.front()->Object().Layer();
        const auto check = [&](const platform::SceneObject& object) {
            // Once layer is -1 it stays so: a later part either differs, which gives -1 again, or
            // is on HeldLayer, which keeps the value. Layers Outline, HeldLayer, Outline give
            // Outline, while Outline, 0, Outline give -1.
            layer = object.Layer() == layer || object.Layer() == HeldLayer ? layer : -1;
        };
        for (const auto& renderer : Of<BodyView>(player).Renderers) {
            check(renderer->Object());
        }
        for (const platform::MeshView* renderer : WeaponRenderersOf(Of<BodyView>(player))) {
            check(renderer->Object());
        }
        return layer;
    }
    /// Returns how many parts of the body, and of the weapon, are covered by another material.
    std::pair<size_t, size_t> Coats(core::EntityId player) {
        const auto hasCoat = [](const auto& renderer) { return !renderer->overlayMaterials.empty(); };
        return {std::ranges::count_if(Of<BodyView>(player).Renderers, hasCoat),
                std::ranges::count_if(WeaponRenderersOf(Of<BodyView>(player)), hasCoat)};
    }
};

} // namespace

TEST(Hunt, ShowsLivingEnemiesThroughWallsUntilItHasFadedOut) {
    constexpr int Outline = XRayEffectController::Outline;
    constexpr int Blocker = XRayEffectController::OutlineBlocker;
    AbilityMatch shown;
    auto& xRay = shown.Get<IXRayEffectController>();
    const core::EntityId hidden = shown.match.Players()[7];
    // The buff exempts this enemy from the outline, so the hunt below has to put it on the same
    // layer as a friend.
    shown.Get<players::ICharacterController>().AddBuff(hidden, std::make_shared<players::InvisibleOutlineBuff>());
    shown.Play(0.1);

    shown.Fire(shown.enemy, "Hunt", EAbilityState::Active);
    EXPECT_FALSE(xRay.Enabled()) << "another player's hunt has no effect on this screen";

    shown.Fire(shown.self, "Hunt", EAbilityState::Active);
    shown.Play(0.6);
    EXPECT_GT(xRay.EffectColor().a, 0.5f);
    // Each call starts a new sound and reads the volume that the mixer gives it, so it measures
    // the state of the moment.
    const auto loudness = [&] {
        const platform::Voice voice = shown.Get<shell::ISoundController>().Play(shell::AudioClipEntry{"Tick"});
        return shown.host.AudioMixer().Find(voice)->volume;
    };
    EXPECT_FLOAT_EQ(loudness(), 0.2f) << "other sounds get quieter";
    EXPECT_EQ(shown.LayerOf(shown.enemy), Outline);
    EXPECT_EQ(shown.LayerOf(shown.Friend()), Blocker);
    EXPECT_EQ(shown.LayerOf(hidden), Blocker);
    EXPECT_EQ(shown.Of<BodyView>(shown.self).FpsWeapon->FindInChildren<platform::MeshView>()->Object().Layer(),
              HeldLayer)
        << "weapons in the player's own hands are always in front";

    // Hunting again before the effect has faded out continues the effect.
    shown.Fire(shown.self, "Hunt", EAbilityState::Cooldown);
    // Shorter than the fade-out, which is over within the 0.6 seconds played after the later
    // Cooldown signal.
    shown.Play(0.2);
    shown.Fire(shown.self, "Hunt", EAbilityState::Active);
    // Long enough for the earlier fade-out to finish if it had not been cancelled, which would
    // switch the effect off.
    shown.Play(1);
    EXPECT_TRUE(xRay.Enabled());
    EXPECT_EQ(shown.LayerOf(shown.enemy), Outline);

    shown.Get<players::IDamageController>().AddDamage(shown.enemy, {.Dealer = shown.self, .Amount = 9999});
    shown.Play(0.1);
    // Looks at one part directly, because LayerOf could return -1 for mixed layers and so pass
    // although this part is still outlined.
    EXPECT_NE(shown.Of<BodyView>(shown.enemy).Renderers.front()->Object().Layer(), Outline);
    // Keep the camera away from all players.
    shown.Play(6, [&] { shown.Get<IMainCameraProvider>().Get().Object().SetPosition({0, -50, 0}); });
    ASSERT_TRUE(IsAlive(shown.Of<players::Character>(shown.enemy)));
    EXPECT_EQ(shown.LayerOf(shown.enemy), Outline) << "the enemy has respawned";

    shown.Fire(shown.self, "Hunt", EAbilityState::Cooldown);
    shown.Play(0.6);
    EXPECT_FALSE(xRay.Enabled());
    EXPECT_EQ(shown.LayerOf(shown.Friend()), 0);
    EXPECT_FLOAT_EQ(loudness(), 1);
    EXPECT_EQ(shown.LayerOf(shown.self), 0) << "including parts that are hidden in first person";

    shown.Use(shown.self, "Hunt");
    ASSERT_TRUE(xRay.Enabled());
    shown.Get<inventory::IActiveAbilitiesController>().SelectAbility(shown.self, {inventory::AbilityId("Shield"), 1});
    shown.Play(0.6);
    EXPECT_FALSE(xRay.Enabled()) << "selecting another ability ends the hunt";
}

TEST(AuraEffects, LastUntilTheLastAuraEndsAndCoverNewWeapons) {
    AbilityMatch shown;
    const auto fire = [&](const char* aura, bool isActive) {
        shown.Get<players::IPlayerBus>().Fire(
            players::AuraStateChangeSignal{shown.enemy, players::AuraId(aura), isActive});
    };
    const auto none = std::pair<size_t, size_t>();
    ASSERT_EQ(shown.Coats(shown.enemy), none);
    // Rage alone leaves the materials as they are, whereas the two auras after it cover the body
    // and the weapon.
    fire("Rage", true);
    EXPECT_EQ(shown.Coats(shown.enemy), none);
    fire("Durability", true);
    fire("InvulnerabilityOnSpawn", true);
    const auto all = shown.Coats(shown.enemy);
    EXPECT_GT(all.first, 10u);
    EXPECT_GT(all.second, 0u);

    const inventory::ItemId first = shown.Of<weapons::Weapon>(shown.enemy).WeaponId;
    // The switch takes time. Afterwards the new weapon must have its coat, although no aura signal
    // has been sent again.
    shown.Get<players::IPlayerInputHandler>().SetInputCommand(shown.enemy, players::EInputCommand::ChangeWeapon);
    shown.Play(1.5);
    ASSERT_NE(shown.Of<weapons::Weapon>(shown.enemy).WeaponId, first);
    EXPECT_GT(shown.Coats(shown.enemy).second, 0u);

    fire("InvulnerabilityOnSpawn", false);
    // The repeated end must not count against Durability: a plain counter would go from 2 to 0 and
    // remove the coat too early.
    fire("InvulnerabilityOnSpawn", false);
    EXPECT_EQ(shown.Coats(shown.enemy).first, all.first) << "the other aura is still active";
    fire("Durability", false);
    EXPECT_EQ(shown.Coats(shown.enemy), none);

    shown.Get<players::IPlayerBus>().Fire(
        players::AuraStateChangeSignal{shown.self, players::AuraId("Durability"), true});
    EXPECT_EQ(shown.Coats(shown.self).second, WeaponRenderersOf(shown.Of<BodyView>(shown.self)).size())
        << "the weapon glows in both first and third person";
}

TEST(Shield, IsVisibleAndPlaysASoundForHitsFromTheFront) {
    AbilityMatch shown;
    shown.Place(shown.enemy, {22, 0, -35}); // facing +z
    shown.Use(shown.enemy, "Shield");
    const auto* chest = shown.Of<BodyView>(shown.enemy).AttachPointsView->GetTransform(EAttachPointKeys::BodyCenter);
    ASSERT_TRUE(chest->FindInChildren<ShieldVfxBehaviour>());

    shown.Get<IMainCameraProvider>().Get().Object().SetPosition({22, 1, -41});
    std::vector<std::string> played;
    core::Lifetime subscriptions;
    shown.Get<shell::ISoundController>().OnDebugSoundPlay.Subscribe(
        subscriptions, [&](const shell::DebugSoundData& sound) { played.push_back(sound.ClipName); });
    // Hands a contact directly to the handler and counts the impact sounds it causes at once. The
    // target stands at z -35 and faces +z, so an origin at z -30 is 5 units in front of it and one
    // at -40 is 5 units behind. The hit point is the same in each call, so only the origin and the
    // dealer make a difference.
    const auto blast = [&](core::EntityId dealer, const core::Vector3& origin) {
        played.clear();
        const weapons::ExplosionContactData contact{
            .DealerId = dealer, .TargetId = shown.enemy, .Origin = origin, .HitInfo = {.point = {22, 1, -34.5f}}};
        shown.Get<ShieldAbilityContactHandler>().OnProcessContact(contact);
        return std::ranges::count_if(played, [](const std::string& clip) { return clip.starts_with("ShieldImpact"); });
    };
    EXPECT_EQ(blast(shown.self, {22, 1, -30}), 1);
    EXPECT_EQ(blast(shown.self, {22, 1, -40}), 0) << "the hit comes from behind";
    EXPECT_EQ(blast(shown.match.Players()[6], {22, 1, -30}), 0) << "the hit comes from a friend";

    shown.Get<inventory::IActiveAbilitiesController>().DeactivateAbility(shown.enemy);
    shown.Play(0.3);
    EXPECT_TRUE(chest->FindInChildren<ShieldVfxBehaviour>()) << "the shield dissolves gradually";
    shown.Play(0.5);
    EXPECT_FALSE(chest->FindInChildren<ShieldVfxBehaviour>());
}

TEST(Berserk, MakesWeaponsGlowAndPlaysSoundsForAllPlayers) {
    AbilityMatch shown;
    std::vector<std::string> played;
    core::Lifetime subscriptions;
    shown.Get<shell::ISoundController>().OnDebugSoundPlay.Subscribe(subscriptions,
                                                                    [&](const shell::DebugSoundData& sound) {
                                                                        // Other sounds of the match may play meanwhile, so
                                                                        // only names with this prefix are recorded.
                                                                        if (sound.ClipName.starts_with("Berserk")) {
                                                                            played.push_back(sound.ClipName);
                                                                        }
                                                                    });
    for (const core::EntityId player : {shown.self, shown.enemy}) {
        played.clear();
        shown.Fire(player, "Berserk", EAbilityState::Active);
        EXPECT_GT(shown.Coats(player).second, 0u);
        shown.Fire(player, "Berserk", EAbilityState::Cooldown);
        EXPECT_EQ(shown.Coats(player).second, 0u);
        // The exact list also shows that each sound plays once and in this order, for the local
        // player as for an enemy.
        EXPECT_EQ(played, (std::vector<std::string>{"Berserk", "BerserkOff"}));
    }
}

TEST(Jetpack, ShowsFlamesOnlyWhileFlying) {
    AbilityMatch shown;
    const auto* flame =
        shown.Of<BodyView>(shown.enemy).BodyObject->FindInChildren("Jet")->Find<platform::ParticleSystem>();
    ASSERT_TRUE(flame);
    EXPECT_FALSE(flame->IsAlive());
    shown.Get<players::IPlayerBus>().Fire(players::PlayerJetpackStateChangeSignal{shown.enemy, true});
    // Gives the particle system time to emit.
    shown.Play(0.2);
    EXPECT_TRUE(flame->IsAlive());
    shown.Get<players::IPlayerBus>().Fire(players::PlayerJetpackStateChangeSignal{shown.enemy, false});
    // No frame passes after the signal, so the flames have to vanish at once instead of burning
    // out.
    EXPECT_FALSE(flame->IsAlive());
}

} // namespace battle
