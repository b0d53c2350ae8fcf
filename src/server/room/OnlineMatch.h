#pragma once

#include "bots/HeadlessMatch.h"
#include "match/states/GameOver.h"
#include "net/sync/RemoteEventsSender.h"
#include "server/room/Roster.h"

namespace server {

/// A match in which people of other devices take part, and what these are told of it. The people's numbers are 1 and so
/// on, in their order.
class OnlineMatch final : public bots::HeadlessMatch {
public:
    /// Everybody has appeared, and nothing has happened yet. Testers are told more than players.
    OnlineMatch(const players::MatchInfo& match, Guests guests, bool isForTesters = false);

    /// Raised for everything that is told between two states.
    core::Event<const net::EntityRecord&>& OnRecord() { return Get<net::RemoteEventsSender>().OnRecord; }
    core::EntityId EntityOf(core::PlayerId player);

    /// All that somebody must know before the map is loaded. The reader is told as the local player.
    net::MatchInfoDtoS2C InfoFor(core::PlayerId reader);
    net::WorldStateDtoS2C State();
    net::WorldStateDtoS2C FullState();
    /// What has changed of the standing since the last call; the text is empty when nothing has.
    net::TickRecordDtoS2C StatusChanges() { return Status(_statusWriter); }
    /// All of the standing.
    net::TickRecordDtoS2C Status() {
        net::MatchStatusWriter all;
        return Status(all);
    }
    /// Whether who joins now would see no more of the match than its end.
    bool IsNearlyOver();
    match::GameOverInfo Result() { return Get<match::IGameOverController>().GameOverInfo(); }

    /// How many bots could make room for others; none where the next one would have to fight against friends.
    size_t CountFreeSlots();
    /// Takes the place of a bot: its number and its body, but not its score.
    players::PlayerInfo Enter(const players::PlayerInfo& guest);
    /// A bot goes on in the place of who has left for good; nothing where nobody can.
    std::optional<players::PlayerInfo> Leave(core::PlayerId player);
    /// A bot's mind leads the player of who is away. All else stays the person's.
    void SetAway(core::EntityId player, bool isAway);

private:
    bool HasOneLifeEach();
    bool CanBeReplaced(const players::PlayerInfo& player);
    bool CanMakeRoom(const players::PlayerInfo& player);
    /// The bot that makes room for one more: beside the other people, or where fewest are when a team can't hold them
    /// all. Null when nobody can.
    const players::PlayerInfo* FindBot(const std::vector<players::PlayerInfo>& players);
    /// Lets the player appear in the body of who had that number.
    void TakeOver(const players::PlayerInfo& player);
    net::TickRecordDtoS2C Status(net::MatchStatusWriter& writer);

    net::MatchStatusWriter _statusWriter;
};

} // namespace server
