#include "match/SampleMatch.h"

#include "core/ids/IdGenerator.h"
#include "core/mediation/EngineEvents.h"
#include "core/mediation/GameModeEventMediator.h"
#include "inventory/loadouts/LoadoutProviders.h"
#include "match/BotDraw.h"
#include "match/CommonSettings.h"
#include "match/standins/HandsStandIn.h"
#include "match/standins/ScoreLine.h"
#include "players/bodies/HitBoxes.h"
#include "players/registry/PlayerServices.h"
#include "players/registry/Roster.h"

namespace match {

SampleMatch::SampleMatch(core::Container& project, const SampleMatchSettings& settings,
                         std::function<void(core::Container&)> addHostParts)
    : _choice(project.Get<ModeChoiceStandIn>()),
      _settings(settings),
      _addHostParts(std::move(addHostParts)),
      _logic(project) {
    auto& scheduler = project.Get<core::Scheduler>();
    _choice.OnSwitch.Subscribe(_switches, [&] {
        _nextMatch.End(); // one is enough, however often it was asked for
        scheduler.NextFrame(_nextMatch, [this] { Start(); });
    });
    Start();
}

void SampleMatch::Start() {
    _logic.CreateSceneContainer(_choice.Mode);
    Container().Bind<core::GameModeEventMediator>().AtOnce();
    Container().Bind<players::HitBoxesDriver>();
    Container().Bind<HandsStandIn>();
    Container().Bind<inventory::LocalPlayerLoadoutProvider>();
    Container().Bind<ScoreLine>();
    if (_addHostParts) {
        _addHostParts(Container());
    }
    AddPlayers();
    _logic.BuildGameplayContainer();
    _logic.CreatePhysicScene(_choice.Scene);
    _choice.TellLoaded();
}

void SampleMatch::AddPlayers() {
    if (auto* roster = Container().Find<players::ILocalPlayerInfoFactory>()) {
        Container().Get<players::IPlayersInfoDatabase>().AddRange(roster->CreatePlayersList());
        return;
    }
    constexpr const char* names[] = {"Ada",  "Ben",  "Cleo", "Dan",  "Eve", //
                                     "Finn", "Gwen", "Hugo", "Iris", "Jonas"};
    const auto& teams = Container().Get<ICommonSettingsHelper>().CommonSettings().PlayersTeamSettings;
    auto& infos = Container().Get<players::IPlayersInfoDatabase>();
    auto& ids = Container().Get<core::IIdGenerator>();
    const auto& loadouts = Container().Get<inventory::LocalPlayerLoadoutProvider>();
    auto* bots = Container().Find<IBotDraw>(); // none where bots have no minds
    for (const core::EPlayerTeam team : teams.Teams) {
        for (int32_t i = 0; i < teams.TeamSize; ++i) {
            const core::PlayerId id = ids.GetNextPlayerId();
            const bool isLocal = _settings.HasLocalPlayer && id == 1;
            players::PlayerInfo player{.Id = id,
                                       .Name = names[static_cast<size_t>(id.Value - 1) % std::size(names)],
                                       .Type = isLocal ? players::EPlayerType::Local : players::EPlayerType::Bot,
                                       .Team = team,
                                       .Skin = "Player",
                                       .LoadoutInfo = loadouts.GetLoadoutForLocalPlayer()};
            if (!isLocal && bots) {
                bots->Draw(player);
            }
            infos.Add(id, player);
        }
    }
}

std::vector<core::EntityId> SampleMatch::Players() {
    std::vector<core::EntityId> players;
    for (auto&& [id, player] : Container().Get<players::IPlayersDatabase>().All()) {
        players.push_back(id);
    }
    return players;
}

void SampleMatch::Update(float deltaTime) {
    auto& events = Container().Get<core::IEngineEventMediator>();
    events.Update(deltaTime);
    events.LateUpdate(deltaTime);
}

} // namespace match
