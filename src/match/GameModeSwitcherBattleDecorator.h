#pragma once

#include "core/modes/GameModeEvents.h"
#include "match/GameplaySignals.h"

namespace match {

/// Lets a match hear that it is left, before anything of it ends.
class GameModeSwitcherBattleDecorator final : public core::Implements<core::IGameModeSwitcher> {
public:
    GameModeSwitcherBattleDecorator(core::IGameModeSwitcher& decorated, IGameplayBus& bus)
        : _decorated(decorated), _bus(bus) {}

    core::EGameplayType GameplayType() const override { return _decorated.GameplayType(); }
    core::EScene CurrentScene() const override { return _decorated.CurrentScene(); }
    core::EGameMode CurrentGameMode() const override { return _decorated.CurrentGameMode(); }
    void Subscribe(std::function<void(core::EGameMode)> onLoaded) override {
        _decorated.Subscribe(std::move(onLoaded));
    }
    void Unsubscribe() override { _decorated.Unsubscribe(); }

    void SwitchForLocalRandomScene(core::EGameMode gameMode) override {
        _bus.Fire<GameLeaveSignal>();
        _decorated.SwitchForLocalRandomScene(gameMode);
    }
    void SwitchForLocal(core::EGameMode gameMode, core::EScene scene) override {
        _bus.Fire<GameLeaveSignal>();
        _decorated.SwitchForLocal(gameMode, scene);
    }
    void SwitchForLocalForced(core::EGameMode gameMode, core::EScene scene) override {
        _bus.Fire<GameLeaveSignal>();
        _decorated.SwitchForLocalForced(gameMode, scene);
    }

private:
    core::IGameModeSwitcher& _decorated;
    IGameplayBus& _bus;
};

} // namespace match
