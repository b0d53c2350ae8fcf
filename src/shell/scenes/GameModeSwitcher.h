#pragma once

#include "game/modes/GameModeEvents.h"
#include "game/scenes/SceneInfo.h"
#include "match/GameModeHelper.h"
#include "match/host/NetworkStarter.h"
#include "reports/Analytics.h"
#include "shell/scenes/SceneSwitch.h"

#include <optional>

namespace shell {

/// Switches between the menu and matches. The current mode and scene change as soon as a switch is accepted, not when
/// it is complete.
class GameModeSwitcher final : public core::Implements<game::IGameModeSwitcher, IMatchStarter, match::INetworkStarter> {
public:
    GameModeSwitcher(const game::IGameModeInfoDatabase& modes, const game::IGameModeSettingsStorage& choice,
                     const match::StartingSceneSettings& start, ISceneSwitchService& scenes,
                     reports::IAnalytics& analytics)
        : _modes(modes), _choice(choice), _start(start), _scenes(scenes), _analytics(analytics) {}

    game::EGameMode CurrentGameMode() const override { return _current.GameMode; }
    game::EScene CurrentScene() const override { return _current.Scene; }
    game::EGameplayType GameplayType() const override { return _current.GameplayType; }

    void SwitchTo(const players::MatchInfo& match) override;
    /// Switches to a random map of this mode, but never to the same one twice in a row if there is another.
    void SwitchForLocalRandomScene(game::EGameMode gameMode) override;
    void SwitchForLocal(game::EGameMode gameMode, game::EScene scene) override;
    void SwitchForLocalForced(game::EGameMode gameMode, game::EScene scene) override;

    void SwitchForNetwork(const players::MatchInfo& match, std::function<void()> onLoaded) override;
    void StartMatch() override { OnLoaded(); }

    void Subscribe(std::function<void(game::EGameMode)> onLoaded) override { _onLoaded = std::move(onLoaded); }
    void Unsubscribe() override { _onLoaded = nullptr; }

private:
    using Switch = bool (ISceneSwitchService::*)(const players::MatchInfo&, std::function<void()>,
                                                 std::function<void()>);

    std::optional<game::EScene> PickScene(game::EGameMode gameMode) const;
    /// Returns false if the request was refused.
    bool SwitchUsing(Switch method, const players::MatchInfo& match);
    players::MatchInfo MatchOf(game::EGameMode gameMode, game::EScene scene) const;
    void Report(const players::MatchInfo& destination);
    void OnLoaded();
    void GoBack();

    const game::IGameModeInfoDatabase& _modes;
    const game::IGameModeSettingsStorage& _choice;
    const match::StartingSceneSettings& _start;
    ISceneSwitchService& _scenes;
    reports::IAnalytics& _analytics;
    players::MatchInfo _current{.GameMode = game::EGameMode::Initialization};
    std::optional<players::MatchInfo> _lastLoaded;
    game::EScene _lastPicked = game::AnyMap;
    std::function<void(game::EGameMode)> _onLoaded;
};

} // namespace shell
