#pragma once

#include "bots/AiModels.h"
#include "players/registry/Roster.h"
#include "shell/settings/Settings.h"

namespace battle {

/// Creates the local player, who starts unarmed, and three enemies who wait along the route: one to practise melee
/// attacks on, one to practise shooting at, and a final one.
class TutorialPlayerInfoFactory final : public core::Implements<players::ILocalPlayerInfoFactory> {
public:
    TutorialPlayerInfoFactory(const shell::ILocalPlayerProfileStorage& profile, const bots::IAiModelDatabase& models)
        : _profile(profile), _models(models) {}

    std::vector<players::PlayerInfo> CreatePlayersList() override;
    /// Throws, because nobody else can join the tutorial.
    players::PlayerInfo CreateBotPlayer(players::EPlayerTeam team, const std::string& aiId) override;
    players::PlayerInfo CreateBotPlayer(players::EPlayerTeam team, const std::string& aiId,
                                        const std::string& skin) override;

private:
    const shell::ILocalPlayerProfileStorage& _profile;
    const bots::IAiModelDatabase& _models;
};

} // namespace battle
