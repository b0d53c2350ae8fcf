/*
 * Owns both the project's services and the match that runs in them. Start builds a match from
 * _match; SwitchTo replaces _match and schedules another Start, which runs inside a later Frame.
 * Network matches wait for the owner to call StartMatch, while others report that they are loaded
 * at the end of Start.
 */
#include "match/host/StandaloneMatch.h"

#include "game/modes/GameModeEventMediator.h"
#include "inventory/loadouts/LoadoutProviders.h"
#include "match/host/HostInstaller.h"
#include "match/host/SampleRoster.h"
#include "match/states/GameplayStates.h"
#include "players/registry/PlayerServices.h"
#include "players/registry/Roster.h"

namespace match {

StandaloneMatch::StandaloneMatch(const players::MatchInfo& match, const StandaloneMatchSettings& settings,
                                 AddBindings addBindings, const AddBindings& addToProject)
    : StandaloneProject(addToProject), _match(match), _settings(settings), _addBindings(std::move(addBindings)) {
    // Comes before Start, because the match's bindings decorate a mode switcher, and this object
    // is one.
    container.BindInstance(*this);
    Start();
}

// Scheduled work runs before the match is updated, so when a switch takes place, the same frame
// already updates the new match.
void StandaloneMatch::Frame(float seconds) {
    StandaloneProject::Frame(seconds, logic);
}

bool StandaloneMatch::IsOver() {
    return Get<IGameplayFsm>().CurrentState() == EGameplayState::GameOver;
}

std::vector<core::EntityId> StandaloneMatch::Players() {
    std::vector<core::EntityId> players;
    for (auto&& [id, player] : Get<players::IPlayersDatabase>().All()) {
        players.push_back(id);
    }
    return players;
}

void StandaloneMatch::SwitchTo(const players::MatchInfo& match) {
    // From here on the getters describe the new match, although the old one stays until Start
    // runs.
    _match = match;
    _nextMatch.End(); // cancels an earlier request from this frame
    container.Get<core::Scheduler>().NextFrame(_nextMatch, [this] { Start(); });
}

void StandaloneMatch::Start() {
    logic.CreateSceneContainer(_match);
    Container().Bind<game::GameModeEventMediator>().Eager();
    core::RawInstaller::Install<RawHostInstaller>(Container());
    Container().Bind<inventory::LocalPlayerLoadoutProvider>();
    if (_addBindings) {
        _addBindings(Container());
    }
    // Players are added after the host's bindings, which may supply a roster factory, and before
    // the container is built.
    AddPlayers();
    logic.BuildGameplayContainer();
    logic.CreatePhysicScene(_match.Scene);
    if (_match.GameplayType != game::EGameplayType::Network) {
        StartMatch();
    }
}

void StandaloneMatch::StartMatch() {
    if (_onLoaded) {
        _onLoaded(_match.GameMode);
    }
}

void StandaloneMatch::AddPlayers() {
    auto& players = Get<players::IPlayersInfoDatabase>();
    if (!_match.Players.empty()) {
        players.AddRange(_match.Players);
    } else if (auto* roster = Container().Find<players::ILocalPlayerInfoFactory>()) {
        players.AddRange(roster->CreatePlayersList());
    } else {
        AddSamplePlayers(Container(), _settings.HasLocalPlayer);
    }
}

} // namespace match
