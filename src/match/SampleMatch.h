#pragma once

#include "core/runtime/Scheduler.h"
#include "match/SharedGameLogic.h"
#include "match/standins/ModeChoice.h"

#include <functional>

namespace match {

struct SampleMatchSettings {
    bool HasLocalPlayer = false; // the first player is led by the device's input
};

/// Plays the chosen mode on the arena for a host with or without a window, and another match whenever a switch is asked
/// for. The host has bound what the project needs (see RawContainerProjectInstaller), and drives physics before each
/// update.
class SampleMatch {
public:
    /// `addHostParts` binds what the host brings to each match.
    SampleMatch(core::Container& project, const SampleMatchSettings& settings,
                std::function<void(core::Container&)> addHostParts = {});

    /// One frame. The players appear in the second one.
    void Update(float deltaTime);

    /// Of the present match.
    core::Container& Container() { return _logic.SceneContainer(); }
    /// In the order in which they joined: team after team.
    std::vector<core::EntityId> Players();

private:
    void Start();
    void AddPlayers();

    ModeChoiceStandIn& _choice;
    SampleMatchSettings _settings;
    std::function<void(core::Container&)> _addHostParts;
    SharedGameLogic _logic;
    core::Lifetime _switches;
    core::Lifetime _nextMatch;
};

} // namespace match
