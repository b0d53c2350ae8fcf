#pragma once

#include "core/installers/Installers.h"

namespace meta {

/// Binds the player's progress and possessions for the whole program. Requires storage::IDataService,
/// storage::IStatistics, core::IDateTimeProvider, reports::IAnalytics, reports::IAnalyticsProvider, and the records and
/// item tables that match::RawContainerProjectInstaller binds.
class MetaInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

/// Whether the player earns rewards, quest progress and statistics in this match. Replays earn nothing.
bool IsEarning(core::Container& match);

/// Binds the rewards and statistics that the local player earns in a match. Requires players::ILocalPlayerProvider and
/// match::ILocalPlayerTeamProvider.
class BattleRewardsInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

} // namespace meta
