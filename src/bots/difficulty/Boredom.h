#pragma once

#include "bots/AiComponentHelper.h"
#include "bots/AiSettings.h"
#include "bots/Autopilot.h"
#include "core/mediation/Updatables.h"
#include "core/time/TimestampProvider.h"
#include "players/auras/IAuraApplicator.h"
#include "players/signals/PlayerListeners.h"

// Sends bots to people whom no bot is attacking.

namespace bots {

struct BoredomInfo {
    core::EntityId Player;
    bool Bored = false;
    float TimeBecameBoring = 0; // game time in seconds; 0 while the player isn't bored
};

/// Checks regularly which people on the map aren't the target of any bot.
class BoredomDetectionController final
    : public core::Implements<core::IUpdatable, players::IPlayerEnableListener, players::IPlayerDisableListener,
                              players::IPlayerDeadListener, players::IPlayerRemovedListener> {
public:
    BoredomDetectionController(core::EntitiesContext& entities, const AiSettings& settings,
                               const core::ITimeProvider& clock)
        : _entities(entities), _settings(settings), _clock(clock) {}

    const core::Dictionary<core::EntityId, BoredomInfo>& GetBoredomInfos() const { return _infos; }

    void OnPlayerEnable(const players::PlayerEnableSignal& signal) override;
    void OnPlayerDisable(const players::PlayerDisableSignal& signal) override { _infos.Remove(signal.Player.EntityId); }
    void OnPlayerDead(const players::PlayerDeadSignal& signal) override { _infos.Remove(signal.Player.EntityId); }
    void OnPlayerRemoved(const players::PlayerRemovedSignal& signal) override { _infos.Remove(signal.Player.EntityId); }
    void Update(float deltaTime) override;

private:
    bool IsBored(core::EntityId player) const;

    core::EntitiesContext& _entities;
    const AiSettings& _settings;
    const core::ITimeProvider& _clock;
    core::Dictionary<core::EntityId, BoredomInfo> _infos;
    float _seconds = 0; // seconds since the last check for bored players
};

/// Sends the nearest enemy bot to each bored player, and calls it off when it is no longer needed.
class BoredomDirector final : public core::Implements<core::IUpdatable, players::IPlayerDeadListener,
                                                      players::IPlayerRemovedListener, IBotControlListener> {
public:
    BoredomDirector(core::EntitiesContext& entities, const AiSettings& settings, const core::ITimeProvider& clock,
                    const BoredomDetectionController& detection, const players::IAuraApplicator& auras,
                    const IAiComponentHelper& bots)
        : _entities(entities), _settings(settings), _clock(clock), _detection(detection), _auras(auras), _bots(bots) {}

    /// Returns the bots that were sent to each player.
    const core::Dictionary<core::EntityId, std::vector<core::EntityId>>& EntertainingBots() const { return _sent; }

    void Update(float deltaTime) override;
    /// Calls off the bots that were sent to a player who has died, and releases a bot that has died.
    void OnPlayerDead(const players::PlayerDeadSignal& signal) override {
        Dismiss(signal.Player.EntityId);
        OnBotControlEnded(signal.Player.EntityId);
    }
    void OnPlayerRemoved(const players::PlayerRemovedSignal& signal) override { Dismiss(signal.Player.EntityId); }
    void OnBotControlEnded(core::EntityId bot) override;

private:
    core::EntityId FindBotFor(core::EntityId player) const;
    void Assign(core::EntityId player, core::EntityId bot);
    void Dismiss(core::EntityId player);
    void SetInterestingTarget(core::EntityId bot, core::EntityId target) const;

    core::EntitiesContext& _entities;
    const AiSettings& _settings;
    const core::ITimeProvider& _clock;
    const BoredomDetectionController& _detection;
    const players::IAuraApplicator& _auras;
    const IAiComponentHelper& _bots;
    core::Dictionary<core::EntityId, std::vector<core::EntityId>> _sent;
};

} // namespace bots
