#pragma once

#include "net/session/ReconnectionController.h"
#include "net/transport/MatchMakingNetworkService.h"

namespace net {

/// The match that a player wants, and the server to ask for it.
struct MatchRequest {
    std::string Address;
    int32_t Port = 0;
    game::EGameMode GameMode = game::EGameMode::Unknown; // Unknown: any
    std::optional<game::EGameSubMode> GameSubMode;       // nullopt: any
    std::optional<game::EScene> Scene;                   // nullopt: any
};

/// The reason why a search has failed.
struct SearchFailure {
    MorvanthNetworkErrors Kind = MorvanthNetworkErrors::ConnectionError;
    std::string Reason;    // the network layer's error message
    int32_t MatchPort = 0; // of a match that was found but not reached; 0 if none was found
};

/// Asks a server for a match, and joins it. Tries again a few times if the server doesn't answer or the match refuses
/// the player. If the player has lost the connection to a match, or closed the program during one, first returns to
/// that match or its result. If the match doesn't respond, but hasn't ended either, keeps trying for about half a
/// minute before it looks for another one.
class MatchSearch final : public core::Implements<core::IDisposable> {
public:
    MatchSearch(IMatchMakingNetworkService& queue, NetworkGameCreator& creator,
                game::IReconnectionController& connection);

    core::Event<const SearchFailure&> Failed;
    /// Raised when a match has been found.
    core::Event<> Found;

    void Start(const MatchRequest& request);
    /// Searches for any match from now on, for players who are waiting for a mode that nobody else wants.
    void ClearPreferences();
    /// Whether a search is running. Stays true after a match has been found, until the search fails or Stop is called.
    bool IsSearching() const { return _isSearching; }
    /// Whether a match has been found and is about to begin.
    bool HasFound() const { return _match.has_value(); }
    /// Whether the match's server has stopped answering, so that the game is trying to reconnect.
    bool IsMatchSilent() const { return (_match || _isMatchRunning) && _isMatchSilent; }
    /// Returns why the search has failed; empty until then.
    const std::string& Reason() const { return _reason; }
    /// Cancels the search, including the connection to a match that was found.
    void Stop();
    /// Returns the mode and variant that will be played: the requested ones, until the server has chosen. Unknown if
    /// any will do.
    std::pair<game::EGameMode, game::EGameSubMode> Expected() const;
    /// Returns the status in the queue; null before the player is in the queue, and after a match has been found.
    const MatchMakingPlayerInfoDtoS2C* QueueStatus() const;
    /// Returns the players who are waiting for the same match. If there are none, returns those whom the player could
    /// join by accepting any match. May be null.
    const OthersDtoS2C* Others() const;
    /// Unlike `Stop`, doesn't leave a match that has been found.
    void Dispose() override { _lifetime.End(); }

private:
    struct Match {
        std::string address;
        int32_t port = 0;
        int32_t room = 0;
        MatchDataDto kind;
    };

    /// Reconnects to the match in which the player has a stored slot.
    void ReturnToMatch();
    void AskQueue();
    void OnConnected();
    void OnMatchStatus(GameRoomState match);
    void EnterQueue();
    void OnFound(const Match& match);
    void Join();
    void OnQueueError(MorvanthNetworkErrors kind, const std::string& reason);
    void OnMatchLost();
    void Fail(const SearchFailure& failure);

    IMatchMakingNetworkService& _queue;
    NetworkGameCreator& _creator;
    MatchRequest _request;
    bool _isSearching = false;
    bool _isReturning = false;    // returning to the match of the stored ticket
    bool _isMatchRunning = false; // whether the queue says that this match may still be running
    int32_t _failedReturns = 0;   // attempts to return to it while it was silent, since the player was last in a match
    int32_t _triesLeft = 0;
    std::optional<Match> _match;
    bool _isMatchSilent = false;
    std::string _reason;
    core::Lifetime _lifetime;
};

} // namespace net
