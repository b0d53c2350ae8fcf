#pragma once

#include "core/runtime/Lifetime.h"
#include "game/modes/GameModeEvents.h"
#include "match/GameModeHelper.h"
#include "match/host/StandaloneProject.h"

namespace match {

struct StandaloneMatchSettings {
    bool HasLocalPlayer = false; // the first player is controlled by this device's input
};

/// Runs a match without the application, for tests, benchmarks, servers and programs in the terminal. Starts another
/// match when a switch is requested.
class StandaloneMatch : public StandaloneProject, public core::Implements<game::IGameModeSwitcher> {
public:
    using AddBindings = std::function<void(core::Container&)>;

    static constexpr int FramesPerSecond = 60;
    static constexpr float FrameSeconds = 1.0f / FramesPerSecond;

    /// `addBindings` adds the host's bindings to each match, `addToProject` to the project around them.
    explicit StandaloneMatch(const players::MatchInfo& match = DefaultMatch(),
                             const StandaloneMatchSettings& settings = {}, AddBindings addBindings = {},
                             const AddBindings& addToProject = {});
    StandaloneMatch(const StandaloneMatch&) = delete;

    /// Starts a match that a server simulates. All others start by themselves.
    void StartMatch();
    /// Plays one frame. The players spawn in the second one.
    void Frame(float seconds = FrameSeconds);
    /// Plays frames for this many seconds, and calls `watch` after each one.
    template <class F>
    void Play(float seconds, F watch) {
        for (float passed = 0; passed < seconds; passed += FrameSeconds) {
            Frame();
            watch();
        }
    }
    void Play(float seconds) {
        Play(seconds, [] {});
    }
    bool IsOver();

    /// Returns the container of the current match.
    core::Container& Container() { return logic.SceneContainer(); }
    template <class T>
    T& Get() {
        return Container().Get<T>();
    }
    /// Returns the players in the order in which they joined: team by team.
    std::vector<core::EntityId> Players();

    game::EGameplayType GameplayType() const override { return _match.GameplayType; }
    game::EScene CurrentScene() const override { return _match.Scene; }
    game::EGameMode CurrentGameMode() const override { return _match.GameMode; }
    void Subscribe(std::function<void(game::EGameMode)> onLoaded) override { _onLoaded = std::move(onLoaded); }
    void Unsubscribe() override { _onLoaded = nullptr; }
    /// Begins another match in the next frame.
    void SwitchTo(const players::MatchInfo& match);
    /// Begins a match of this mode on the same map.
    void SwitchForLocalRandomScene(game::EGameMode gameMode) override { SwitchForLocal(gameMode, _match.Scene); }
    void SwitchForLocal(game::EGameMode gameMode, game::EScene scene) override {
        SwitchTo(GameModeHelper::GetFirstMatch(gameMode, scene));
    }
    void SwitchForLocalForced(game::EGameMode gameMode, game::EScene scene) override {
        SwitchForLocal(gameMode, scene);
    }

    /// Returns a team deathmatch on the Arena map.
    static players::MatchInfo DefaultMatch() {
        return GameModeHelper::GetFirstMatch(game::EGameMode::Deathmatch, game::EScene::DeathmatchDay);
    }

private:
    void Start();
    void AddPlayers();

    players::MatchInfo _match;
    StandaloneMatchSettings _settings;
    AddBindings _addBindings;
    std::function<void(game::EGameMode)> _onLoaded;
    core::Lifetime _nextMatch;

protected:
    SharedGameLogic logic{container}; // destroyed first, because the match uses the other members until its end
};

} // namespace match
