#pragma once

#include "core/config/ConsoleConfigReader.h"
#include "core/modes/GameModes.h"
#include "platform/host/Host.h"
#include "sandbox/Viewpoint.h"
#include "shell/startup/ContainerInitializer.h"
#include "shell/startup/InitializationScene.h"

#include <optional>

namespace app {

struct GameSettings {
    std::optional<core::EGameMode> mode;    // what to play at once
    std::optional<sandbox::Settings> sight; // without it nobody sees the game, and everybody in it is a bot
    bool isDebug = false;                   // whoever sees the game also sees what bots know and do
    bool keepsSettings = false;             // from start to start, in the user's own folder
};

/// The whole game, on a host of its own. Its first frames start it; a window may show it.
class Game {
public:
    explicit Game(const GameSettings& settings);
    ~Game();

    platform::Host& Host() { return _host; }

    /// Runs frames of no length until a match is there, so that it begins at time 0.
    void StartMatch();
    /// Of the present match, which must be there.
    core::Container& Match();

    /// Null until the project is composed. Throws what has kept it from that.
    shell::ContainerController* Containers();

private:
    shell::ContainerInitializer* Initializer();

    core::ConsoleConfigReader _reader;
    GameSettings _settings;
    shell::FirstMatch _firstMatch;
    platform::Handle<shell::ContainerInitializer> _initializer;
    platform::Host _host; // last: its scenes hold all that knows the rest
};

} // namespace app
