#pragma once

#include "game/modes/GameModeEvents.h"
#include "game/online/Reconnection.h"
#include "net/session/MatchStatusQuery.h"
#include "net/session/NetworkGameCreator.h"

namespace net {

/// Calls until somebody answers: one time less than the settings say, and as long as a match can last where its queue
/// says that it is still played. Who answers and hangs up again and again is called one time less than the settings
/// say, too. Who hasn't let the player into a match yet, and falls silent, isn't called: there are other matches.
class ReconnectionController final : public core::Implements<game::IReconnectionController> {
public:
    /// The switcher leads to the menu; without one there is none to leave for.
    ReconnectionController(NetworkGameCreator& creator, const game::NetworkSettings& settings,
                           game::IGameModeSwitcher* switcher, MatchStatusQuery& statusQuery);

    core::Event<bool>& ConnectionStatusChanged() override { return _statusChanged; }
    core::Event<>& ShowDisconnectedMessage() override { return _disconnected; }
    bool IsGivenUp() const override { return _isGivenUp; }
    bool IsMatchOver() const override { return _isMatchOver; }
    bool IsServerSilent() const override { return _isQueueSilent && _unanswered > 0; }
    void TryReconnect() override;
    void Exit() override;
    void TestDisconnectCheat() override;

private:
    void OnError(MorvanthNetworkErrors code);
    void Reconnect();
    void OnInquired(bool isPlayed);
    bool MayCall();
    void Fail();

    NetworkGameCreator& _creator;
    const game::NetworkSettings& _settings;
    game::IGameModeSwitcher* _switcher;
    MatchStatusQuery& _statusQuery;
    int32_t _attempts = 0;    // that are left
    int32_t _hangUps = 0;     // in a row, by who answers
    int32_t _unanswered = 0;  // calls in a row
    bool _isAnswered = false; // the last one
    bool _isGone = false;     // as the queue says
    bool _isQueueSilent = false;
    bool _isGivenUp = false;
    bool _isMatchOver = false;
    std::chrono::steady_clock::time_point _called; // last
    core::Event<bool> _statusChanged;
    core::Event<> _disconnected;
    core::Lifetime _lifetime;
};

} // namespace net
