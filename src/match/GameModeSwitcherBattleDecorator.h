#pragma once

#include "core/mediation/EngineEvents.h"
#include "core/modes/GameModeEvents.h"
#include "match/GameplaySignals.h"

namespace match {

/// Lets a match hear that it is left, before anything of it ends. Where the switch is refused, the match goes on, and
/// hears nothing.
class GameModeSwitcherBattleDecorator final : public core::Implements<core::IGameModeSwitcher> {
public:
    GameModeSwitcherBattleDecorator(core::IGameModeSwitcher& decorated, IGameplayBus& bus,
                                    const core::IEngineEventBlocker* scenes)
        : _decorated(decorated), _bus(bus), _scenes(scenes) {}

    core::EGameplayType GameplayType() const override { return _decorated.GameplayType(); }
    core::EScene CurrentScene() const override { return _decorated.CurrentScene(); }
    core::EGameMode CurrentGameMode() const override { return _decorated.CurrentGameMode(); }
    void Subscribe(std::function<void(core::EGameMode)> onLoaded) override {
        _decorated.Subscribe(std::move(onLoaded));
    }
    void Unsubscribe() override { _decorated.Unsubscribe(); }

    void SwitchForLocalRandomScene(core::EGameMode gameMode) override {
        Leave([&] { _decorated.SwitchForLocalRandomScene(gameMode); });
    }
    void SwitchForLocal(core::EGameMode gameMode, core::EScene scene) override {
        Leave([&] { _decorated.SwitchForLocal(gameMode, scene); });
    }
    void SwitchForLocalForced(core::EGameMode gameMode, core::EScene scene) override {
        Leave([&] { _decorated.SwitchForLocalForced(gameMode, scene); });
    }

private:
    /// What is asked for begins to end the match with the next frame.
    template <class F>
    void Leave(F goOn) {
        const bool wasLeaving = IsLeaving();
        goOn();
        if (!_scenes || (!wasLeaving && IsLeaving())) {
            _bus.Fire<GameLeaveSignal>();
        }
    }
    bool IsLeaving() const { return _scenes && _scenes->IsEngineEventsBlocked(); }

    core::IGameModeSwitcher& _decorated;
    IGameplayBus& _bus;
    const core::IEngineEventBlocker* _scenes; // null without an application around the match
};

} // namespace match
