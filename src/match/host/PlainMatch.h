#pragma once

#include "match/SharedGameLogic.h"
#include "match/host/ModeChoice.h"

#include <functional>

namespace match {

struct PlainMatchSettings {
    bool HasLocalPlayer = false; // the first player is led by the device's input
};

/// Plays what the project's ModeChoice says without the application around it, and another match whenever a switch is
/// asked for: for tests, benchmarks, the terminal and servers.
class PlainMatch {
public:
    using AddParts = std::function<void(core::Container&)>;

    /// `addParts` binds what the host brings to each match.
    explicit PlainMatch(core::Container& project, const PlainMatchSettings& settings = {}, AddParts addParts = {});

    /// What follows the host's part of a frame. The players appear in the second one.
    void Update(float deltaTime) { _logic.Update(deltaTime); }

    /// Of the present match.
    core::Container& Container() { return _logic.SceneContainer(); }
    /// In the order in which they joined: team after team.
    std::vector<core::EntityId> Players();

private:
    void Start();
    void AddPlayers();

    ModeChoice& _choice;
    PlainMatchSettings _settings;
    AddParts _addParts;
    SharedGameLogic _logic;
    core::Lifetime _switches;
    core::Lifetime _nextMatch;
};

} // namespace match
