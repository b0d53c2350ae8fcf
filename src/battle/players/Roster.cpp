/*
 * Fills a match on this device with the local player and bots. Each list begins with the local
 * player, and the bots follow with rising ids. The kinds of bots depend on the mode, the side and
 * the player's wins, while skins come from a shuffled stock. The id counter and that stock outlive
 * a call, so bots created later continue with both.
 */
#include "battle/players/Roster.h"

#include "bots/AiModelDatabase.h"
#include "core/collections/Collections.h"
#include "core/text/Format.h"

namespace battle {

using players::EPlayerTeam;
using players::EPlayerType;
using players::PlayerInfo;

std::vector<PlayerInfo> LocalPlayerInfoFactory::CreatePlayersList() {
    // With a team size of 5, the first list has the local player as id 1, four allies as ids 2 to
    // 5 and five enemies as ids 6 to 10.
    std::vector<PlayerInfo> players{CreateLocalPlayer(EPlayerTeam::Bravo)};
    for (const std::string& kind : PickBotKinds(TeamSize() - 1, true)) {
        players.push_back(CreateBotPlayer(EPlayerTeam::Bravo, kind));
    }
    for (const std::string& kind : PickBotKinds(TeamSize(), false)) {
        players.push_back(CreateBotPlayer(EPlayerTeam::Alpha, kind));
    }
    return players;
}

std::vector<PlayerInfo> SoloDeathmatchLocalPlayerInfoFactory::CreatePlayersList() {
    // With a team size of 10, nine bots join the local player. All are picked as enemies, since
    // nobody has allies here.
    std::vector<PlayerInfo> players{CreateLocalPlayer(EPlayerTeam::None)};
    for (const std::string& kind : PickBotKinds(TeamSize() - 1, false)) {
        players.push_back(CreateBotPlayer(EPlayerTeam::None, kind));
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

std::vector<std::string> LocalPlayerInfoFactory::PickBotKinds(int32_t count, bool isLocalAlly) {
    const int32_t wins = storage::GetPlayerWins(_statistics);
    std::vector<std::string> kinds;
    for (const bots::AiModel* model : GetModelsForWins(_models, _mode.CurrentGameMode(), isLocalAlly, wins)) {
        kinds.push_back(model->Id.TextId::ToText());
    }
    // An empty list would keep the loop below running forever, because no pass could add anything.
    // A count of 0, as for the allies in a team of one, needs no kinds and passes.
    if (kinds.empty() && count > 0) {
        throw core::InvalidOperationError(core::Format("No bot of the mode \"{0}\" can be an {1} after {2} wins!",
                                                       _mode.CurrentGameMode(), isLocalAlly ? "ally" : "enemy", wins));
    }
    std::vector<std::string> picked;
    // Each pass appends a new shuffle of all kinds, cut to the number still missing. With 3 kinds
    // and a count of 7, the passes add 3, 3 and 1.
    while (std::ssize(picked) < count) {
        const std::vector<std::string> next = core::Shuffled(kinds, _random);
        const auto missing = std::min<ptrdiff_t>(count - std::ssize(picked), std::ssize(next));
        picked.insert(picked.end(), next.begin(), next.begin() + missing);
    }
    return picked;
}

PlayerInfo LocalPlayerInfoFactory::CreateBotPlayer(EPlayerTeam team, const std::string& aiId) {
    // An empty id asks for a random kind, which is drawn from the enemies' kinds whatever the
    // team.
    return CreateBotPlayer(team, aiId.empty() ? PickBotKinds(1, false).front() : aiId, GetRandomSkin());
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
    // Refilled only once it has run out, which is what keeps skins from repeating early.
    if (_skins.empty()) {
        const auto& all = _models.GetGameModeSettings(_mode.CurrentGameMode()).Skins;
        for (const players::SkinId& skin : core::Shuffled(all, _random)) {
            if (skin.ToText() != _profile.SkinName()) {
                _skins.push_back(skin.ToText());
            }
        }
    }
    if (_skins.empty()) {
        return _profile.SkinName(); // the mode has no other skin
    }
    const std::string skin = std::move(_skins.back());
    _skins.pop_back();
    return skin;
}

} // namespace battle
