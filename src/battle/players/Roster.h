#pragma once

#include "bots/AiModels.h"
#include "bots/BotLoadoutProvider.h"
#include "players/registry/Roster.h"
#include "shell/settings/Settings.h"
#include "storage/Statistics.h"

namespace battle {

/// Creates two teams of the same size: the local player and allied bots on Bravo, and enemy bots on Alpha.
class LocalPlayerInfoFactory : public core::Implements<players::ILocalPlayerInfoFactory> {
public:
    LocalPlayerInfoFactory(const shell::ILocalPlayerProfileStorage& profile, bots::IAiNamesProvider& names,
                           const bots::IAiModelDatabase& models, const match::ICommonSettingsHelper& mode,
                           const inventory::LocalPlayerLoadoutProvider& loadout,
                           const bots::BotLoadoutProvider& botLoadouts, const storage::IStatistics& statistics,
                           core::INonSyncRandomProvider& random)
        : _profile(profile),
          _names(names),
          _models(models),
          _mode(mode),
          _loadout(loadout),
          _botLoadouts(botLoadouts),
          _statistics(statistics),
          _random(random) {}

    players::PlayerInfo CreateBotPlayer(players::EPlayerTeam team, const std::string& aiId) override;
    players::PlayerInfo CreateBotPlayer(players::EPlayerTeam team, const std::string& aiId,
                                        const std::string& skin) override;
    std::vector<players::PlayerInfo> CreatePlayersList() override;

protected:
    int32_t TeamSize() const { return _mode.TeamSize(); }
    players::PlayerInfo CreateLocalPlayer(players::EPlayerTeam team);
    /// Picks random kinds of bots that suit the local player's number of wins. Uses every kind before repeating any.
    std::vector<std::string> PickBotKinds(int32_t count, bool isLocalAlly);

private:
    /// Picks a random skin other than the local player's, if the mode has one. Uses every such skin before repeating
    /// any.
    std::string GetRandomSkin();

    const shell::ILocalPlayerProfileStorage& _profile;
    bots::IAiNamesProvider& _names;
    const bots::IAiModelDatabase& _models;
    const match::ICommonSettingsHelper& _mode;
    const inventory::LocalPlayerLoadoutProvider& _loadout;
    const bots::BotLoadoutProvider& _botLoadouts;
    const storage::IStatistics& _statistics;
    core::IRandomProvider& _random;
    std::vector<std::string> _skins; // still unused; the last one is next
    int32_t _lastId = 0;
};

/// Creates a match without teams. The mode's team size is the total number of players.
class SoloDeathmatchLocalPlayerInfoFactory : public core::Extends<LocalPlayerInfoFactory> {
public:
    using Extends::Extends;

    std::vector<players::PlayerInfo> CreatePlayersList() override;
};

} // namespace battle
