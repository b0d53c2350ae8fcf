#pragma once

#include "net/replays/GameRecorder.h"
#include "net/session/GameNetworkService.h"

namespace net {

/// Keeps what a server tells of its match, from this player's first full state on.
class OnlineRecorder final : public core::Extends<ARecorder> {
public:
    OnlineRecorder(const players::MatchInfo& match, const players::IPlayersInfoDatabase& players,
                   const match::ICommonSettingsHelper& rules, core::ITimeStampProvider& clock,
                   core::EntitiesContext& entities, game::ReplaysSettings& settings, IGameNetworkService& server);

private:
    void OnFullState(const ApplyFirstStateDtoS2C& message);
    void OnState(WorldState state);

    bool _hasWorld = false;             // since the line stands
    std::optional<int32_t> _serverTime; // of the first state: the recording begins there
    int32_t _time = 0;                  // of the newest state, in the recording
};

} // namespace net
