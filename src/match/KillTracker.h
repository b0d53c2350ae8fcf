#pragma once

#include "core/runtime/Event.h"
#include "core/time/TimestampProvider.h"
#include "match/GameplayStatistics.h"

namespace match {

/// Somebody has killed somebody else.
struct PlayerKillsEventArgs {
    core::EntityId PlayerId; // the killer
    int32_t TotalKills = 0;
    int32_t KillStreak = 0;       // since its own last death, with this one
    bool InstantlyKilled = false; // by a single shot or blow
    int32_t MultiKills = 0;       // in quick succession, with this one
    inventory::ItemInstanceId MurderWeapon;
    inventory::EDamageType DamageType = inventory::EDamageType::Ballistic;
    bool IsQuickAttack = false;

    std::string ToText() const;
};

/// Somebody had a hand in a death that another brought about.
struct PlayerAssistsEventArgs {
    core::EntityId PlayerId; // who helped
    int32_t TotalAssists = 0;
    float PercentDamageToLastAssists = 0; // from 0 to 1: of what the victim took in its last seconds

    std::string ToText() const;
};

class IGameplayStatisticsPlayerTracker {
public:
    virtual ~IGameplayStatisticsPlayerTracker() = default;
    /// Raised for each kill; not for a death without a killer, nor for one by one's own hand.
    virtual const core::Event<const PlayerKillsEventArgs&>& OnPlayerKillsUpdate() const = 0;
    virtual const core::Event<const PlayerAssistsEventArgs&>& OnPlayerAssistUpdate() const = 0;
};

/// Writes down at each death who killed, who had a hand in it, and who died; and tells it to whoever praises or pays.
class GameplayStatisticsPlayerTracker final
    : public core::Implements<IGameplayStatisticsPlayerTracker, players::IPlayerDeadListener> {
public:
    GameplayStatisticsPlayerTracker(IGameplayStatisticsDatabase& entries, const players::ICharacterDatabase& characters,
                                    const inventory::IWeaponInstancesDatabase& weapons, const core::ITimeProvider& time)
        : _entries(entries), _characters(characters), _weapons(weapons), _time(time) {}

    const core::Event<const PlayerKillsEventArgs&>& OnPlayerKillsUpdate() const override {
        return _onPlayerKillsUpdate;
    }
    const core::Event<const PlayerAssistsEventArgs&>& OnPlayerAssistUpdate() const override {
        return _onPlayerAssistUpdate;
    }
    void OnPlayerDead(const players::PlayerDeadSignal& signal) override;

private:
    void CountKill(const players::PlayerDeadSignal& signal);
    void CountAssists(const players::PlayerDeadSignal& signal);

    IGameplayStatisticsDatabase& _entries;
    const players::ICharacterDatabase& _characters;
    const inventory::IWeaponInstancesDatabase& _weapons;
    const core::ITimeProvider& _time;
    core::Event<const PlayerKillsEventArgs&> _onPlayerKillsUpdate;
    core::Event<const PlayerAssistsEventArgs&> _onPlayerAssistUpdate;
};

} // namespace match
