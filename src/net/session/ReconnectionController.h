#pragma once

#include "game/modes/GameModeEvents.h"
#include "game/online/Reconnection.h"
#include "net/session/MatchInquiry.h"
#include "net/session/NetworkGameCreator.h"

namespace net {

/// Calls until somebody answers, as long as a match can last, or until its queue says that it is no more. Who answers
/// and hangs up again and again is called one time less than the settings say; so is who has never let the player into
/// a match.
class ReconnectionController final : public core::Implements<game::IReconnectionController> {
public:
    /// Without a switcher there is no menu to leave for, and without an inquiry no queue is asked.
    ReconnectionController(NetworkGameCreator& creator, const game::NetworkSettings& settings,
                           game::IGameModeSwitcher* switcher, MatchInquiry* inquiry);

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
    bool MayCall();
    void Fail();

    NetworkGameCreator& _creator;
    const game::NetworkSettings& _settings;
    game::IGameModeSwitcher* _switcher;
    MatchInquiry* _inquiry;
    int32_t _attempts = 0;
    int32_t _unanswered = 0;  // calls in a row
    bool _isAnswered = false; // the last one
    bool _isGone = false;     // as the queue says
    bool _isQueueSilent = false;
    bool _isGivenUp = false;
    bool _isMatchOver = false;
    core::Event<bool> _statusChanged;
    core::Event<> _disconnected;
    core::Lifetime _lifetime;
};

} // namespace net
