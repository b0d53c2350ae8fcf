#pragma once

#include "core/modes/GameModeEvents.h"
#include "core/modes/SceneInfo.h"
#include "match/GameModeHelper.h"
#include "shell/scenes/SceneSwitch.h"
#include "storage/Analytics.h"

#include <optional>

namespace shell {

/// The one way between the menu and matches. Remembers where the player is, from the request on.
class GameModeSwitcher final : public core::Implements<core::IGameModeSwitcher, IMatchStarter> {
public:
    GameModeSwitcher(const core::IGameModeInfoDatabase& modes, core::IGameModeSettingsStorage& choice,
                     const match::StartingSceneSettings& start, ISceneSwitchService& scenes,
                     storage::IAnalytics& analytics)
        : _modes(modes), _choice(choice), _start(start), _scenes(scenes), _analytics(analytics) {}

    core::EGameMode CurrentGameMode() const override { return _current.GameMode; }
    core::EScene CurrentScene() const override { return _current.Scene; }
    core::EGameplayType GameplayType() const override { return _current.GameplayType; }

    void SwitchTo(const players::MatchInfo& match) override;
    /// Never on the map of the last drawn match, if the mode has another one.
    void SwitchForLocalRandomScene(core::EGameMode gameMode) override;
    void SwitchForLocal(core::EGameMode gameMode, core::EScene scene) override;
    void SwitchForLocalForced(core::EGameMode gameMode, core::EScene scene) override;

    void Subscribe(std::function<void(core::EGameMode)> onLoaded) override { _onLoaded = std::move(onLoaded); }
    void Unsubscribe() override { _onLoaded = nullptr; }

private:
    using Switch = bool (ISceneSwitchService::*)(const players::MatchInfo&, std::function<void()>,
                                                 std::function<void()>);

    std::optional<core::EScene> DrawScene(core::EGameMode gameMode) const;
    /// False when the request was refused.
    bool SwitchBy(Switch way, const players::MatchInfo& match);
    players::MatchInfo MatchOf(core::EGameMode gameMode, core::EScene scene) const;
    void Report(const players::MatchInfo& destination);
    void OnLoaded();
    void LeadBack();

    const core::IGameModeInfoDatabase& _modes;
    core::IGameModeSettingsStorage& _choice;
    const match::StartingSceneSettings& _start;
    ISceneSwitchService& _scenes;
    storage::IAnalytics& _analytics;
    players::MatchInfo _current{.GameMode = core::EGameMode::Initialization};
    std::optional<players::MatchInfo> _lastLoaded;
    core::EScene _lastDrawn = core::EScene::Camp;
    std::function<void(core::EGameMode)> _onLoaded;
};

} // namespace shell
