#pragma once

#include "game/modes/GameModeEvents.h"
#include "game/online/Reconnection.h"
#include "net/session/NetworkGameCreator.h"

namespace net {

/// After each loss it tries one time less than the settings say.
class ReconnectionController final : public core::Implements<game::IReconnectionController> {
public:
    /// Without a switcher there is no menu to leave for.
    ReconnectionController(NetworkGameCreator& creator, const game::NetworkSettings& settings,
                           game::IGameModeSwitcher* switcher);

    core::Event<bool>& ConnectionStatusChanged() override { return _statusChanged; }
    core::Event<>& ShowDisconnectedMessage() override { return _disconnected; }
    void TryReconnect() override;
    void Exit() override;
    void TestDisconnectCheat() override;

private:
    void OnError(MorvanthNetworkErrors code);
    void Reconnect();
    void Fail();

    NetworkGameCreator& _creator;
    const game::NetworkSettings& _settings;
    game::IGameModeSwitcher* _switcher;
    int32_t _attempts = 0;
    core::Event<bool> _statusChanged;
    core::Event<> _disconnected;
    core::Lifetime _lifetime;
};

} // namespace net
