/*
 * Checks which weapons, abilities, consumables and attachments players and bots receive for each
 * weapon pick mode. Armoury stands in for the sources of the stored loadout and upgrades, and its
 * Draw runs the real provider for either a player or a bot. Tests change Armoury's public fields
 * between draws; the next draw picks up the changes. Draws with random modes are repeated, since a
 * single one would prove little.
 */
#include "bots/AiModelDatabase.h"
#include "bots/BotLoadoutProvider.h"
#include "inventory/Attachments.h"
#include "inventory/ItemsConst.h"
#include "inventory/items/ItemDatabases.h"
#include "match/MatchRules.h"
#include "match/host/StandaloneProject.h"

#include <gtest/gtest.h>
#include <set>

namespace bots {

using namespace inventory;
using namespace inventory::ItemsConst;
using enum EWeaponPickMode;

namespace {

/// A player who has chosen the rifle and the knife, and a bot with an arsenal that the test defines.
struct Armoury : IPlayerLoadoutInfoBuilder, IWeaponUpgradesController {
    // The player's and the bot's stored loadouts are both this one, so a result of Spearhead and
    // CombatKnife shows that a provider kept what was stored.
    Armoury() { stored = {.PrimaryWeapon = Spearhead, .SecondaryWeapon = CombatKnife}; }

    PlayerLoadoutInfo GetPlayerLoadoutInfo() const override { return stored; }
    PlayerLoadoutInfo GetBotLoadoutInfo() const override { return stored; }
    core::Dictionary<ItemId, int32_t> GetAllUpgrades() const override {
        core::Dictionary<ItemId, int32_t> levels;
        // Only the rifle has a level, and 3 differs from the level 2 that a test gives to the
        // bot's arsenal, so the source of a level can be told.
        levels.Set(Spearhead, 3);
        return levels;
    }

    PlayerLoadoutInfo Draw(EWeaponPickMode mode, bool isBot) {
        // Written to rules, from which modes was built; the providers see the mode through modes.
        rules.Common.WeaponPickMode = mode;
        if (!isBot) {
            return LocalPlayerLoadoutProvider(Weapons(), *this, this, modes, random).GetLoadoutForLocalPlayer();
        }
        // Both databases are built anew for each draw, so edits to assets and data between draws
        // take effect.
        const BotArsenalDatabase arsenals(assets);
        const AttachmentItemDatabase attachments(data);
        return BotLoadoutProvider(Weapons(), *this, modes, arsenals, attachments,
                                  project.container.Get<IAbilityItemsDatabase>(), random)
            .GetBotLoadoutInfo(model);
    }
    const IWeaponItemsDatabase& Weapons() { return project.container.Get<IWeaponItemsDatabase>(); }

