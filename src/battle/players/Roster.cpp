#include "battle/players/Roster.h"

#include "bots/AiModelDatabase.h"
#include "core/collections/Collections.h"
#include "core/text/Format.h"

namespace battle {

using players::EPlayerTeam;
using players::EPlayerType;
using players::PlayerInfo;

std::vector<PlayerInfo> LocalPlayerInfoFactory::CreatePlayersList() {
    std::vector<PlayerInfo> players{CreateLocalPlayer(EPlayerTeam::Bravo)};
    for (int32_t i = 1; i < TeamSize(); ++i) {
        players.push_back(CreateBot(EPlayerTeam::Bravo, true));
    }
    for (int32_t i = 0; i < TeamSize(); ++i) {
        players.push_back(CreateBot(EPlayerTeam::Alpha, false));
    }
    return players;
}

std::vector<PlayerInfo> SoloDeathmatchLocalPlayerInfoFactory::CreatePlayersList() {
    std::vector<PlayerInfo> players{CreateLocalPlayer(EPlayerTeam::None)};
    for (int32_t i = 1; i < TeamSize(); ++i) {
        players.push_back(CreateBot(EPlayerTeam::None, false));
    }
    return players;
}

PlayerInfo LocalPlayerInfoFactory::CreateLocalPlayer(EPlayerTeam team) {
    return {.Id = ++_lastId,
            .Name = _profile.PlayerNickname(),
            .Type = EPlayerType::Local,
            .Team = team,
            .Skin = _profile.SkinName(),
            .LoadoutInfo = _loadout.GetLoadoutForLocalPlayer()};
}

PlayerInfo LocalPlayerInfoFactory::CreateBot(EPlayerTeam team, bool isLocalAlly) {
    const int32_t wins = storage::GetPlayerWins(_statistics);
    const auto models = GetModelsForWins(_models, _mode.CurrentGameMode(), isLocalAlly, wins);
    if (models.empty()) {
        throw core::InvalidOperationError(core::Format("No bot of the mode \"{0}\" can be an {1} after {2} wins!",
                                                       _mode.CurrentGameMode(), isLocalAlly ? "ally" : "enemy", wins));
    }
    return CreateBotPlayer(team, core::RandomElem(models, _random)->Id.TextId::ToText());
}

PlayerInfo LocalPlayerInfoFactory::CreateBotPlayer(EPlayerTeam team, const std::string& aiId) {
    return aiId.empty() ? CreateBot(team, false) : CreateBotPlayer(team, aiId, GetRandomSkin());
}

PlayerInfo LocalPlayerInfoFactory::CreateBotPlayer(EPlayerTeam team, const std::string& aiId, const std::string& skin) {
    const bots::AiModel& model = _models.GetModel(bots::AiId(aiId));
    return {.Id = ++_lastId,
            .Name = _names.GetName(),
            .Type = EPlayerType::Bot,
            .Team = team,
            .AiModel = aiId,
            .Skin = skin,
            .LoadoutInfo = _botLoadouts.GetBotLoadoutInfo(model)};
}

std::string LocalPlayerInfoFactory::GetRandomSkin() {
    if (_skins.empty()) {
        const auto& all = _models.GetGameModeSettings(_mode.CurrentGameMode()).Skins;
        for (const players::SkinId& skin : core::Shuffled(all, _random)) {
            if (skin.ToText() != _profile.SkinName()) {
                _skins.push_back(skin.ToText());
            }
        }
    }
    if (_skins.empty()) {
        return _profile.SkinName(); // there is no other
    }
    const std::string skin = std::move(_skins.back());
    _skins.pop_back();
    return skin;
}

} // namespace battle
