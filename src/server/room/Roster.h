#pragma once

#include "bots/AiModels.h"
#include "inventory/loadouts/LoadoutProviders.h"
#include "match/BotPicker.h"
#include "players/registry/Roster.h"
#include "weapons/WeaponUpgrades.h"

namespace server {

/// What people bring into a match. They may say anything.
struct Guests {
    std::vector<players::PlayerInfo> players;
};

/// Lets somebody in with what the game knows of what was brought, armed as the mode wants it.
class LoadoutValidator final : public inventory::ALoadoutProvider {
public:
    LoadoutValidator(const inventory::IWeaponItemsDatabase& weapons,
                     const inventory::IAttachmentItemDatabase& attachments,
                     const weapons::IWeaponUpgradesDatabase& upgrades,
                     const inventory::IAbilityItemsDatabase& abilities,
                     const inventory::IPassiveAbilityItemsDatabase& passives,
                     const inventory::IPlayerLoadoutInfoBuilder& usual, const bots::IAiModelDatabase& models,
                     const match::ICommonSettingsHelper& mode, core::INonSyncRandomProvider& random)
        : ALoadoutProvider(weapons, random),
          _weapons(weapons),
          _attachments(attachments),
          _upgrades(upgrades),
          _abilities(abilities),
          _passives(passives),
          _usual(usual),
          _models(models),
          _mode(mode) {}

    /// The name, skin and loadout count. The rest is for the match to say.
    players::PlayerInfo Validate(const players::PlayerInfo& guest) const;

private:
    inventory::PlayerLoadoutInfo Arm(const inventory::PlayerLoadoutInfo& brought) const;
    inventory::ItemId Weapon(const inventory::ItemId& brought, const inventory::ItemId& other) const;
    std::vector<inventory::AttachmentId> Parts(const inventory::ItemId& weapon,
                                               const inventory::PlayerLoadoutInfo& brought) const;
    std::optional<inventory::AbilityData> Passive(const std::optional<inventory::AbilityData>& brought) const;

    const inventory::IWeaponItemsDatabase& _weapons;
    const inventory::IAttachmentItemDatabase& _attachments;
    const weapons::IWeaponUpgradesDatabase& _upgrades;
    const inventory::IAbilityItemsDatabase& _abilities;
    const inventory::IPassiveAbilityItemsDatabase& _passives;
    const inventory::IPlayerLoadoutInfoBuilder& _usual;
    const bots::IAiModelDatabase& _models;
    const match::ICommonSettingsHelper& _mode;
};

/// Whoever comes together stands in one team, against bots, as long as it holds them all. More are shared evenly.
inline bool StandTogether(std::ptrdiff_t people, const players::PlayersTeamSettings& teams) {
    return people <= teams.TeamSize;
}

/// The guests in their order, as 1 and so on, and bots in every free place.
class OnlineRoster final : public core::Implements<players::ILocalPlayerInfoFactory> {
public:
    OnlineRoster(const Guests& guests, const LoadoutValidator& validator, match::IBotPicker& bots,
                 const match::ICommonSettingsHelper& mode)
        : _guests(guests), _validator(validator), _bots(bots), _mode(mode) {}

    std::vector<players::PlayerInfo> CreatePlayersList() override;
    players::PlayerInfo CreateBotPlayer(players::EPlayerTeam team, const std::string& aiId) override;
    players::PlayerInfo CreateBotPlayer(players::EPlayerTeam team, const std::string& aiId,
                                        const std::string& skin) override;

private:
    players::PlayerInfo CreateBot(players::EPlayerTeam team);

    const Guests& _guests;
    const LoadoutValidator& _validator;
    match::IBotPicker& _bots;
    const match::ICommonSettingsHelper& _mode;
    int32_t _lastId = 0;
};

} // namespace server
