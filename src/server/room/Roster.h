#pragma once

#include "bots/AiModels.h"
#include "inventory/loadouts/LoadoutProviders.h"
#include "match/BotPicker.h"
#include "players/registry/Roster.h"
#include "weapons/WeaponUpgrades.h"

namespace server {

/// The players as their clients describe them, not yet validated.
struct Guests {
    std::vector<players::PlayerInfo> players;
};

/// Validates what clients send: keeps only items that exist, and arms players according to the mode.
class LoadoutValidator final : public inventory::ALoadoutProvider {
public:
    LoadoutValidator(const inventory::IWeaponItemsDatabase& weapons,
                     const inventory::IAttachmentItemDatabase& attachments,
                     const weapons::IWeaponUpgradesDatabase& upgrades,
                     const inventory::IAbilityItemsDatabase& abilities,
                     const inventory::IPassiveAbilityItemsDatabase& passives,
                     const inventory::IPlayerLoadoutInfoBuilder& defaults, const bots::IAiModelDatabase& models,
                     const match::ICommonSettingsHelper& mode, core::INonSyncRandomProvider& random)
        : ALoadoutProvider(weapons, random),
          _weapons(weapons),
          _attachments(attachments),
          _upgrades(upgrades),
          _abilities(abilities),
          _passives(passives),
          _defaults(defaults),
          _models(models),
          _mode(mode) {}

    /// Returns the player with a valid name, skin and loadout; the match sets the rest.
    players::PlayerInfo Validate(const players::PlayerInfo& guest) const;

private:
    inventory::PlayerLoadoutInfo ValidateLoadout(const inventory::PlayerLoadoutInfo& submitted) const;
    inventory::ItemId Weapon(const inventory::ItemId& submitted, const inventory::ItemId& other) const;
    std::vector<inventory::AttachmentId> Parts(const inventory::ItemId& weapon,
                                               const inventory::PlayerLoadoutInfo& submitted) const;
    std::optional<inventory::AbilityData> Passive(const std::optional<inventory::AbilityData>& submitted) const;

    const inventory::IWeaponItemsDatabase& _weapons;
    const inventory::IAttachmentItemDatabase& _attachments;
    const weapons::IWeaponUpgradesDatabase& _upgrades;
    const inventory::IAbilityItemsDatabase& _abilities;
    const inventory::IPassiveAbilityItemsDatabase& _passives;
    const inventory::IPlayerLoadoutInfoBuilder& _defaults;
    const bots::IAiModelDatabase& _models;
    const match::ICommonSettingsHelper& _mode;
};

/// Whether this many people fit on one team, and so play together against bots. Otherwise they are spread evenly.
inline bool FitOnOneTeam(std::ptrdiff_t people, const players::PlayersTeamSettings& teams) {
    return people <= teams.TeamSize;
}

/// Creates the players in the order of the guests, with ids starting at 1, and fills the other slots with bots.
class OnlineRoster final : public core::Implements<players::ILocalPlayerInfoFactory> {
public:
    OnlineRoster(const Guests& guests, const LoadoutValidator& validator, match::IBotPicker& bots,
                 bots::IAiNamesProvider& names, const match::ICommonSettingsHelper& mode)
        : _guests(guests), _validator(validator), _bots(bots), _names(names), _mode(mode) {}

    std::vector<players::PlayerInfo> CreatePlayersList() override;
    players::PlayerInfo CreateBotPlayer(players::EPlayerTeam team, const std::string& aiId) override;
    players::PlayerInfo CreateBotPlayer(players::EPlayerTeam team, const std::string& aiId,
                                        const std::string& skin) override;

private:
    players::PlayerInfo CreateBot(players::EPlayerTeam team);

    const Guests& _guests;
    const LoadoutValidator& _validator;
    match::IBotPicker& _bots;
    bots::IAiNamesProvider& _names;
    const match::ICommonSettingsHelper& _mode;
    int32_t _lastId = 0;
};

} // namespace server
