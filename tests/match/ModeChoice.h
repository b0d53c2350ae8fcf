/*
 * Keeps a test's choice of mode, submode and scene in plain fields and raises an event when a
 * switch is asked for. The switching methods change the fields first and raise OnSwitch last, so a
 * listener already reads the new choice. The listener builds the match and then calls TellLoaded
 * to pass the mode on to the subscriber.
 */
#pragma once

#include "core/modes/GameModeEvents.h"
#include "core/runtime/Event.h"
#include "match/GameModeHelper.h"

namespace match {

/// Says what a test plays. Whoever plays the matches hears of every choice.
class ModeChoice final : public core::Implements<core::IGameModeSwitcher, core::IGameModeSettingsStorage> {
public:
    core::EGameplayType Type = core::EGameplayType::Local;
    core::EScene Scene = core::EScene::DeathmatchDay;
    core::EGameMode Mode = core::EGameMode::Deathmatch;
    core::EGameSubMode SubMode = core::EGameSubMode::DeathmatchCore;

    core::Event<> OnSwitch;
    // Does nothing while nobody is subscribed.
    void TellLoaded() const {
        if (_onLoaded) {
            _onLoaded(Mode);
        }
    }

    core::EGameplayType GameplayType() const override { return Type; }
    core::EScene CurrentScene() const override { return Scene; }
    core::EGameMode CurrentGameMode() const override { return Mode; }
    core::EGameMode SelectedGameMode() const override { return Mode; }
    core::EGameSubMode SelectedGameSubMode() const override { return SubMode; }
    // Changes the choice silently: without OnSwitch no new match is started.
    void SetGameMode(core::EGameMode mode, core::EGameSubMode subMode, int32_t) override {
        Mode = mode;
        SubMode = subMode;
    }
    // There is room for one callback, so a second subscriber replaces the first.
    void Subscribe(std::function<void(core::EGameMode)> onLoaded) override { _onLoaded = std::move(onLoaded); }
    void Unsubscribe() override { _onLoaded = nullptr; }

    /// All tests play on the same map.
    void SwitchForLocalRandomScene(core::EGameMode gameMode) override { SwitchForLocal(gameMode, Scene); }
    void SwitchForLocal(core::EGameMode gameMode, core::EScene scene) override {
        SetGameMode(gameMode, GameModeHelper::GetFirstSubMode(gameMode), 0);
        Scene = scene;
        OnSwitch();
    }
    void SwitchForLocalForced(core::EGameMode gameMode, core::EScene scene) override {
        SwitchForLocal(gameMode, scene);
    }

private:
    std::function<void(core::EGameMode)> _onLoaded;
};

} // namespace match
