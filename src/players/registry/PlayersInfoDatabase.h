/*
 * Declares the store for participants' joining data, which is emptied on disposal and depends on
 * the match description when records are added.
 */
#pragma once

#include "core/collections/Dictionary.h"
#include "core/mediation/Lifecycle.h"
#include "players/registry/PlayerServices.h"

namespace players {

class PlayersInfoDatabase final : public core::Implements<IPlayersInfoDatabase, core::IDisposable> {
public:
    explicit PlayersInfoDatabase(const MatchInfo& match) : _match(match) {}

    std::vector<PlayerInfo> Values() const override;
    PlayerInfo Get(core::PlayerId id) const override;
    void Add(core::PlayerId id, const PlayerInfo& info) override;
    void AddRange(std::span<const PlayerInfo> infos) override;
    void Set(core::PlayerId id, const PlayerInfo& info) override;
    void Dispose() override { _data.Clear(); }

private:
    // Takes its argument by value, so the type can be changed without touching the caller's
    // record.
    PlayerInfo AdjustForReplay(PlayerInfo info) const;

    // Read at each addition, not just in the constructor, so the match has to outlive this object.
    const MatchInfo& _match;
    core::Dictionary<core::PlayerId, PlayerInfo> _data;
};

} // namespace players
