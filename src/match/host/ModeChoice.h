#pragma once

#include "core/modes/GameModeEvents.h"
#include "core/runtime/Event.h"
#include "match/GameModeHelper.h"

namespace match {

/// Says what is played where no application does. Whoever plays the matches hears of every choice.
class ModeChoice final : public core::Implements<core::IGameModeSwitcher, core::IGameModeSettingsStorage> {
public:
    players::MatchInfo Match{.GameMode = core::EGameMode::Deathmatch, .Scene = core::EScene::DeathmatchDay};

    core::Event<> OnSwitch;
    void TellLoaded() const {
        if (_onLoaded) {
            _onLoaded(Match.GameMode);
        }
    }

    core::EGameplayType GameplayType() const override { return Match.GameplayType; }
    core::EScene CurrentScene() const override { return Match.Scene; }
    core::EGameMode CurrentGameMode() const override { return Match.GameMode; }
    core::EGameMode SelectedGameMode() const override { return Match.GameMode; }
    core::EGameSubMode SelectedGameSubMode() const override { return Match.GameSubMode; }
    void SetGameMode(core::EGameMode mode, core::EGameSubMode subMode, int32_t) override {
        Match.GameMode = mode;
        Match.GameSubMode = subMode;
    }
    void Subscribe(std::function<void(core::EGameMode)> onLoaded) override { _onLoaded = std::move(onLoaded); }
    void Unsubscribe() override { _onLoaded = nullptr; }

    /// The map stays.
    void SwitchForLocalRandomScene(core::EGameMode gameMode) override { SwitchForLocal(gameMode, Match.Scene); }
    void SwitchForLocal(core::EGameMode gameMode, core::EScene scene) override {
        Match = GameModeHelper::GetFirstMatch(gameMode, scene);
        OnSwitch();
    }
    void SwitchForLocalForced(core::EGameMode gameMode, core::EScene scene) override {
        SwitchForLocal(gameMode, scene);
    }

private:
    std::function<void(core::EGameMode)> _onLoaded;
};

} // namespace match
