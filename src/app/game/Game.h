#pragma once

#include "core/config/ConsoleConfigReader.h"
#include "game/modes/GameModes.h"
#include "menu/online/MatchLauncher.h"
#include "net/replays/GameRecord.h"
#include "platform/host/Host.h"
#include "shell/startup/ContainerInitializer.h"
#include "shell/startup/InitializationScene.h"
#include "storage/StoredSettings.h"

#include <optional>

namespace app {

struct GameSettings {
    std::optional<game::EGameMode> mode;       // what to play at once
    std::string variant;                       // of the mode; empty for the usual one
    std::string map;                           // where; empty for any
    std::string language;                      // empty for the one in the settings
    int32_t seed = 0;                          // of that match; 0 for a new one
    menu::OnlineMatchRequest online;           // to look for instead, at a server
    bool isSample = false;                     // with the players of the same match without pictures
    bool isReplicated = false;                 // that match is only told, by whom the tools below bring
    bool teachesNewPlayers = false;            // else they begin with the menu, too
    bool helpsToAim = false;                   // with a mouse, too: slows the look and bends bullets
    bool keepsSettings = false;                // from start to start, in the user's own folder
    game::ReplaysSettings replays;             // whether its matches are recorded
    std::optional<net::GameRecordData> replay; // what to play at once instead
    shell::InstallFunctions projectTools;      // for developers, beside all that lives as long as the program
    shell::InstallFunctions matchTools;        // in every match
    shell::InstallFunctions menuTools;         // and in the menu
};

/// The whole game, on a host of its own. Its first frames start it; a window may show it.
class Game {
public:
    explicit Game(const GameSettings& settings);
    ~Game();

    platform::Host& Host() { return _host; }
    /// Why the match that was to be recorded isn't, or not to its end; empty if nothing is wrong.
    std::string RecordingFault() const;

    /// Runs frames of no length until a match is there, so that it begins at time 0.
    void StartMatch();
    /// Begins anew as a player of data/Configs/Players, before or after the start.
    void StartWithProfile(const std::string& player);
    /// The container of the present match, which must be there.
    core::Container& Match();

    /// The containers; null until the project is composed. Throws what has kept it from that.
    shell::ContainerController* Containers();

private:
    shell::ContainerInitializer* Initializer();

    core::ConsoleConfigReader _reader;
    GameSettings _settings;
    storage::StoredSettings _memory; // of a game that keeps nothing, from its start to the next ones within
    shell::FirstMatch _firstMatch;
    platform::Handle<shell::ContainerInitializer> _initializer;
    platform::Host _host; // last: its scenes hold all that knows the rest
};

} // namespace app
