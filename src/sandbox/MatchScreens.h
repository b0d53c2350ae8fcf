#pragma once

#include "core/entities/EntitiesContext.h"
#include "core/modes/GameModeEvents.h"
#include "match/GameModesConfig.h"
#include "match/Timers.h"
#include "match/standins/ScoreLine.h"
#include "match/states/GameOver.h"
#include "match/states/GameplayStates.h"
#include "platform/scene/SceneTree.h"
#include "players/signals/PlayerListeners.h"
#include "sandbox/Viewpoint.h"
#include "shell/scenes/LoadScreen.h"

namespace sandbox {

/// What to do when the match begins; the time that is left, the score and whose the points are; and at the end who has
/// won.
class Board final : public platform::Component {
public:
    Board(const match::ITimer& timer, const match::ScoreLine& score, core::EntitiesContext& entities,
          const match::IDominationSettings& settings, const match::ICommonSettingsHelper& common,
          const match::IGameplayFsm& fsm, const match::IGameOverController& gameOver,
          const players::IProfileDatabase& profiles)
        : _timer(timer),
          _score(score),
          _entities(entities),
          _settings(settings),
          _common(common),
          _fsm(fsm),
          _gameOver(gameOver),
          _profiles(profiles) {}

    void OnDraw(platform::DrawList& list) override;

private:
    std::string Winner() const;
    void DrawPoints(platform::DrawList& list) const;

    const match::ITimer& _timer;
    const match::ScoreLine& _score;
    core::EntitiesContext& _entities;
    const match::IDominationSettings& _settings;
    const match::ICommonSettingsHelper& _common;
    const match::IGameplayFsm& _fsm;
    const match::IGameOverController& _gameOver;
    const players::IProfileDatabase& _profiles;
};

/// The scene object of all read-outs of one match, which lasts as long as the match. Keeps the eye on the chosen
/// player.
class MatchScreens final : public core::Implements<players::IPlayerAddedListener, core::IDisposable> {
public:
    MatchScreens(platform::SceneTree& tree, Viewpoint& viewpoint)
        : _viewpoint(viewpoint), _object(tree.Add("MatchScreens")) {}

    platform::SceneObject& Object() { return *_object; }
    void OnPlayerAdded(const players::PlayerAddedSignal& signal) override;
    void Dispose() override;

private:
    Viewpoint& _viewpoint;
    platform::Handle<platform::SceneObject> _object;
};

/// Takes the load screen away as soon as everybody is there.
class FirstSight final : public core::Implements<match::IClientGameStartState> {
public:
    explicit FirstSight(shell::ILoadScreenPresenter* loadScreen) : _loadScreen(loadScreen) {}

    void Exit(match::GameplayContext&) override {
        if (_loadScreen) {
            _loadScreen->Hide();
        }
    }

private:
    shell::ILoadScreenPresenter* _loadScreen;
};

/// Shows the result for a while, and then plays the same again, on another map if there is one.
class NextMatch final : public core::Implements<match::IClientGameOverState> {
public:
    NextMatch(core::IGameModeSwitcher& switcher, const match::ICommonSettingsHelper& settings)
        : _switcher(switcher), _settings(settings) {}

    void Enter(match::GameplayContext& context) override;
    bool Update(match::GameplayContext& context, float deltaTime) override;

private:
    core::IGameModeSwitcher& _switcher;
    const match::ICommonSettingsHelper& _settings;
};

} // namespace sandbox
