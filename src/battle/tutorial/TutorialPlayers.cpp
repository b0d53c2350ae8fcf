/*
 * Builds the fixed roster of a tutorial match: the local player on Bravo and three bots on Alpha.
 * The local player's name and skin come from the profile, while each bot draws a random skin from
 * the settings of the tutorial mode. The roster is complete from the start, so both overloads for
 * adding a bot later end in the same exception.
 */
#include "battle/tutorial/TutorialPlayers.h"

#include "core/collections/Collections.h"
#include "inventory/ItemsConst.h"

namespace battle {

using players::EPlayerTeam;
using players::EPlayerType;
using players::PlayerInfo;

std::vector<PlayerInfo> TutorialPlayerInfoFactory::CreatePlayersList() {
    constexpr int32_t OwnId = 7;
    std::vector<PlayerInfo> players{{.Id = OwnId,
                                     .Name = _profile.PlayerNickname(),
                                     .Type = EPlayerType::Local,
                                     .Team = EPlayerTeam::Bravo,
                                     .Skin = _profile.SkinName(),
                                     .LoadoutInfo = {.KineticAbility = inventory::ItemsConst::SprintAbility,
                                                     .PrimaryWeapon = inventory::ItemsConst::Fist}}};
    // Incremented before use, so the bots get the ids 1, 2 and 3. They must stay clear of OwnId: a
    // seventh bot would collide with it.
    int32_t id = 0;
    for (const char* weapon : {"Weapon.MeleeSledgehammer", "Weapon.A45", "Weapon.Stinger"}) {
        const auto& skins = _models.GetGameModeSettings(game::EGameMode::Tutorial).Skins;
        players.push_back({.Id = ++id,
                           .Name = "Bot121",
                           .Type = EPlayerType::Bot,
                           .Team = EPlayerTeam::Alpha,
                           .AiModel = "Rank 1",
                           .Skin = core::RandomElem(skins).ToText(),
                           .LoadoutInfo = {.PrimaryWeapon = inventory::ItemId(weapon),
                                           .SecondaryWeapon = inventory::ItemId(weapon)}});
    }
    return players;
}

PlayerInfo TutorialPlayerInfoFactory::CreateBotPlayer(EPlayerTeam, const std::string&) {
    throw core::InvalidOperationError("Players can't join a tutorial.");
}

// The skin makes no difference, because the call below throws.
PlayerInfo TutorialPlayerInfoFactory::CreateBotPlayer(EPlayerTeam team, const std::string& aiId, const std::string&) {
    return CreateBotPlayer(team, aiId);
}

} // namespace battle
