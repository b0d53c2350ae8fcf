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
    std::optional<game::EGameMode> mode; // mode of the match to start with
    std::string variant;                 // empty for the standard variant
    std::string map;                     // empty for any map
    std::string language;                // empty for the language in the settings
    int32_t seed = 0;                    // seed of the match; 0 for a random one
    menu::OnlineMatchRequest online;     // match to search for on a server, instead of playing a local one
    bool isSample = false;               // uses the same players as a headless match with these settings
    bool isReplicated = false; // shows the match as online players see it; one of the match tools provides the data
    bool teachesNewPlayers = false;            // starts new players in the tutorial instead of the menu
    bool helpsToAim = false;                   // turns on aim assist even with a mouse
    bool keepsSettings = false;                // stores settings and progress in the user's folder
    game::ReplaysSettings replays;             // whether and how matches are recorded
    std::optional<net::GameRecordData> replay; // recording to play at the start, instead of a new match
    shell::InstallFunctions projectTools;      // for developers; they live as long as the program
    shell::InstallFunctions matchTools;        // for developers, in every match
    shell::InstallFunctions menuTools;         // for developers, in the menu
};

/// The whole game, including its host. It starts up during the first frames, and can be shown in a window.
class Game {
public:
    explicit Game(const GameSettings& settings);
    ~Game();

    platform::Host& Host() { return _host; }
    /// Returns why the requested recording is missing or incomplete, or an empty string if nothing is wrong.
    std::string RecordingFault() const;

    /// Runs frames of length 0 until a match has loaded, so that the match begins at time 0.
    void StartMatch();
    /// Restarts the game as a player from data/Configs/Players. Can also be called before the game has started.
    void StartWithProfile(const std::string& player);
    /// Returns the container of the current match or menu, which must exist.
    core::Container& Match();

    /// Returns the containers, or null while they are being created. Throws the error if creating them failed.
    shell::ContainerController* Containers();

private:
    shell::ContainerInitializer* Initializer();

    core::ConsoleConfigReader _reader;
    GameSettings _settings;
    storage::StoredSettings _memory; // if keepsSettings is false, keeps settings and progress until the program ends
    shell::FirstMatch _firstMatch;
    platform::Handle<shell::ContainerInitializer> _initializer;
    platform::Host _host; // last, so that its scenes are destroyed before the objects that they use
};

} // namespace app
