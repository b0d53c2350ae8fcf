#include "server/room/Roster.h"

#include "inventory/ItemsConst.h"
#include "server/Names.h"

namespace server {

using inventory::AbilityData;
using inventory::ItemId;
using players::EPlayerTeam;
using players::PlayerInfo;

PlayerInfo LoadoutValidator::Validate(const PlayerInfo& guest) const {
    const auto& skins = _models.GetGameModeSettings(_mode.CurrentGameMode()).Skins;
    const bool isWorn = std::ranges::find(skins, players::SkinId(guest.Skin)) != skins.end();
    return {.Name = SanitizeName(guest.Name),
            .Type = players::EPlayerType::Remote,
            .Skin = isWorn || skins.empty() ? guest.Skin : skins.front().ToText(),
            .LoadoutInfo = ValidateLoadout(guest.LoadoutInfo)};
}

inventory::PlayerLoadoutInfo LoadoutValidator::ValidateLoadout(const inventory::PlayerLoadoutInfo& submitted) const {
    const inventory::PlayerLoadoutInfo defaults = _defaults.GetBotLoadoutInfo();
    inventory::PlayerLoadoutInfo loadout{.KineticAbility = inventory::ItemsConst::SprintAbility,
                                         .PassiveAbility1 = Passive(submitted.PassiveAbility1),
                                         .PassiveAbility2 = Passive(submitted.PassiveAbility2),
                                         .PrimaryWeapon = Weapon(submitted.PrimaryWeapon, defaults.PrimaryWeapon),
                                         .SecondaryWeapon =
                                             Weapon(submitted.SecondaryWeapon, defaults.SecondaryWeapon)};
    if (loadout.PrimaryWeapon == loadout.SecondaryWeapon) {
        loadout.PrimaryWeapon = defaults.PrimaryWeapon;
        loadout.SecondaryWeapon = defaults.SecondaryWeapon;
    }
    if (const auto& second = loadout.PassiveAbility2;
        second && loadout.PassiveAbility1 && loadout.PassiveAbility1->AbilityId == second->AbilityId) {
        loadout.PassiveAbility2.reset();
    }
    if (const auto& active = submitted.ActiveAbility) {
        const inventory::AbilityItem* row = _abilities.GetAbility(active->AbilityId, active->Level);
        if (row && row->IsEnabled && !inventory::ItemsConst::IsKinetic(active->AbilityId)) {
            loadout.ActiveAbility = active;
        }
    }
    PickWeapons(loadout, _mode.WeaponPickMode());
    for (const ItemId& weapon : {loadout.PrimaryWeapon, loadout.SecondaryWeapon}) {
        if (!weapon.IsNull()) {
            loadout.WeaponAttachments.Set(weapon, Parts(weapon, submitted));
            const weapons::WeaponUpgradesModel* model = _upgrades.TryGet(weapon);
            const int32_t highest = model ? static_cast<int32_t>(model->Upgrades().size()) : 0;
            loadout.WeaponUpgrades.Set(weapon, std::clamp(submitted.GetWeaponUpgradeLevel(weapon), 0, highest));
        }
    }
    return loadout;
}

ItemId LoadoutValidator::Weapon(const ItemId& submitted, const ItemId& other) const {
    const inventory::WeaponItem* row = _weapons.TryGet(submitted);
    return row && row->IsEnabled ? submitted : other;
}

std::vector<inventory::AttachmentId> LoadoutValidator::Parts(const ItemId& weapon,
                                                             const inventory::PlayerLoadoutInfo& submitted) const {
    std::vector<inventory::AttachmentId> parts;
    std::vector<inventory::EAttachmentType> types; // at most one attachment of each type
    const auto* wanted = submitted.WeaponAttachments.Find(weapon);
    if (!wanted) {
        return parts;
    }
    for (const inventory::AttachmentId& id : *wanted) {
        const inventory::AttachmentItem* part = _attachments.TryGet(id);
        if (part && part->AttachesTo == weapon && std::ranges::find(types, part->Type) == types.end()) {
            parts.push_back(id);
            types.push_back(part->Type);
        }
    }
    return parts;
}

std::optional<AbilityData> LoadoutValidator::Passive(const std::optional<AbilityData>& submitted) const {
    const auto* row = submitted ? _passives.GetPassiveAbility(submitted->AbilityId, submitted->Level) : nullptr;
    return row && row->IsEnabled && !row->IsHidden ? submitted : std::nullopt;
}

std::vector<PlayerInfo> OnlineRoster::CreatePlayersList() {
    const players::PlayersTeamSettings& teams = _mode.CommonSettings().PlayersTeamSettings;
    const bool areOnOneTeam = FitOnOneTeam(std::ssize(_guests.players), teams);
    std::vector<PlayerInfo> players;
    for (const PlayerInfo& guest : _guests.players) {
        PlayerInfo& player = players.emplace_back(_validator.Validate(guest));
        player.Id = ++_lastId;
        player.Team = teams.Teams[areOnOneTeam ? 0 : (players.size() - 1) % teams.Teams.size()];
    }
    for (const EPlayerTeam team : teams.Teams) {
        while (std::ranges::count(players, team, &PlayerInfo::Team) < teams.TeamSize) {
            players.push_back(CreateBot(team));
        }
    }
    return players;
}

PlayerInfo OnlineRoster::CreateBot(EPlayerTeam team) {
    PlayerInfo bot{.Id = ++_lastId, .Type = players::EPlayerType::Bot, .Team = team};
    _bots.Pick(bot);
    // Otherwise, players might think that a friend has killed them.
    const auto isNamesake = [&](const PlayerInfo& guest) { return SanitizeName(guest.Name) == bot.Name; };
    for (size_t tries = _guests.players.size(); tries > 0 && std::ranges::any_of(_guests.players, isNamesake);
         --tries) {
        bot.Name = _names.GetName();
    }
    // The loadouts sent to clients can't contain armour or consumables, so nobody has them.
    bot.LoadoutInfo.Armor = bot.LoadoutInfo.ConsumableId = {};
    bot.LoadoutInfo.ConsumableCount = 0;
    return bot;
}

PlayerInfo OnlineRoster::CreateBotPlayer(EPlayerTeam team, const std::string& aiId) {
    PlayerInfo bot = CreateBot(team);
    if (!aiId.empty()) {
        bot.AiModel = aiId;
    }
    return bot;
}

PlayerInfo OnlineRoster::CreateBotPlayer(EPlayerTeam team, const std::string& aiId, const std::string& skin) {
    PlayerInfo bot = CreateBotPlayer(team, aiId);
    bot.Skin = skin;
    return bot;
}

} // namespace server
