/*
 * Fixes the numbers that tests calculate with, so that expected results don't depend on the game's
 * data. The constructor fills the character and the settings; BindTo then binds them to a
 * container and overwrites three weapon rows in the database found there. SetAbility changes
 * ability rows in a similar way, so both need a container that already provides the inventory
 * data.
 */
#pragma once

#include "inventory/ItemsConst.h"
#include "inventory/SharedData.h"
#include "inventory/items/ItemDatabases.h"
#include "match/GameSettings.h"
#include "players/character/CharacterModelDatabase.h"

namespace players {

/// Numbers for matches in tests. They replace those in data/, which designers may change at any time.
struct TestRecords {
    TestRecords() {
        character.HealthMaximum = 100;
        character.AsideMovementSpeed = 55;
        character.StaminaMaximum = 100;
        character.StaminaRegeneration = 10;
        settings._armsSettings.Sheating = 0.35f;
        settings._playerRigidbodySettings.JetpackPower = 50;
        settings._playerRigidbodySettings.ShellOffset = 0.1f;
        settings._playerRigidbodySettings.SlidingStopSpeed = 9;
        settings._gameModesConfig.DeathmatchSettingsList.resize(1);
    }

    /// Binds the records, and changes the weapons that tests use most.
    void BindTo(core::Container& project) {
        using namespace inventory::ItemsConst;
        project.BindInstance(characters);
        project.BindInstance(settings);
        project.BindInstance(reloads);
        struct Numbers {
            inventory::ItemId weapon;
            float fireRate;
            int32_t magazine;
            float reloadSeconds;
            int32_t pellets = 1;
        };
        for (const Numbers& numbers :
             {Numbers{Spearhead, 600, 30, 2.2f}, Numbers{Liberator, 55, 5, 2.8f}, Numbers{Strip, 100, 6, 0.5f, 8}}) {
            auto& weapons = project.Get<inventory::InventoryDatabase>().Weapons;
            // Each listed weapon must have a row, because the search result is used directly. The
            // row is changed in place, so columns not set here keep the database's values.
            auto& row = *std::ranges::find(weapons, numbers.weapon, &inventory::WeaponItem::ParentId);
            row.FireRate = numbers.fireRate;
            row.Magazine = numbers.magazine;
            row.ReloadingAnimationTime = numbers.reloadSeconds;
            row.ReloadingTimeScale = 1;
            row.BulletsInSpread = numbers.pellets;
        }
    }

    CharacterModelDatabaseAssets characters{std::vector<CharacterModel>(1)};
    // Refers to the only element of characters, so it must be declared after that member. A copy
    // of TestRecords would still refer to the element of the original.
    CharacterModel& character = characters.Characters.front();
    match::GameSettings settings;
    inventory::WeaponAnimationDurationDatabaseAsset reloads{{{inventory::ItemsConst::Strip, 0, 0.45f, 0.4f}}};
};

/// Sets the values of an ability's or perk's parameters, in the order of its record.
inline void SetAbility(core::Container& project, const char* id, const std::vector<float>& values) {
    // Takes either list, whatever its row type. Each row with the id gets the values, and an id
    // found in neither list changes nothing, without a message.
    const auto setRows = [&](auto& rows) {
        for (inventory::ABaseAbilityItem& row : rows) {
            if (row.AbilityId.ToText() == id) {
                row.ParameterValues = values;
            }
        }
    };
    auto& abilities = project.Get<inventory::SharedData>();
    setRows(abilities.AbilityItemProvider.Items);
    setRows(abilities.PassiveAbilityItemProvider.Items);
}

} // namespace players
