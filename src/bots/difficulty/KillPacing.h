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
    /// The bot seeks no fights for now, and those that it has last longer.
    virtual bool IsHoldingBack(core::EntityId bot) const = 0;
    /// The metres from which the bot notices that player at most. 0: it leaves the player alone.
    virtual float SightTo(core::EntityId bot, core::EntityId player) const = 0;
    /// What is left of the damage that the bot deals.
    virtual float DamageBy(core::EntityId bot) const = 0;
};

/// Keeps matches in which one has one life from being over at once. Right after a bot has killed, all bots hold back,
/// and less and less until it is time for the next. Persons kill as fast as they can. Whoever has hit a bot, it sees as
/// far as ever.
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
    float SightTo(core::EntityId bot, core::EntityId player) const override;
    float DamageBy(core::EntityId bot) const override { return IsPerson(bot) ? 1 : _damage; }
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
    /// Whether a player is a person, also one whose mind is a bot's where a match is tried out.
    bool IsPerson(core::EntityId player) const;
    static float InSteps(float share);
    /// How far bots hold back: 1 for the settings' time, and then less and less, so that nobody is overrun all at once.
    float StrengthAt(float seconds) const;

    const AiKillPacing& _settings;
    core::EntitiesContext& _entities;
    const core::ITimeStampProvider& _clock;
    core::IRandomProvider& _random;
    float _strength = 0;
    float _ahead = 0;  // of the time that each takes; 0 when it is time for the next
    float _nextAt;     // seconds: until then bots have killed enough
    float _damage = 1; // what is left of that of bots
    core::Dictionary<core::EntityId, core::EntityId> _lastHits; // of each player: who dealt it
};

} // namespace bots
