#pragma once

#include "core/config/IConfigReader.h"
#include "core/container/Container.h"
#include "core/time/HostClock.h"
#include "game/modes/GameModes.h"

namespace content {

/// Somebody who begins to play, without windows and matches: all that a player of the records owns and earns.
class Somebody {
public:
    static constexpr game::EGameMode Mode = game::EGameMode::Deathmatch; // that it plays

    explicit Somebody(core::IConfigReader& records);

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
