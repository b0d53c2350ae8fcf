#pragma once

#include "core/installers/Installers.h"

namespace meta {

/// What the player owns, for the whole program. Needs the data service, the clock (core::IDateTimeProvider), the
/// reports (reports::IAnalytics) and the game's tables.
class MetaInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

/// Who only watches a match earns nothing by it: no rewards, no progress of quests, no counters and reports.
bool IsEarning(core::Container& match);

/// What a match earns its local player, who is known to the match (players::ILocalPlayerProvider,
/// match::ILocalPlayerTeamProvider).
class BattleRewardsInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

} // namespace meta
