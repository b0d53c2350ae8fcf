#pragma once

#include "bots/HeadlessMatch.h"
#include "match/states/GameOver.h"
#include "net/sync/RemoteEventsSender.h"
#include "server/room/Roster.h"

namespace server {

/// A match for remote players, and the updates they receive. The players' ids are 1, 2 and so on, in the order of
/// `guests`.
class OnlineMatch final : public bots::HeadlessMatch {
public:
    /// When the constructor returns, all players have spawned and nothing has happened yet. With `isForTesters`,
    /// updates include debug information.
    OnlineMatch(const players::MatchInfo& match, Guests guests, bool isForTesters = false);

    /// Raised for each event that must be sent between two state updates.
    core::Event<const net::EntityRecord&>& OnRecord() { return Get<net::RemoteEventsSender>().OnRecord; }
    core::EntityId EntityOf(core::PlayerId player);

    /// Returns everything a client needs before it loads the map. The `reader` is marked as the local player.
    net::MatchInfoDtoS2C InfoFor(core::PlayerId reader);
    net::WorldStateDtoS2C State();
    net::WorldStateDtoS2C FullState();
    /// Returns the changes to the match status since the last call. SyncData is empty if there are none.
    net::TickRecordDtoS2C StatusChanges() { return Status(_statusWriter); }
    /// Returns the complete match status.
    net::TickRecordDtoS2C Status() {
        net::MatchStatusWriter all;
        return Status(all);
    }
    /// Whether a player joining now would only see the end of the match.
    bool IsNearlyOver();
    match::GameOverInfo Result() { return Get<match::IGameOverController>().GameOverInfo(); }

    /// Whether the player has died in a match with one life each.
    bool IsOut(core::PlayerId player);
    /// Returns how many more players can enter. Bots don't count if players would end up alone against their friends.
    size_t CountFreeSlots();
    /// Replaces a bot with a player, who gets the bot's id and team but not its score, and starts at a spawn point.
    players::PlayerInfo Enter(const players::PlayerInfo& guest);
    /// Replaces a player who has left for good with a bot. Returns nullopt if the player can't be replaced at the
    /// moment.
    std::optional<players::PlayerInfo> Leave(core::PlayerId player);
    /// Switches bot control of an absent player's character on or off. The player keeps the slot,
    /// name and score, but deals and takes damage like a bot.
    void SetAway(core::EntityId player, bool isAway);

private:
    bool HasOneLifeEach();
    bool CanBeReplaced(const players::PlayerInfo& player);
    bool CanMakeRoom(const players::PlayerInfo& player);
    /// Finds the bot to replace with the next player: on the team with the most people, or with the fewest once they
    /// don't all fit on one team. Returns null if no bot can be replaced.
    const players::PlayerInfo* FindBot(const std::vector<players::PlayerInfo>& players);
    /// Removes the player with the same id, and spawns the given one with that player's entity id.
    void TakeOver(const players::PlayerInfo& player);
    net::TickRecordDtoS2C Status(net::MatchStatusWriter& writer);

    net::MatchStatusWriter _statusWriter;
};

} // namespace server
