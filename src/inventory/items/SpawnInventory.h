/*
 * Declares the services that equip players from their loadouts. PlayerInventoryFiller owns the
 * step that creates and removes the inventory component, StartingInventoryFiller reacts to joining
 * and spawning and puts weapons into it, and WeaponFitter then loads and equips each of those
 * weapons. ArmorApplicator works separately, on a character model instead of the inventory. They
 * keep no player data themselves: it is read from the entities and the player infos on each call.
 */
#pragma once

#include "core/entities/EntitiesContext.h"
#include "inventory/Armor.h"
#include "inventory/Inventory.h"
#include "inventory/ItemTables.h"
#include "match/CommonSettings.h"
#include "players/registry/PlayerServices.h"
#include "players/signals/PlayerListeners.h"
#include "weapons/Weapons.h"
#include "weapons/WeaponsSettings.h"

// The items that players have when they spawn.

namespace inventory {

/// Adds an inventory to every new player, and destroys the weapons of players who leave.
class PlayerInventoryFiller final : public core::Implements<players::IPlayerFiller> {
public:
    PlayerInventoryFiller(core::EntitiesContext& entities, IItemsFactory& factory)
        : _entities(entities), _factory(factory) {}

    // The inventory starts without start weapons; StartingInventoryFiller gives those.
    void OnAdded(const players::PlayerAddedSignal& signal) override;
    // Does nothing for a player without an inventory.
    void OnRemoved(const players::PlayerRemovedSignal& signal) override;

private:
    // Held by reference, so the context and the factory must outlive this object.
    core::EntitiesContext& _entities;
    IItemsFactory& _factory;
};

// Adds spare ammunition to a weapon and puts on the attachments that the loadout has for its item
// id.
class WeaponFitter final : public core::Implements<IWeaponFitter> {
public:
    WeaponFitter(const core::EntitiesContext& entities, const players::IPlayersInfoDatabase& infos,
                 const weapons::WeaponsSettings& settings, weapons::IPlayerWeaponHelper& weapons)
        : _entities(entities), _infos(infos), _settings(settings), _weapons(weapons) {}

    // The entity must have a Player component, which leads to the loadout. The weapon is changed
    // in place.
    void Fit(core::EntityId playerId, WeaponInstance& weapon) override;

private:
    const core::EntitiesContext& _entities;
    const players::IPlayersInfoDatabase& _infos;
    const weapons::WeaponsSettings& _settings;
    weapons::IPlayerWeaponHelper& _weapons;
};

/// Gives players the weapons from their loadouts on every spawn. In modes where weapons are found on the map, players
/// only get them when they join, and keep their weapons after death.
class StartingInventoryFiller final
    : public core::Implements<players::IPlayerAddedListener, players::IPlayerEnableListener> {
public:
    StartingInventoryFiller(core::EntitiesContext& entities, const players::IPlayersInfoDatabase& infos,
                            const match::ICommonSettingsHelper& mode, const IItemsDatabase& items,
                            IItemsFactory& factory, IInventoryGiveController& giver,
                            const weapons::IPlayerWeaponHelper& weapons, IWeaponFitter& fitter,
                            IButtGunController& buttGuns)
        : _entities(entities),
          _infos(infos),
          _mode(mode),
          _items(items),
          _factory(factory),
          _giver(giver),
          _weapons(weapons),
          _fitter(fitter),
          _buttGuns(buttGuns) {}

    // Acts only in modes where weapons are found on the map, the very modes that OnPlayerEnable
    // skips, so start weapons come from one of the two and not from both.
    void OnPlayerAdded(const players::PlayerAddedSignal& signal) override;
    // Clears the cells and all counts except currency before giving weapons, so leftovers from the
    // previous life don't take up the cells.
    void OnPlayerEnable(const players::PlayerEnableSignal& signal) override;

private:
    // Expects the player's inventory to exist already. The weapons are given first and fitted
    // second, and the butt gun is renewed at the end.
    void GiveStartWeapons(const players::Player& player);

    core::EntitiesContext& _entities;
    const players::IPlayersInfoDatabase& _infos;
    // Asked on every signal instead of being remembered.
    const match::ICommonSettingsHelper& _mode;
    const IItemsDatabase& _items;
    IItemsFactory& _factory;
    IInventoryGiveController& _giver;
    // Used here just to look weapons up by cell; the fitter is what changes them.
    const weapons::IPlayerWeaponHelper& _weapons;
    IWeaponFitter& _fitter;
    IButtGunController& _buttGuns;
};

// Sets the maximum armour of a character model from the armour item in the loadout.
class ArmorApplicator final : public core::Implements<IArmorApplicator> {
public:
    ArmorApplicator(const players::IPlayersInfoDatabase& infos, const IArmorDatabase& armor)
        : _infos(infos), _armor(armor) {}

    // Leaves the model as it is if the loadout has no armour or the table returns no row for it.
    void ApplyArmor(core::PlayerId playerId, players::CharacterModel& model) override;

private:
    const players::IPlayersInfoDatabase& _infos;
    const IArmorDatabase& _armor;
};

} // namespace inventory
