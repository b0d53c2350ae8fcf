#pragma once

#include "core/config/IConfigReader.h"
#include "core/container/Container.h"
#include "core/time/DateTime.h"
#include "core/time/HostClock.h"
#include "game/modes/GameModes.h"
#include "storage/DataServices.h"

namespace content {

/// The belongings and progress of a simulated player, without windows or matches. Uses the given records.
class HeadlessProfile {
public:
    static constexpr game::EGameMode Mode = game::EGameMode::Deathmatch; // mode that the player plays

    /// Loads the player from `store`. Without one, the player is new.
    explicit HeadlessProfile(core::IConfigReader& records, storage::MemoryDataService* store = nullptr,
                             core::UtcTime now = std::chrono::sys_days(std::chrono::year(2026) / 1 / 1));

    template <class T>
    T& Get() {
        return _project.Get<T>();
    }

protected:
    core::HostClock _clock;
    core::Container _project;
    core::Container _menu{&_project};
};

} // namespace content
