/*
 * Keeps one MatchInfo, which the getters read and a switch replaces. A switch raises OnSwitch; its
 * listener builds the match and then calls TellLoaded, which passes the mode to the callback from
 * Subscribe. The current and the selected mode are the same value.
 */
#pragma once

#include "core/runtime/Event.h"
#include "game/modes/GameModeEvents.h"
#include "match/GameModeHelper.h"

namespace match {

/// Says what is played where no application does. Whoever plays the matches hears of every choice.
class ModeChoice final : public core::Implements<game::IGameModeSwitcher, game::IGameModeSettingsStorage> {
public:
    players::MatchInfo Match{.GameMode = game::EGameMode::Deathmatch, .Scene = game::EScene::DeathmatchDay};

    core::Event<> OnSwitch;
    void TellLoaded() const {
        if (_onLoaded) {
            _onLoaded(Match.GameMode);
        }
    }

    game::EGameplayType GameplayType() const override { return Match.GameplayType; }
    game::EScene CurrentScene() const override { return Match.Scene; }
    game::EGameMode CurrentGameMode() const override { return Match.GameMode; }
    game::EGameMode SelectedGameMode() const override { return Match.GameMode; }
    game::EGameSubMode SelectedGameSubMode() const override { return Match.GameSubMode; }
    // Edits the stored match without raising OnSwitch, so it doesn't start another match by
    // itself.
    void SetGameMode(game::EGameMode mode, game::EGameSubMode subMode, int32_t) override {
        Match.GameMode = mode;
        Match.GameSubMode = subMode;
    }
    // There is room for one callback: a second call replaces the first.
    void Subscribe(std::function<void(game::EGameMode)> onLoaded) override { _onLoaded = std::move(onLoaded); }
    void Unsubscribe() override { _onLoaded = nullptr; }

    /// The map stays.
    void SwitchForLocalRandomScene(game::EGameMode gameMode) override { SwitchForLocal(gameMode, Match.Scene); }
    void SwitchForLocal(game::EGameMode gameMode, game::EScene scene) override {
        // Replaced before OnSwitch is raised, so that listeners read the new match. An earlier
        // sub-mode or player list isn't carried over.
        Match = GameModeHelper::GetFirstMatch(gameMode, scene);
        OnSwitch();
    }
    void SwitchForLocalForced(game::EGameMode gameMode, game::EScene scene) override {
        SwitchForLocal(gameMode, scene);
    }

private:
    std::function<void(game::EGameMode)> _onLoaded;
};

} // namespace match