    match::StandaloneProject project;
    // Must stay above modes, which is initialised from it: members are initialised in the order of
    // declaration.
    match::MatchRules rules;
    const match::CommonSettingsHelper modes{rules};
    PlayerLoadoutInfo stored;
    AiModel model{.Properties = {.ConsumablesPerBattle = 4, .ArsenalId = BotArsenalId("Few")}};
    // The Id has to match the ArsenalId of model above, otherwise the bot wouldn't find its
    // weapons.
    BotArsenalDatabaseAssets assets{{{.Id = BotArsenalId("Few"), .Weapons = {Stinger}}}};
    InventoryDatabase data;
    // Shared by all draws of a test, so that repeated draws continue one random sequence.
    core::RandomProvider random;
};

} // namespace

TEST(Loadouts, WeaponsAreChosenAccordingToThePickMode) {
    Armoury armoury;
    // Counts what a random mode may hand out as a primary weapon; the number of different
    // primaries drawn must reach exactly this.
    const auto guns = std::ranges::count_if(armoury.Weapons().GetItems(), [](const WeaponItem& weapon) {
        return weapon.IsEnabled && weapon.Type != EWeaponType::Melee;
    });
    struct Row {
        EWeaponPickMode mode;
        bool isBot;
        bool hasBlade;
    };
    for (const auto& [mode, isBot, hasBlade] :
         {Row{Random, false, false}, Row{RandomPerTeam, false, false}, Row{RandomAndMelee, false, true},
          Row{Random, true, false}, Row{RandomAndMelee, true, false}}) {
        std::set<std::string> seen;
        for (int i = 0; i < 200; ++i) {
            const PlayerLoadoutInfo loadout = armoury.Draw(mode, isBot);
            const WeaponItem& first = armoury.Weapons().Get(loadout.PrimaryWeapon);
            const WeaponItem& second = armoury.Weapons().Get(loadout.SecondaryWeapon);
            EXPECT_NE(first.Type, EWeaponType::Melee);
            EXPECT_EQ(second.Type == EWeaponType::Melee, hasBlade);
            EXPECT_NE(first.Type, second.Type);
            // The two weapons must differ in both type and distance, so a pair is never two of a
            // kind.
            EXPECT_NE(first.Distance, second.Distance);
            // Bare hands don't count as a weapon, even in the mode that gives a melee weapon.
            EXPECT_NE(loadout.SecondaryWeapon, Fist);
            seen.insert(loadout.PrimaryWeapon.ToText());
        }
        EXPECT_EQ(seen.size(), static_cast<size_t>(guns)) << "every gun is chosen sometimes";
    }
}

TEST(Loadouts, ChosenWeaponsAreKeptUnlessTheModeReplacesThem) {
    Armoury armoury;
    for (const bool isBot : {false, true}) {
        const PlayerLoadoutInfo bare = armoury.Draw(ProcureOnSite, isBot);
        EXPECT_EQ(bare.PrimaryWeapon, Fist);
        EXPECT_TRUE(bare.SecondaryWeapon.IsNull());
        // A mode that the providers don't know must raise an error instead of quietly giving some
        // loadout.
        EXPECT_THROW(armoury.Draw(static_cast<EWeaponPickMode>(6), isBot), core::ArgumentOutOfRangeError);
    }
    const PlayerLoadoutInfo own = armoury.Draw(Loadout, false);
    EXPECT_EQ(own.PrimaryWeapon, Spearhead);
    EXPECT_EQ(own.SecondaryWeapon, CombatKnife);
    // The stored loadout sets no levels; this one comes from GetAllUpgrades.
    EXPECT_EQ(own.GetWeaponUpgradeLevel(Spearhead), 3);

    for (WeaponItem& weapon : armoury.project.container.Get<InventoryDatabase>().Weapons) {
        weapon.IsEnabled = weapon.ParentId == Liberator; // only one kind of weapon is left, so no pair can be drawn
    }
    // When no pair can be drawn, the stored weapons are kept instead of leaving the player with
    // half a loadout.
    EXPECT_EQ(armoury.Draw(Random, false).PrimaryWeapon, Spearhead);
    EXPECT_EQ(armoury.Draw(RandomAndMelee, false).SecondaryWeapon, CombatKnife);

    // The override beats the pick mode: ProcureOnSite gave bare hands above, but now the stored
    // rifle stays. Upgrades are left out, although GetAllUpgrades still reports level 3.
    armoury.stored.DebugLoadoutOverride = true;
    for (const bool isBot : {false, true}) {
        const PlayerLoadoutInfo loadout = armoury.Draw(ProcureOnSite, isBot);
        EXPECT_EQ(loadout.PrimaryWeapon, Spearhead);
        EXPECT_TRUE(loadout.WeaponUpgrades.IsEmpty());
    }
}

TEST(Loadouts, BotsUseTheirArsenals) {
    Armoury armoury;
    PlayerLoadoutInfo loadout = armoury.Draw(Loadout, true);
    EXPECT_EQ(loadout.PrimaryWeapon, Stinger);
    EXPECT_TRUE(loadout.SecondaryWeapon.IsNull()) << "the arsenal has no other weapon";
    EXPECT_TRUE(loadout.ConsumableId.IsNull());
    EXPECT_TRUE(loadout.Armor.IsNull());
    // The model can sprint unless told otherwise, so the ability comes without being listed in the
    // arsenal.
    EXPECT_EQ(loadout.KineticAbility, SprintAbility);

    const AbilityId agility("Passive.Agility");
    const AbilityId hunt("Hunt");
    // Lists exactly two weapons and equal minimum and maximum levels, so that chance can affect
    // nothing but the order of the weapons.
    armoury.assets.Models = {{.Id = BotArsenalId("Few"),
                              .Weapons = {Stinger, A45},
                              .WeaponsUpgradeLevel = 2,
                              .Abilities = {hunt},
                              .MinAbilityLevel = 3,
                              .MaxAbilityLevel = 3,
                              .PassiveAbilities = {agility},
                              .PassiveAbilitiesLevel = 1,
                              .Consumables = {Battery},
                              .Armors = {Armor}}};
    armoury.model.Properties.CanSprint = false;
    loadout = armoury.Draw(Loadout, true);
    // Either weapon may come first, hence the comparison as sets.
    EXPECT_EQ((std::set{loadout.PrimaryWeapon.ToText(), loadout.SecondaryWeapon.ToText()}),
              (std::set{Stinger.ToText(), A45.ToText()}));
    EXPECT_EQ(loadout.GetWeaponUpgradeLevel(A45), 2);
    EXPECT_EQ(loadout.ActiveAbility->ToText(), "Hunt [3]");
    EXPECT_EQ(loadout.PassiveAbility1->ToText(), "Passive.Agility [1]");
    // The arsenal has one passive ability, so the second slot exists but holds a null id.
    EXPECT_TRUE(loadout.PassiveAbility2->AbilityId.IsNull());
    EXPECT_EQ(loadout.ConsumableId, Battery);
    // The count comes from ConsumablesPerBattle of the model, not from the arsenal.
    EXPECT_EQ(loadout.ConsumableCount, 4);
    EXPECT_EQ(loadout.Armor, Armor);
    EXPECT_TRUE(loadout.KineticAbility.IsNull());

    // Without an arsenal the bot falls back to the stored loadout and gets no active ability. The
    // rifle still has an entry for attachments, which is empty.
    armoury.model.Properties.ArsenalId = {};
    loadout = armoury.Draw(Loadout, true);
    EXPECT_EQ(loadout.PrimaryWeapon, Spearhead);
    EXPECT_TRUE(loadout.WeaponAttachments.At(Spearhead).empty());
    EXPECT_FALSE(loadout.ActiveAbility);
}

TEST(Loadouts, BotsGetTheRarestAllowedAttachments) {
    using enum ERarity;
    Armoury armoury;
    // Everything attaches to Stinger, the only weapon in the arsenal and thus the one the bot is
    // sure to carry.
    const auto add = [&](const char* id, EAttachmentType type, ERarity rarity) {
        armoury.data.Attachments.push_back(
            {.AttachmentId = AttachmentId(id), .Type = type, .AttachesTo = Stinger, .Rarity = rarity});
    };
    add("Stinger.Muzzle.A", EAttachmentType::Muzzle, Common);
    add("Stinger.Muzzle.B", EAttachmentType::Muzzle, Epic);
    add("Stinger.Optic.A", EAttachmentType::Optic, Epic);
    add("Stinger.Ammunition.A", EAttachmentType::Ammunition, Common);
    add("Stinger.Ammunition.B", EAttachmentType::Ammunition, Rare);
    struct Row {
        ERarity rarest;
        int32_t min;
        int32_t max;
        std::set<std::string> expected;
    };
    for (const Row& row :
         {Row{Rare, 9, 9, {"Stinger.Muzzle.A", "Stinger.Ammunition.B"}},
          Row{None, 9, 9, {"Stinger.Muzzle.A", "Stinger.Ammunition.A"}},
          Row{Epic, 9, 9, {"Stinger.Muzzle.B", "Stinger.Optic.A", "Stinger.Ammunition.B"}}, Row{Epic, 0, 0, {}}}) {
        // Refers to the arsenal inside armoury, so the settings below reach the database that Draw
        // builds.
        BotArsenalModel& arsenal = armoury.assets.Models.front();
        arsenal.ModulesRarity = row.rarest;
        arsenal.MinModules = row.min;
        arsenal.MaxModules = row.max;
        std::set<std::string> ids;
        const PlayerLoadoutInfo loadout = armoury.Draw(Loadout, true);
        // At needs an entry for Stinger even when no attachments are given, as in the last row.
        for (const AttachmentId& id : loadout.WeaponAttachments.At(Stinger)) {
            ids.insert(id.ToText());
        }
        EXPECT_EQ(ids, row.expected) << core::EnumName(row.rarest);
    }
}

} // namespace bots
