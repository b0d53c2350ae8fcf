#pragma once

#include "core/time/TimestampProvider.h"
#include "match/GameplayStatistics.h"

namespace match {

/// Writes down at each death who killed, who had a hand in it, and who died.
class GameplayStatisticsPlayerTracker final : public core::Implements<players::IPlayerDeadListener> {
public:
    GameplayStatisticsPlayerTracker(IGameplayStatisticsDatabase& entries, const players::ICharacterDatabase& characters,
                                    const core::ITimeProvider& time)
        : _entries(entries), _characters(characters), _time(time) {}

    void OnPlayerDead(const players::PlayerDeadSignal& signal) override;

private:
    IGameplayStatisticsDatabase& _entries;
    const players::ICharacterDatabase& _characters;
    const core::ITimeProvider& _time;
};

} // namespace match
