#pragma once

#include "core/runtime/Event.h"
#include "core/time/TimestampProvider.h"
#include "match/GameplayStatistics.h"

namespace match {

/// Describes how one player killed another.
struct PlayerKillsEventArgs {
    core::EntityId PlayerId; // the killer
    int32_t TotalKills = 0;
    int32_t KillStreak = 0;       // since the killer's last death, including this kill
    bool InstantlyKilled = false; // by a single shot or blow
    int32_t MultiKills = 0;       // in quick succession, including this one
    inventory::ItemInstanceId MurderWeapon;
    inventory::EDamageType DamageType = inventory::EDamageType::Ballistic;
    bool IsQuickAttack = false;

    std::string ToText() const;
};

/// Describes an assist: a player other than the killer damaged the victim shortly before the death.
struct PlayerAssistsEventArgs {
    core::EntityId PlayerId; // the assisting player
    int32_t TotalAssists = 0;
    // This player's share of the damage that the victim took in the last ten seconds, from 0 to 1.
    float PercentDamageToLastAssists = 0;

    std::string ToText() const;
};

class IGameplayStatisticsPlayerTracker {
public:
    virtual ~IGameplayStatisticsPlayerTracker() = default;
    /// Raised for each kill, but not for suicides or for deaths without a killer.
    virtual const core::Event<const PlayerKillsEventArgs&>& OnPlayerKillsUpdate() const = 0;
    virtual const core::Event<const PlayerAssistsEventArgs&>& OnPlayerAssistUpdate() const = 0;
};

/// Updates the statistics of the killer, the assisting players and the victim after each death. Its events trigger
/// announcements and advance quests.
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
