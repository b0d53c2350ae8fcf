#include "server/room/OnlineMatch.h"

#include "bots/AiComponent.h"
#include "bots/Autopilot.h"
#include "game/online/NetworkHelper.h"
#include "match/GameModesConfig.h"
#include "match/GameplayStatistics.h"
#include "match/MatchRules.h"
#include "net/sync/SyncInstallers.h"
#include "players/input/PlayerInput.h"
#include "players/movement/PlayerSeparation.h"
#include "players/registry/PlayerFillers.h"
#include "server/room/BodyHistory.h"
#include "server/room/DebugInfoWriter.h"
#include "weapons/arms/ArmsFsm.h"

#include <cmath>

namespace server {

using players::PlayerInfo;

OnlineMatch::OnlineMatch(const players::MatchInfo& match, Guests guests, bool isForTesters)
    : HeadlessMatch(match, {}, [guests = std::move(guests), isForTesters](core::Container& container) {
          container.BindInstance(std::make_unique<Guests>(guests));
          container.Bind<LoadoutValidator>();
          container.Bind<OnlineRoster>().AndSelf();
          container.Bind<BodyHistory>().AndSelf(); // after the systems that move the bodies
          container.Bind<players::PlayerSeparation>();
          container.Bind<players::PlayerComponentFiller<game::NetworkPlayer>>();
          core::RawInstaller::Install<net::RawReplicationInstaller>(container);
          if (isForTesters) {
              container.Bind<DebugInfoWriter>().AndSelf();
          }
      }) {
    constexpr int MaxFrames = 60;
    for (int i = 0; i < MaxFrames && Get<match::IGameplayFsm>().CurrentState() != match::EGameplayState::GameProcess;
         ++i) {
        Frame();
    }
    // On their own screens, players draw their weapons while the others are still loading, and may already aim when the
    // match begins. Only the hands are updated: in a frame of the match, everyone would lose a part of the time for
    // which they are invulnerable.
    for (int i = 0; i < MaxFrames; ++i) {
        Get<weapons::ArmsFsmManager>().Update(FrameSeconds);
    }
}

core::EntityId OnlineMatch::EntityOf(core::PlayerId player) {
    for (const players::Player& other : Get<core::EntitiesContext>().Values<players::Player>()) {
        if (other.Id == player) {
            return other.EntityId;
        }
    }
    return {};
}

net::MatchInfoDtoS2C OnlineMatch::InfoFor(core::PlayerId reader) {
    players::MatchInfo match = Get<players::MatchInfo>();
    match.Players = Get<players::IPlayersInfoDatabase>().Values();
    for (PlayerInfo& player : match.Players) {
        player.Type = player.Id == reader ? players::EPlayerType::Local : players::EPlayerType::Remote;
    }
    return net::ProtocolExtensions::ToDto(match);
}

/// Drops the last digits: they make no visible difference, but take up most of the bytes. Rounds down, so that a
/// grounded player stays on the ground.
static float RoundedDown(float value) {
    constexpr float Steps = 64; // per degree or metre
    return std::floor(value * Steps) / Steps;
}

net::WorldStateDtoS2C OnlineMatch::State() {
    net::WorldStateDtoS2C state = *net::ProtocolExtensions::ToDto(Get<net::IWorldStateWriter>().WriteState());
    const auto* debugInfo = Container().Find<DebugInfoWriter>();
    for (auto& [player, record] : *state.PlayersState) {
        net::BodyDto& body = *record->Body;
        body.Aim.reset(); // clients derive it from the view direction
        body.LookAt.reset();
        body.Gliding.reset(); // no fall in online modes is long enough to glide
        const auto* character = Get<core::EntitiesContext>().TryGet<players::Character>(player);
        if (character && character->Stamina < character->CurrentModel.StaminaMaximum) {
            body.Stamina = character->Stamina;
        }
        if (debugInfo) {
            record->SharedDebugInfo = debugInfo->Write(player);
        }
        record->Transform->Rotation = RoundedDown(*record->Transform->Rotation);
        record->PlayerRigidbody->GroundDistance = RoundedDown(record->PlayerRigidbody->GroundDistance);
    }
    return state;
}

net::WorldStateDtoS2C OnlineMatch::FullState() {
    return *net::ProtocolExtensions::ToDto(Get<net::IWorldStateWriter>().WriteFullState());
}

net::TickRecordDtoS2C OnlineMatch::Status(net::MatchStatusWriter& writer) {
    return {Get<core::ITimeStampProvider>().TimeStamp(), writer.Changes(Get<match::MatchStatus>())};
}

bool OnlineMatch::HasOneLifeEach() {
    return Get<players::MatchInfo>().GameMode == game::EGameMode::Gunfight &&
           !Get<match::IGunfightSettings>().HasRespawn();
}

bool OnlineMatch::IsOut(core::PlayerId player) {
    return HasOneLifeEach() && players::HasDied(*Get<players::ICharacterDatabase>().Get(EntityOf(player)));
}

bool OnlineMatch::IsNearlyOver() {
    constexpr int32_t FinalSeconds = 20;
    constexpr float FinalScoreShare = 0.85f;
    if (Get<players::MatchInfo>().GameMode == game::EGameMode::Gunfight) {
        return false; // gunfights are so short that latecomers can join and wait for the next one with the others
    }
    const match::MatchStatus& matchStatus = Get<match::MatchStatus>();
    int32_t best = matchStatus.Leader().Score;
    for (const match::TeamStatus& team : matchStatus.Teams) {
        best = std::max(best, team.Score);
    }
    const auto limit = static_cast<float>(Get<match::MatchRules>().ScoreLimit);
    const int32_t left = matchStatus.WholeSecondsLeft();
    return (left >= 0 && left < FinalSeconds) || (limit > 0 && static_cast<float>(best) >= FinalScoreShare * limit);
}

/// With one life per player, the replacement takes over that life. The last living player of a team isn't replaced,
/// because the team would lose as soon as they are removed.
bool OnlineMatch::CanBeReplaced(const PlayerInfo& player) {
    if (!HasOneLifeEach()) {
        return true;
    }
    const core::EntityId body = EntityOf(player.Id);
    bool isAlive = false;
    bool hasFriends = false;
    for (const auto& [id, character] : Get<players::ICharacterDatabase>().All()) {
        // Players who have just entered spawn in the next frame, but count as alive.
        if (character.Team == player.Team && !players::HasDied(character)) {
            (id == body ? isAlive : hasFriends) = true;
        }
    }
    return isAlive && hasFriends;
}

bool OnlineMatch::CanMakeRoom(const PlayerInfo& player) {
    return player.Type == players::EPlayerType::Bot && CanBeReplaced(player);
}

const PlayerInfo* OnlineMatch::FindBot(const std::vector<PlayerInfo>& players) {
    const auto countPeople = [&](std::optional<game::EPlayerTeam> team) {
        return std::ranges::count_if(players, [&](const PlayerInfo& other) {
            return other.Type == players::EPlayerType::Remote && (!team || other.Team == team);
        });
    };
    const auto& teams = Get<match::ICommonSettingsHelper>().CommonSettings().PlayersTeamSettings;
    const std::ptrdiff_t all = countPeople({});
    const bool areOnOneTeam = FitOnOneTeam(all + 1, teams);
    const PlayerInfo* found = nullptr;
    std::ptrdiff_t people = 0; // on the team of the best bot so far
    for (const PlayerInfo& player : players) {
        const std::ptrdiff_t count = countPeople(player.Team);
        const bool isAgainstFriends = areOnOneTeam && all > 0 && count == 0;
        if (!isAgainstFriends && (!found || (areOnOneTeam ? count > people : count < people)) && CanMakeRoom(player)) {
            found = &player;
            people = count;
        }
    }
    return found;
}

size_t OnlineMatch::CountFreeSlots() {
    std::vector<PlayerInfo> players = Get<players::IPlayersInfoDatabase>().Values();
    size_t count = 0;
    while (const PlayerInfo* bot = FindBot(players)) {
        std::ranges::find(players, bot->Id, &PlayerInfo::Id)->Type = players::EPlayerType::Remote;
        ++count;
    }
    return count;
}

PlayerInfo OnlineMatch::Enter(const PlayerInfo& guest) {
    const std::vector<PlayerInfo> players = Get<players::IPlayersInfoDatabase>().Values();
    const PlayerInfo* bot = FindBot(players);
    if (!bot) {
        throw core::InvalidOperationError("No bot can be replaced by another player.");
    }
    PlayerInfo player = Get<LoadoutValidator>().Validate(guest);
    player.Id = bot->Id;
    player.Team = bot->Team;
    if (!player.LoadoutInfo.ActiveAbility) {
        // Keeps the bot's ability, because clients can't remove it.
        player.LoadoutInfo.ActiveAbility = bot->LoadoutInfo.ActiveAbility;
    }
    TakeOver(player);
    return player;
}

std::optional<PlayerInfo> OnlineMatch::Leave(core::PlayerId player) {
    const PlayerInfo participant = Get<players::IPlayersInfoDatabase>().Get(player);
    if (!CanBeReplaced(participant)) {
        return {};
    }
    PlayerInfo bot = Get<OnlineRoster>().CreateBotPlayer(participant.Team, {});
    bot.Id = player;
    TakeOver(bot);
    return bot;
}

void OnlineMatch::SetAway(core::EntityId player, bool isAway) {
    if (isAway == Get<core::EntitiesContext>().Has<bots::AiComponent>(player)) {
        return;
    }
    auto& autopilot = Get<bots::IAutopilot>();
    if (isAway) {
        // 0 stops aiming and returns to first person, which bots never do by themselves.
        for (const auto command : {players::EInputCommand::Aim, players::EInputCommand::SetViewOffset}) {
            Get<players::IPlayerInputHandler>().ProcessInputCommand(player, command, 0);
        }
        autopilot.SwitchOn(player);
    } else {
        autopilot.SwitchOff(player);
    }
}

void OnlineMatch::TakeOver(const PlayerInfo& player) {
    auto& spawner = Get<players::IPlayersSpawner>();
    const core::EntityId body = EntityOf(player.Id);
    Get<players::IPlayersManager>().Remove(body);
    const auto forget = [&]<class T>(core::IEntityIdDatabase<T>& rest) { // data of the player who has left
        if (rest.TryGet(body)) {
            rest.Remove(body);
        }
    };
    forget(Get<players::IProfileDatabase>());
    forget(Get<core::IEntityIdDatabase<match::StatisticsEntry>>());
    Get<core::EntitiesContext>().RemoveAll(body);
    Get<players::IPlayersInfoDatabase>().Set(player.Id, player);
    const auto [position, rotation] = spawner.GetNextSpawnPoint(player.Team);
    spawner.Spawn(body, player, position, rotation);
}

} // namespace server
