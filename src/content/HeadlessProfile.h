#pragma once

#include "core/config/IConfigReader.h"
#include "core/container/Container.h"
#include "core/time/DateTime.h"
#include "core/time/HostClock.h"
#include "game/modes/GameModes.h"
#include "storage/DataServices.h"

namespace content {

/// A player without windows and matches: all that a player of the records owns and earns.
class HeadlessProfile {
public:
    static constexpr game::EGameMode Mode = game::EGameMode::Deathmatch; // that it plays

    /// The store makes it whoever it belongs to; without one it is somebody who begins.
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
