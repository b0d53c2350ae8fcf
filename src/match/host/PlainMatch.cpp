/*
 * Builds a match from what ModeChoice holds, and another one after each switch. The constructor
 * starts the first match directly; later ones wait for the scheduler's next frame, so that the
 * code requesting a switch can finish before its match is replaced.
 */
#include "match/host/PlainMatch.h"

#include "game/modes/GameModeEventMediator.h"
#include "inventory/loadouts/LoadoutProviders.h"
#include "match/host/HostInstaller.h"
#include "match/host/SampleRoster.h"
#include "players/registry/PlayerServices.h"
#include "players/registry/Roster.h"

namespace match {

PlainMatch::PlainMatch(core::Container& project, const PlainMatchSettings& settings, AddParts addParts)
    : _choice(project.Get<ModeChoice>()), _settings(settings), _addParts(std::move(addParts)), _logic(project) {
    auto& scheduler = project.Get<core::Scheduler>();
    _choice.OnSwitch.Subscribe(_switches, [&] {
        _nextMatch.End(); // one is enough, however often it was asked for
        scheduler.NextFrame(_nextMatch, [this] { Start(); });
    });
    Start();
}

std::vector<core::EntityId> PlainMatch::Players() {
    std::vector<core::EntityId> players;
    for (auto&& [id, player] : Container().Get<players::IPlayersDatabase>().All()) {
        players.push_back(id);
    }
    return players;
}

// CreateSceneContainer comes first because the steps after it fill the new container. Bindings and
// players must be in before BuildGameplayContainer, and the loaded callback runs last, when the
// physics scene has been created too.
void PlainMatch::Start() {
    _logic.CreateSceneContainer(_choice.Match);
    Container().Bind<game::GameModeEventMediator>().AtOnce();
    core::RawInstaller::Install<RawHostInstaller>(Container());
    Container().Bind<inventory::LocalPlayerLoadoutProvider>();
    if (_addParts) {
        _addParts(Container());
    }
    AddPlayers();
    _logic.BuildGameplayContainer();
    _logic.CreatePhysicScene(_choice.Match.Scene);
    _choice.TellLoaded();
}

// A player list in the match takes precedence over a roster factory, which _addParts may have
// bound just before; samples are used when there is neither.
void PlainMatch::AddPlayers() {
    if (!_choice.Match.Players.empty()) {
        Container().Get<players::IPlayersInfoDatabase>().AddRange(_choice.Match.Players);
    } else if (auto* roster = Container().Find<players::ILocalPlayerInfoFactory>()) {
        Container().Get<players::IPlayersInfoDatabase>().AddRange(roster->CreatePlayersList());
    } else {
        AddSamplePlayers(Container(), _settings.HasLocalPlayer);
    }
}

} // namespace match
