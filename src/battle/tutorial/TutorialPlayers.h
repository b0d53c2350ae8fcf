#pragma once

#include "bots/AiModels.h"
#include "players/registry/Roster.h"
#include "shell/settings/Settings.h"

namespace battle {

/// Somebody with bare hands, and three who wait on the way: one to strike, one to shoot, and the last one.
class TutorialPlayerInfoFactory final : public core::Implements<players::ILocalPlayerInfoFactory> {
public:
    TutorialPlayerInfoFactory(const shell::ILocalPlayerProfileStorage& profile, const bots::IAiModelDatabase& models)
        : _profile(profile), _models(models) {}

    std::vector<players::PlayerInfo> CreatePlayersList() override;
    /// An error: nobody else can join the lesson.
    players::PlayerInfo CreateBotPlayer(players::EPlayerTeam team, const std::string& aiId) override;
    players::PlayerInfo CreateBotPlayer(players::EPlayerTeam team, const std::string& aiId,
                                        const std::string& skin) override;

private:
    const shell::ILocalPlayerProfileStorage& _profile;
    const bots::IAiModelDatabase& _models;
};

} // namespace battle
