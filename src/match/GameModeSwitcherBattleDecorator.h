#pragma once

#include "core/mediation/EngineEvents.h"
#include "game/modes/GameModeEvents.h"
#include "match/GameplaySignals.h"

namespace match {

/// Notifies a match when the player leaves it for another match or for the menu, before any of it is destroyed. If the
/// switch is refused, the match continues without a notification.
class MatchExit {
public:
    MatchExit(IGameplayBus& bus, const core::IEngineEventBlocker* scenes) : _bus(bus), _scenes(scenes) {}

    /// Calls `requestSwitch`, and notifies the match if that starts a switch. The match begins to end in the next
    /// frame.
    template <class F>
    void Leave(F requestSwitch) {
        const bool wasLeaving = IsLeaving();
        requestSwitch();
        if (!_scenes || (!wasLeaving && IsLeaving())) {
            _bus.Fire<GameLeaveSignal>();
        }
    }

private:
    bool IsLeaving() const { return _scenes && _scenes->IsEngineEventsBlocked(); }

    IGameplayBus& _bus;
    const core::IEngineEventBlocker* _scenes; // null if the match runs without the application, as in StandaloneMatch
};

/// The mode switcher inside a match. Notifies the match when a switch ends it.
class GameModeSwitcherBattleDecorator final : public core::Implements<game::IGameModeSwitcher> {
public:
    GameModeSwitcherBattleDecorator(game::IGameModeSwitcher& decorated, IGameplayBus& bus,
                                    const core::IEngineEventBlocker* scenes)
        : _decorated(decorated), _exit(bus, scenes) {}

    game::EGameplayType GameplayType() const override { return _decorated.GameplayType(); }
    game::EScene CurrentScene() const override { return _decorated.CurrentScene(); }
    game::EGameMode CurrentGameMode() const override { return _decorated.CurrentGameMode(); }
    void Subscribe(std::function<void(game::EGameMode)> onLoaded) override {
        _decorated.Subscribe(std::move(onLoaded));
    }
    void Unsubscribe() override { _decorated.Unsubscribe(); }

    void SwitchForLocalRandomScene(game::EGameMode gameMode) override {
        _exit.Leave([&] { _decorated.SwitchForLocalRandomScene(gameMode); });
    }
    void SwitchForLocal(game::EGameMode gameMode, game::EScene scene) override {
        _exit.Leave([&] { _decorated.SwitchForLocal(gameMode, scene); });
    }
    void SwitchForLocalForced(game::EGameMode gameMode, game::EScene scene) override {
        _exit.Leave([&] { _decorated.SwitchForLocalForced(gameMode, scene); });
    }

private:
    game::IGameModeSwitcher& _decorated;
    MatchExit _exit;
};

} // namespace match
