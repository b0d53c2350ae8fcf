#pragma once

#include "net/replays/GameRecorder.h"
#include "net/session/GameNetworkService.h"

namespace net {

/// Records the updates that a server sends, starting with this player's first full state.
class OnlineRecorder final : public core::Extends<ARecorder> {
public:
    OnlineRecorder(const players::MatchInfo& match, const players::IPlayersInfoDatabase& players,
                   const match::ICommonSettingsHelper& rules, core::ITimeStampProvider& clock,
                   core::EntitiesContext& entities, game::ReplaysSettings& settings, IGameNetworkService& server);

private:
    void OnFullState(const ApplyFirstStateDtoS2C& message);
    void OnState(WorldState state);

    bool _hasWorld = false;             // whether a full state has arrived since connecting
    std::optional<int32_t> _serverTime; // time of the first state, where the recording begins
    int32_t _time = 0;                  // time of the newest state in the recording
};

} // namespace net
