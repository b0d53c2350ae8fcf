/*
 * Holds the current choice in plain fields that the getters read, and offers two ways to hear
 * about it. OnSwitch is raised when a choice has been made; the subscribed callback runs when
 * somebody calls TellLoaded, and receives the mode.
 */
#pragma once

#include "core/modes/GameModeEvents.h"
#include "core/runtime/Event.h"

namespace match {

/// What is played, until players choose it in a menu. Whoever plays the matches hears of every choice.
class ModeChoiceStandIn final : public core::Implements<core::IGameModeSwitcher, core::IGameModeSettingsStorage> {
public:
    // These defaults match the Deathmatch row of the table in ChoiceOf, so a match can start
    // before any switch.
    core::EGameplayType Type = core::EGameplayType::Local;
    core::EScene Scene = core::EScene::DeathmatchDay;
    core::EGameMode Mode = core::EGameMode::Deathmatch;
    core::EGameSubMode SubMode = core::EGameSubMode::DeathmatchCore;

    core::Event<> OnSwitch;
    void TellLoaded() const;

    core::EGameplayType GameplayType() const override { return Type; }
    core::EScene CurrentScene() const override { return Scene; }
    core::EGameMode CurrentGameMode() const override { return Mode; }
    // Selected and current mode are the same field: a choice takes effect at once.
    core::EGameMode SelectedGameMode() const override { return Mode; }
    core::EGameSubMode SelectedGameSubMode() const override { return SubMode; }
    // There is room for one callback, so a second subscriber replaces the first.
    void Subscribe(std::function<void(core::EGameMode)> onLoaded) override { _onLoaded = std::move(onLoaded); }
    void Unsubscribe() override { _onLoaded = nullptr; }

    void SwitchForLocalRandomScene(core::EGameMode gameMode) override;
    void SwitchForLocal(core::EGameMode gameMode, core::EScene scene) override;
    void SwitchForLocalForced(core::EGameMode gameMode, core::EScene scene) override {
        SwitchForLocal(gameMode, scene);
    }

private:
    std::function<void(core::EGameMode)> _onLoaded;
};

} // namespace match
