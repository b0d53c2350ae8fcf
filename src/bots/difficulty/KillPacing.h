#pragma once

#include "bots/AiModels.h"
#include "core/entities/EntitiesContext.h"
#include "core/mediation/Updatables.h"
#include "core/random/RandomProvider.h"
#include "core/time/TimestampProvider.h"
#include "match/CommonSettings.h"
#include "players/signals/PlayerListeners.h"

namespace bots {

class IKillPacing {
public:
    virtual ~IKillPacing() = default;
    /// Whether the bot should avoid fights for now, because the next kill isn't due yet.
    virtual bool IsHoldingBack(core::EntityId bot) const = 0;
    /// Returns the greatest distance in metres from which the bot may notice the player; infinite if there is no limit.
    /// At 0, the bot leaves the player alone.
    virtual float GetSightRange(core::EntityId bot, core::EntityId player) const = 0;
    /// Returns the multiplier for the damage that the bot deals.
    virtual float GetDamageMultiplier(core::EntityId bot) const = 0;
};

/// Prevents matches with one life per player from ending too soon, by limiting how often bots kill during the time in
/// the settings. All bots hold back at first, and then gradually return to normal until the next kill is due. Each kill
/// by a bot postpones the next one. People never hold back, even if AI controls their characters. A bot's usual sight
/// range still applies to the player who last hit it, unless that player is badly hurt.
class KillPacing final : public core::Implements<IKillPacing, core::IUpdatable, players::IPlayerDamageListener,
                                                 players::IPlayerDeadListener> {
public:
    KillPacing(const IAiModelDatabase& models, const match::ICommonSettingsHelper& mode,
               core::EntitiesContext& entities, const core::ITimeStampProvider& clock,
               core::INonSyncRandomProvider& random)
        : _settings(models.GetGameModeSettings(mode.CurrentGameMode()).Pace),
          _entities(entities),
          _clock(clock),
          _random(random),
          _nextAt(_settings.SecondsForEach) {}

    bool IsHoldingBack(core::EntityId bot) const override { return _ahead > 0 && !IsPerson(bot); }
    float GetSightRange(core::EntityId bot, core::EntityId player) const override;
    float GetDamageMultiplier(core::EntityId bot) const override { return IsPerson(bot) ? 1 : _damage; }
    void Update(float deltaTime) override;
    void OnDamageApplied(const players::PlayerDamageSignal& signal) override {
        _lastHits.Set(signal.TargetId, signal.Damage.Dealer);
    }
    void OnPlayerDead(const players::PlayerDeadSignal& signal) override {
        if (signal.IsKill() && signal.Killer.Type == players::EPlayerType::Bot) {
            _nextAt += _settings.SecondsForEach * (0.5f + _random.Value());
        }
    }

private:
    /// Whether the player is a person, even if AI currently controls the character.
    bool IsPerson(core::EntityId player) const;
    static float RoundUp(float share);
    /// Returns how much bots hold back: 1 for the time in the settings, then gradually less, so that they don't all
    /// attack at once.
    float StrengthAt(float seconds) const;

    const AiKillPacing& _settings;
    core::EntitiesContext& _entities;
    const core::ITimeStampProvider& _clock;
    core::IRandomProvider& _random;
    float _strength = 0;
    float _ahead = 0;  // share of the time between two kills that is left; 0 when the next kill is due
    float _nextAt;     // match time in seconds when the next kill is due
    float _damage = 1; // multiplier for the damage that bots deal
    core::Dictionary<core::EntityId, core::EntityId> _lastHits; // last attacker of each player
};

} // namespace bots
