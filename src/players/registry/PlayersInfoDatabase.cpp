/*
 * Keeps the joining data of participants by id and hands out copies, so a caller changes a stored
 * record only through Set. Add and AddRange pass records through AdjustForReplay, while Set stores
 * its record as given.
 */
#include "players/registry/PlayersInfoDatabase.h"

#include "core/container/Container.h"
#include "core/text/Format.h"

namespace players {

bool IsSimulated(core::Container& match) {
    return !match.Get<MatchInfo>().IsReplicated;
}

std::vector<PlayerInfo> PlayersInfoDatabase::Values() const {
    std::vector<PlayerInfo> values;
    for (const auto& [id, info] : _data) {
        values.push_back(info);
    }
    return values;
}

PlayerInfo PlayersInfoDatabase::Get(core::PlayerId id) const {
    const PlayerInfo* info = _data.Find(id);
    return info ? *info : PlayerInfo{.Id = -1};
}

void PlayersInfoDatabase::Add(core::PlayerId id, const PlayerInfo& info) {
    if (!_data.Has(id)) {
        _data.Add(id, AdjustForReplay(info));
    }
}

void PlayersInfoDatabase::AddRange(std::span<const PlayerInfo> infos) {
    for (const PlayerInfo& info : infos) {
        // Skips the check that Add makes, so a repeated id is left to the dictionary to handle.
        _data.Add(info.Id, AdjustForReplay(info));
    }
}

PlayerInfo PlayersInfoDatabase::AdjustForReplay(PlayerInfo info) const {
    const bool isReplay = _match.GameplayType == game::EGameplayType::Replay;
    // A remote player with an AiModel is stored as a bot in a replay, but stays remote in any
    // other type of match. A remote player without one is left unchanged.
    if (isReplay && info.Type == EPlayerType::Remote && !info.AiModel.empty()) {
        info.Type = EPlayerType::Bot; // only bots have an AiModel, and different rules apply to them
    }
    return info;
}

void PlayersInfoDatabase::Set(core::PlayerId id, const PlayerInfo& info) {
    PlayerInfo* known = _data.Find(id);
    if (!known) {
        throw core::KeyNotFoundError(core::Format("Unregistered player #{0} data rewrite request", id));
    }
    *known = info;
}

} // namespace players
