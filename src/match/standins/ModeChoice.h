#pragma once

#include "core/modes/GameModeEvents.h"
#include "match/CommonSettings.h"

namespace match {

/// What is played, until players choose it: team deathmatch with quick returns.
class ModeChoiceStandIn final
    : public core::Implements<core::IGameplayTypeProvider, core::ICurrentSceneProvider, ICommonSettingsHelper> {
public:
    core::EGameplayType Type = core::EGameplayType::Local;
    core::EScene Scene = core::EScene::DeathmatchDay;
    match::CommonSettings Settings{
        .PlayersTeamSettings = {.TeamSize = 5,
                                .Teams = {core::EPlayerTeam::Alpha, core::EPlayerTeam::Bravo},
                                .TeamLocalPlayer = core::EPlayerTeam::Alpha},
        .WaitForRespawn = 5};

    core::EGameplayType GameplayType() const override { return Type; }
    core::EScene CurrentScene() const override { return Scene; }
    const match::CommonSettings& CommonSettings() const override { return Settings; }
};

} // namespace match
