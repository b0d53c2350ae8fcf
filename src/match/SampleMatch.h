#pragma once

#include "match/SharedGameLogic.h"

#include <functional>

namespace match {

struct SampleMatchSettings {
    bool HasLocalPlayer = false; // the first player is led by the device's input and not by a script
    bool HasFights = true;       // bots shoot at whom they see
};

/// A team deathmatch of ten on the arena, for a host with or without a window. The host has bound what the project
/// needs (see RawContainerProjectInstaller), and drives physics before each update.
class SampleMatch {
public:
    /// `addHostParts` binds what the host brings to the match.
    SampleMatch(core::Container& project, const SampleMatchSettings& settings,
                const std::function<void(core::Container&)>& addHostParts = {});

    /// One frame.
    void Update(float deltaTime);

    core::Container& Container() { return _logic.SceneContainer(); }
    /// In the order in which they joined: five of Alpha, then five of Bravo.
    const std::vector<core::EntityId>& Players() const { return _players; }

private:
    void Start(const SampleMatchSettings& settings);

    SharedGameLogic _logic;
    std::vector<core::EntityId> _players;
};

} // namespace match
