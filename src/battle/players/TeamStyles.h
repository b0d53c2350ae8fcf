#pragma once

#include "battle/players/LocalPlayer.h"
#include "match/CommonSettings.h"
#include "match/modes/Scores.h"
#include "platform/drawing/Color.h"
#include "players/character/Character.h"
#include "players/registry/Players.h"
#include "shell/resources/PlayerColors.h"

// In which colours the sides are shown.

namespace battle {

struct TeamUiStyle {
    platform::Color Color;
};

class ITeamUiStyleDatabase {
public:
    virtual ~ITeamUiStyleDatabase() = default;
    virtual const TeamUiStyle& Get(game::EPlayerTeam team) const = 0;
};

/// The own side always has the style of Bravo, and all others that of Alpha, whatever their teams.
class ITeamColorStyleProvider : public core::Implements<shell::IPlayerColors> {
public:
    virtual const TeamUiStyle& GetTeamStyle(game::EPlayerTeam team) const = 0;
    const platform::Color& GetTeamColor(game::EPlayerTeam team) const { return GetTeamStyle(team).Color; }
    /// Of what teams take from each other, and what has a colour of its own while it is nobody's.
    platform::Color GetOwnerColor(game::EPlayerTeam owner, const platform::Color& nobodys) const {
        return owner == game::EPlayerTeam::None ? nobodys : GetTeamColor(owner);
    }
};

class TeamUiStyleDatabase final : public core::Implements<ITeamUiStyleDatabase> {
public:
    const TeamUiStyle& Get(game::EPlayerTeam team) const override;
};

class TeamColorStyleProvider final : public core::Implements<ITeamColorStyleProvider> {
public:
    TeamColorStyleProvider(const match::ICommonSettingsHelper& mode, const ILocalPlayerTeamProvider& localTeam,
                           const ITeamUiStyleDatabase& styles, const players::IProfileDatabase& profiles)
        : _mode(mode), _localTeam(localTeam), _styles(styles), _profiles(profiles) {}

    const TeamUiStyle& GetTeamStyle(game::EPlayerTeam team) const override;
    platform::Color GetPlayerColor(core::EntityId player) const override;

private:
    const match::ICommonSettingsHelper& _mode;
    const ILocalPlayerTeamProvider& _localTeam;
    const ITeamUiStyleDatabase& _styles;
    const players::IProfileDatabase& _profiles;
};

} // namespace battle
