#include "inventory/AbilityControllers.h"
#include "inventory/Inventory.h"
#include "inventory/ItemsConst.h"
#include "match/DebugCommandHandler.h"
#include "match/Game.h"
#include "match/Timers.h"
#include "players/auras/CharacterAuras.h"
#include "weapons/Grenades.h"
#include "weapons/WeaponsSettings.h"

#include <gtest/gtest.h>

namespace match {

TEST(DebugCommands, ChangePlayersAndTheTimer) {
    Game game;
    DebugCommandHandler handler(game.Container());
    const core::EntityId self = game.Id(0);
    const players::Character& character = game.Of<players::Character>(0);
    const float maxHealth = character.CurrentModel.HealthMaximum;
    const auto act = [&](const DebugCommand& command) {
        handler.Do(command);
        game.Play(0.05f);
    };
    const auto inHand = [&] {
        return game.Get<weapons::IPlayerWeaponHelper>().GetWeapon(self, weapons::EWeaponRequest::Current, true);
    };

    act(SendDamageCommand{self, 30});
    EXPECT_NEAR(character.Health + character.Armor, maxHealth + character.CurrentModel.ArmorMaximum - 30, 1);
    act(FullHealthCommand{self});
    EXPECT_EQ(character.Health, maxHealth);
    game.Get<players::IAuraApplicator>().Apply<players::GodModeAura>(self);
    game.Play(0.05f);
    act(SendDamageCommand{self, 9999});
    EXPECT_TRUE(IsDead(character)) << "despite the invulnerability";
    act(FullHealthCommand{self});
    EXPECT_TRUE(IsAlive(character));
    EXPECT_EQ(character.Health, maxHealth);
    EXPECT_TRUE(game.Of<players::Player>(0).Enabled);

    act(SendDamageCommand{self, maxHealth + character.Armor - 1});
    const float hurt = character.Health;
    act(HealHpCommand{self, 7});
    EXPECT_NEAR(character.Health, hurt + 7, 0.5f);
    act(SetPlayerFatCommand{self});
    EXPECT_GT(character.CurrentModel.HealthMaximum, 1000);
    act(FullAbilityChargeCommand{self});
    EXPECT_EQ(character.AbilityCharge, character.CurrentModel.MaxCharge);

    act(ChangeWeaponCommand{self, inventory::ItemId("Weapon.Spearhead")});
    EXPECT_EQ(inHand()->ItemId.ToText(), "Weapon.Spearhead");
    game.Play(2); // until the weapon has been drawn
    const int32_t rounds = inHand()->MagazineStorage;
    EXPECT_GT(rounds, 0);
    act(AddWeaponAmmoCommand{self, weapons::EWeaponRequest::Current, -10});
    EXPECT_EQ(inHand()->MagazineStorage, rounds - 10);

    act(SetTimerTimeCommand{50});
    EXPECT_NEAR(game.Get<ITimer>().CurrentTime(), 50, 0.1f);
    act(SetTimerStateCommand{false});
    game.Play(1);
    EXPECT_NEAR(game.Get<ITimer>().CurrentTime(), 50, 0.2f);

    act(GiveActiveAbilityCommand{self, inventory::ItemsConst::GrenadeAbility, 3});
    act(FullAbilityChargeCommand{self});
    game.Get<inventory::IActiveAbilitiesController>().UseAbility(self);
    game.Play(1);
    EXPECT_EQ(game.Get<core::EntitiesContext>().Count<weapons::Grenade>(), 1u);
    game.Play(game.Get<weapons::WeaponsSettings>().LifeTime + 1);
    EXPECT_EQ(game.Get<core::EntitiesContext>().Count<weapons::Grenade>(), 0u) << "the grenade has exploded";
}

TEST(DebugCommands, IgnoreMissingPlayersAndDontReviveDeadOnes) {
    Game game;
    DebugCommandHandler handler(game.Container());
    for (const core::EntityId nobody : {core::EntityId(), core::EntityId(-1), core::EntityId(7)}) {
        for (const DebugCommand& command : std::initializer_list<DebugCommand>{
                 ChangeWeaponCommand{nobody, inventory::ItemId("Weapon.Stinger")}, AddWeaponAmmoCommand{nobody},
                 FullHealthCommand{nobody}, FullAbilityChargeCommand{nobody}, SendDamageCommand{nobody, 10},
                 HealHpCommand{nobody, 10}, SetPlayerFatCommand{nobody}}) {
            EXPECT_NO_THROW(handler.Do(command)) << command.index();
        }
    }
    const core::EntityId self = game.Id(0);
    EXPECT_NO_THROW(handler.Do(ChangeWeaponCommand{self, inventory::ItemId("Nothing")}));
    for (const int32_t rounds : {std::numeric_limits<int32_t>::min(), std::numeric_limits<int32_t>::max()}) {
        handler.Do(AddWeaponAmmoCommand{self, weapons::EWeaponRequest::Other, rounds});
    }
    game.Kill(0, 5);
    for (const DebugCommand& command : std::initializer_list<DebugCommand>{
             ChangeWeaponCommand{self, inventory::ItemId("Weapon.Stinger")}, AddWeaponAmmoCommand{self},
             FullAbilityChargeCommand{self}, SendDamageCommand{self, 10}, HealHpCommand{self, 10},
             SetPlayerFatCommand{self}}) {
        handler.Do(command);
        game.Play(0.05f);
        EXPECT_TRUE(IsDead(game.Of<players::Character>(0))) << command.index();
    }
    game.Play(5);
    EXPECT_TRUE(IsAlive(game.Of<players::Character>(0)));
}

} // namespace match
