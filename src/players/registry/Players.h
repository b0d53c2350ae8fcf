#pragma once

#include "core/entities/EntityIdDatabase.h"
#include "core/ids/Ids.h"
#include "core/ids/TextId.h"
#include "game/ids/PlayerTeam.h"

#include <cstdint>
#include <vector>

namespace players {

enum class EPlayerType {
    Local,  // a person on this device
    Remote, // controlled on another device
    Bot,
    Environment // the world itself: the killer when no player caused a death
};
BOOST_DESCRIBE_ENUM(EPlayerType, Local, Remote, Bot, Environment)

using game::EPlayerTeam;

/// The id of a skin and of the physics template for its body.
using SkinId = core::TextId<struct SkinIdTag>;

/// Component: marks an entity as a participant of the match.
struct Player {
    core::PlayerId Id;
    core::EntityId EntityId;
    EPlayerType Type = EPlayerType::Local;
    bool Enabled = false; // stays true after death; see Character::Status
};

/// Component: a participant's public profile.
struct Profile {
    core::PlayerId Id;
    core::EntityId EntityId;
    SkinId Skin;
    std::string Nickname;
    EPlayerTeam PlayerTeam = EPlayerTeam::None;
    std::string AiModel; // a bot's behaviour; empty for people
};

using IPlayersDatabase = core::IEntityIdDatabase<Player>;
using IProfileDatabase = core::IEntityIdDatabase<Profile>;

/// The teams of a game mode.
struct PlayersTeamSettings {
    int32_t TeamSize = 0;
    std::vector<EPlayerTeam> Teams;
    EPlayerTeam TeamLocalPlayer = EPlayerTeam::None;
};
BOOST_DESCRIBE_STRUCT(PlayersTeamSettings, (), (TeamSize, Teams, TeamLocalPlayer))

} // namespace players
