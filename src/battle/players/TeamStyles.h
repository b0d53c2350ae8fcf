#pragma once

#include "battle/players/LocalPlayer.h"
#include "match/CommonSettings.h"
#include "match/modes/Scores.h"
#include "platform/drawing/Color.h"
#include "players/character/Character.h"
#include "players/registry/Players.h"
#include "shell/resources/PlayerColors.h"

// The colours of teams and players.

namespace battle {

struct TeamUiStyle {
    platform::Color Color;
    std::optional<platform::Color> HpBarBackColor{}; // for the missing part of an enemy's health bar
    // Icons of the marker where a player has died.
    std::string DeathIcon = "skull";
    std::string DeathFlicker{}; // icon that flickers; a disc if empty
    std::string DeathPointer = "down";
};
BOOST_DESCRIBE_STRUCT(TeamUiStyle, (), (Color, HpBarBackColor, DeathIcon, DeathFlicker, DeathPointer))

/// The colours of teams. People who can't tell red from green can distinguish them, and they stand out from the sand,
/// stone and wood of the maps.
struct TeamUiStyleDatabase {
    static constexpr const char* ConfigName = "TeamUiStyles";

    TeamUiStyle Own{{0.10f, 0.40f, 0.98f}};
    TeamUiStyle Others{{0.98f, 0.22f, 0.08f}};
    TeamUiStyle Alone{{0.86f, 0.20f, 0.55f}};
    /// The colours of players in free-for-all modes, which are vivid and easy to tell apart. They are assigned by
    /// player id, so in local matches the first is the local player's.
    std::vector<TeamUiStyle> Players{{{0.10f, 0.40f, 0.98f}}, {{0.98f, 0.16f, 0.10f}}, {{0.98f, 0.80f, 0.04f}},
                                     {{0.50f, 0.16f, 0.86f}}, {{0.06f, 0.72f, 0.24f}}, {{0.96f, 0.30f, 0.66f}},
                                     {{0.04f, 0.76f, 0.86f}}, {{0.98f, 0.50f, 0.04f}}, {{0.60f, 1.00f, 0.10f}},
                                     {{0.09f, 0.10f, 0.20f}}};

    std::string Fault() const { return Players.empty() ? "Players: expected a colour" : ""; }
    const TeamUiStyle& Get(game::EPlayerTeam team) const {
        return team == game::EPlayerTeam::Bravo ? Own : team == game::EPlayerTeam::None ? Alone : Others;
    }
};
BOOST_DESCRIBE_STRUCT(TeamUiStyleDatabase, (), (Own, Others, Alone, Players))

/// Provides the colours of teams. In team modes, the local player's side always has the style of Bravo and the other
/// side that of Alpha, whatever their real teams.
class ITeamColorStyleProvider : public core::Implements<shell::IPlayerColors> {
public:
    virtual const TeamUiStyle& GetTeamStyle(game::EPlayerTeam team) const = 0;
    /// Returns the style of the player's team, or the player's own style in free-for-all modes.
    virtual const TeamUiStyle& GetPlayerStyle(core::EntityId player) const = 0;
    platform::Color GetPlayerColor(core::EntityId player) const final { return GetPlayerStyle(player).Color; }
    const platform::Color& GetTeamColor(game::EPlayerTeam team) const { return GetTeamStyle(team).Color; }
    /// Returns the colour of something that teams capture from each other, or `neutral` while it has no owner.
    platform::Color GetOwnerColor(game::EPlayerTeam owner, const platform::Color& neutral) const {
        return owner == game::EPlayerTeam::None ? neutral : GetTeamColor(owner);
    }
};

class TeamColorStyleProvider final : public core::Implements<ITeamColorStyleProvider> {
public:
    TeamColorStyleProvider(const match::ICommonSettingsHelper& mode, const ILocalPlayerTeamProvider& localTeam,
                           const TeamUiStyleDatabase& styles, const players::IProfileDatabase& profiles)
        : _mode(mode), _localTeam(localTeam), _styles(styles), _profiles(profiles) {}

    const TeamUiStyle& GetTeamStyle(game::EPlayerTeam team) const override;
    const TeamUiStyle& GetPlayerStyle(core::EntityId player) const override;

private:
    const match::ICommonSettingsHelper& _mode;
    const ILocalPlayerTeamProvider& _localTeam;
    const TeamUiStyleDatabase& _styles;
    const players::IProfileDatabase& _profiles;
};

} // namespace battle
