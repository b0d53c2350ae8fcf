/*
 * Picks the match that the program begins with, loads the first scene into the host and runs
 * frames until the containers that a caller needs exist. The constructor returns before startup
 * has finished, so code that needs containers asks Containers() between frames and gets null until
 * they are there. Match() doesn't wait: it throws if no scene container exists yet.
 */
#include "app/game/Game.h"

#include "app/MatchPlan.h"
#include "app/game/Scenes.h"
#include "bots/HeadlessMatch.h"
#include "core/config/DataFolder.h"
#include "core/mediation/EngineEvents.h"
#include "game/scenes/SceneInfo.h"
#include "match/states/GameplayStates.h"
#include "net/replays/RecordingFile.h"
#include "players/registry/PlayerServices.h"
#include "shell/saves/CloudSaves.h"

namespace app {

// A recording wins over a mode, and a mode over an online request, which is read only if neither
// of the others is set.
static shell::FirstMatch FirstMatchOf(const GameSettings& settings, core::IConfigReader& reader) {
    if (settings.replay) {
        const players::MatchInfo match = net::MatchOf(*settings.replay);
        using game::SceneInfoDatabaseAssets;
        const auto maps = reader.GetData<SceneInfoDatabaseAssets>();
        // The result is dropped. The lookup makes a recording with an unknown map fail here, in
        // the constructor of Game, instead of later while frames run.
        game::SceneLoadingInfoDatabase(maps).Get(match.Scene); // throws for an unknown map
        return {.Match = match};
    }
    if (!settings.mode) {
        return {.TeachesNewPlayers = settings.teachesNewPlayers,
                .JoinsOnlineMatch = settings.online.Request.has_value()};
    }
    players::MatchInfo match = PlanMatch({*settings.mode, settings.variant, settings.map, settings.seed});
    if ((settings.isSample || settings.isReplicated) &&
        settings.mode != game::EGameMode::Tutorial) { // the tutorial has its own players
        bots::HeadlessMatch sample(match, {.HasLocalPlayer = true});
        match.Players = sample.Container().Get<players::IPlayersInfoDatabase>().Values();
        match.IsReplicated = settings.isReplicated;
    }
    return {.Match = match, .TeachesNewPlayers = settings.teachesNewPlayers};
}

Game::Game(const GameSettings& settings)
    : _reader(core::DataPath("Configs")), _settings(settings), _firstMatch(FirstMatchOf(settings, _reader)) {
    // Passes the member, not the parameter, because RecordingFault() later reads the changes that
    // the recorder made to _settings.replays.
    RegisterScenes(_host, _reader, _settings, _memory, _firstMatch);
    _host.Tree().Load(FirstScene);
}

Game::~Game() {
    _host.Quit();
    // Containers() would rethrow a startup error here, and an exception that leaves a destructor
    // ends the program.
    shell::ContainerInitializer* initializer = Initializer();
    if (initializer && initializer->Controller()) {
        initializer->Controller()->Clear(); // before the scene objects that its services use are destroyed
    }
}

std::string Game::RecordingFault() const {
    const game::ReplaysSettings& replays = _settings.replays;
    const bool isWaiting = !replays.File.empty(); // the recorder clears File once a match has been recorded
    // A stored fault comes first. With no fault, a File that is still set gives "no match was
    // played", and an empty File gives an empty string.
    return replays.Fault.empty() && isWaiting ? net::FaultText(replays.File, "no match was played") : replays.Fault;
}

void Game::StartMatch() {
    constexpr int Patience = 1000; // frames
    for (int frame = 0; frame < Patience; ++frame) {
        _host.Advance(0);
        shell::ContainerController* containers = Containers();
        if (!containers || containers->GlobalContainer().Get<core::IEngineEventBlocker>().IsEngineEventsBlocked()) {
            continue;
        }
        if (!containers->SceneContainer()) {
            break;
        }
        // The menu has a scene container too, so only the state machine shows that a match has
        // loaded.
        if (containers->SceneContainer()->Find<match::IGameplayFsm>()) {
            return;
        }
    }
    throw core::Error("Timed out while loading the match");
}

void Game::StartWithProfile(const std::string& player) {
    const auto data = _reader.GetData<shell::PlayerData>(player);
    constexpr int Patience = 1000; // frames
    for (int frame = 0; !Containers() && frame < Patience; ++frame) {
        _host.Advance(0);
    }
    Containers()->GlobalContainer().Get<shell::PlayerDataController>().Load(data);
}

core::Container& Game::Match() {
    shell::ContainerController* containers = Containers();
    if (!containers || !containers->SceneContainer()) {
        throw core::InvalidOperationError("No match is running");
    }
    return *containers->SceneContainer();
}

shell::ContainerInitializer* Game::Initializer() {
    // Only a successful search is kept. Until the scene object exists, each call searches again.
    if (!_initializer) {
        platform::SceneObject* object = _host.Tree().Find(shell::ContainerInitializer::ObjectName);
        _initializer = object ? object->Find<shell::ContainerInitializer>() : nullptr;
    }
    return _initializer.Get();
}

shell::ContainerController* Game::Containers() {
    shell::ContainerInitializer* initializer = Initializer();
    // Errors from startup surface here, so loops that poll this method stop at once instead of
    // using up their frames.
    if (initializer && initializer->Failure()) {
        std::rethrow_exception(initializer->Failure());
    }
    return initializer ? initializer->Controller() : nullptr;
}

} // namespace app
