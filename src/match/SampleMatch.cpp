#include "match/SampleMatch.h"

#include "core/ids/IdGenerator.h"
#include "core/mediation/EngineEvents.h"
#include "core/time/TimestampProvider.h"
#include "match/GameplaySignals.h"
#include "match/standins/FixedLoadouts.h"
#include "match/standins/ModeChoice.h"
#include "match/standins/ScriptedAbilities.h"
#include "match/standins/ScriptedFighters.h"
#include "match/standins/ScriptedHands.h"
#include "match/standins/ScriptedPlayers.h"
#include "players/bodies/HitBoxes.h"
#include "players/registry/PlayerServices.h"

namespace match {

using players::EPlayerTeam;

SampleMatch::SampleMatch(core::Container& project, const SampleMatchSettings& settings,
                         const std::function<void(core::Container&)>& addHostParts)
    : _logic(project) {
    _logic.CreateSceneContainer(core::EGameMode::Deathmatch);
    Container().Bind<players::HitBoxesDriver>();
    Container().Bind<ScriptedPlayers>();
    Container().Bind<HandsStandIn>();
    Container().Bind<ScriptedHands>();
    if (addHostParts) {
        addHostParts(Container());
    }
    if (settings.HasFights) {
        Container().Bind<ScriptedFighters>();
        Container().Bind<ScriptedAbilities>();
    }
    _logic.BuildGameplayContainer();
    _logic.CreatePhysicScene(project.Get<core::ICurrentSceneProvider>().CurrentScene());
    Start(settings);
}

void SampleMatch::Start(const SampleMatchSettings& settings) {
    constexpr const char* names[] = {"Ada",  "Ben",  "Cleo", "Dan",  "Eve", //
                                     "Finn", "Gwen", "Hugo", "Iris", "Jonas"};
    auto& infos = Container().Get<players::IPlayersInfoDatabase>();
    auto& spawner = Container().Get<players::IPlayersSpawner>();
    auto& ids = Container().Get<core::IIdGenerator>();
    for (const char* name : names) {
        const core::PlayerId id = ids.GetNextPlayerId();
        const bool isLocal = settings.HasLocalPlayer && id == 1;
        infos.Add(id, {.Id = id,
                       .Name = name,
                       .Type = isLocal ? players::EPlayerType::Local : players::EPlayerType::Bot,
                       .Team = id.Value <= 5 ? EPlayerTeam::Alpha : EPlayerTeam::Bravo,
                       .Skin = "Player",
                       .LoadoutInfo = FixedLoadout(id)});
    }
    for (const players::PlayerInfo& info : infos.Values()) {
        const auto [position, rotation] = spawner.GetNextSpawnPoint(info.Team);
        _players.push_back(spawner.Spawn(info, position, rotation));
    }
    Container().Get<IGameplayBus>().Fire(GameStartSignal{.GameMode = core::EGameMode::Deathmatch});
    Container().Get<core::ITimeStampProvider>().Start();
}

void SampleMatch::Update(float deltaTime) {
    auto& events = Container().Get<core::IEngineEventMediator>();
    events.Update(deltaTime);
    events.LateUpdate(deltaTime);
}

} // namespace match
