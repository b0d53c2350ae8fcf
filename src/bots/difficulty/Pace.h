#pragma once

#include "bots/AiModels.h"
#include "core/entities/EntitiesContext.h"
#include "core/mediation/Updatables.h"
#include "core/time/TimestampProvider.h"
#include "match/CommonSettings.h"
#include "players/auras/IAuraApplicator.h"
#include "players/signals/PlayerListeners.h"

namespace bots {

class IPace {
public:
    virtual ~IPace() = default;
    /// The bot seeks no fights for now, and those that it has last longer.
    virtual bool TakesItsTime(core::EntityId bot) const = 0;
    /// From how many metres the bot notices that player at most. 0: it leaves the player alone.
    virtual float SightTo(core::EntityId bot, core::EntityId player) const = 0;
    /// What is left of the damage that the bot deals.
    virtual float DamageBy(core::EntityId bot) const = 0;
};

/// Keeps matches in which one has one life from being over at once. Whoever has hit a bot, it sees as far as ever. With
/// those who are new to the game, bots take their time however few have died.
class Pace final : public core::Implements<IPace, core::IUpdatable, players::IPlayerDamageListener> {
public:
    Pace(const IAiModelDatabase& models, const match::ICommonSettingsHelper& mode, core::EntitiesContext& entities,
         const players::IAuraApplicator& auras, const core::ITimeStampProvider& clock)
        : _settings(models.GetGameModeSettings(mode.CurrentGameMode()).Pace),
          _entities(entities),
          _auras(auras),
          _clock(clock) {}

    bool TakesItsTime(core::EntityId bot) const override { return _isAhead && !IsPerson(bot); }
    float SightTo(core::EntityId bot, core::EntityId player) const override;
    float DamageBy(core::EntityId bot) const override { return IsPerson(bot) ? 1 : _damage; }
    void Update(float deltaTime) override;
    void OnDamageApplied(const players::PlayerDamageSignal& signal) override {
        _lastHits.Set(signal.TargetId, signal.Damage.Dealer);
    }

private:
    /// Whose mind is one, too, where a match is tried out.
    bool IsPerson(core::EntityId player) const;
    bool IsNewcomer(core::EntityId player) const;
    /// How far bots hold back: 1 for the settings' time, and then less and less, so that nobody is overrun all at once.
    float StrengthAt(float seconds) const;

    const AiPace& _settings;
    core::EntitiesContext& _entities;
    const players::IAuraApplicator& _auras;
    const core::ITimeStampProvider& _clock;
    bool _isOn = false;
    float _strength = 1;
    bool _isAhead = false;                                      // more have died than there was time for
    float _damage = 1;                                          // what is left of that of bots
    core::Dictionary<core::EntityId, core::EntityId> _lastHits; // of each player: who dealt it
};

} // namespace bots
