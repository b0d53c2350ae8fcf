#pragma once

#include "bots/AiBehaviourController.h"
#include "bots/AiSettings.h"
#include "bots/navigation/PathFollowing.h"
#include "core/runtime/Scheduler.h"
#include "match/GameplaySignals.h"
#include "players/registry/PlayerInfo.h"
#include "players/signals/PlayerListeners.h"

namespace bots {

/// Starts and stops the AI of bots, individually or all together.
class IAiController {
public:
    virtual ~IAiController() = default;

    /// Whether bots have AI: both the global and the local setting must be on.
    virtual bool AiEnabled() const = 0;
    virtual bool GlobalSettingIsEnabled() const = 0;
    virtual bool LocalIsEnabled() const = 0;
    /// Turns AI on or off for this match and all later ones.
    virtual void SetGlobalSettingIsEnabled(bool isEnabled) = 0;
    /// Turns AI on or off for this match only, e.g. while it is paused.
    virtual void SetLocalIsEnabled(bool isEnabled) = 0;

    virtual void StartAi(core::EntityId bot) = 0;
    /// Stops a bot's AI. The bot forgets the players it has noticed and where it was going.
    virtual void StopAi(core::EntityId bot) = 0;
};

/// Runs the AI of bots from shortly after they spawn until they die, or until shortly after the match has ended.
class AiController final
    : public core::Implements<IAiController, players::IPlayerEnableListener, players::IPlayerDisableListener,
                              players::IPlayerDeadListener, match::IGameOverListener, core::IDisposable> {
public:
    AiController(core::EntitiesContext& entities, AiSettings& settings, AiBehaviourController& behaviours,
                 IPathFollowingSystem& paths, const match::ICommonSettingsHelper& modes,
                 const players::MatchInfo& match, core::Scheduler& scheduler)
        : _entities(entities),
          _settings(settings),
          _behaviours(behaviours),
          _paths(paths),
          _modes(modes),
          _scheduler(scheduler),
          _localIsEnabled(match.GameplayType != game::EGameplayType::Replay) {}

    bool AiEnabled() const override { return _settings.AiEnabled && _localIsEnabled; }
    bool GlobalSettingIsEnabled() const override { return _settings.AiEnabled; }
    bool LocalIsEnabled() const override { return _localIsEnabled; }
    void SetGlobalSettingIsEnabled(bool isEnabled) override { Switch(_settings.AiEnabled, isEnabled); }
    void SetLocalIsEnabled(bool isEnabled) override { Switch(_localIsEnabled, isEnabled); }
    void StartAi(core::EntityId bot) override;
    void StopAi(core::EntityId bot) override;

    void OnPlayerEnable(const players::PlayerEnableSignal& signal) override;
    void OnPlayerDisable(const players::PlayerDisableSignal& signal) override { StopAi(signal.Player.EntityId); }
    void OnPlayerDead(const players::PlayerDeadSignal& signal) override { StopAi(signal.Player.EntityId); }
    void OnGameOver(const match::GameOverSignal& signal) override;
    void Dispose() override { StopAll(); }

private:
    void Switch(bool& value, bool isOn);
    void StopAll();

    core::EntitiesContext& _entities;
    AiSettings& _settings;
    AiBehaviourController& _behaviours;
    IPathFollowingSystem& _paths;
    const match::ICommonSettingsHelper& _modes;
    core::Scheduler& _scheduler;
    // This match's own switch for all AI; off at first in replays, where the recording controls all players.
    bool _localIsEnabled;
    core::Lifetime _lifetime;
};

} // namespace bots
