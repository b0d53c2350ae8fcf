#pragma once

#include "net/session/ReconnectionController.h"
#include "net/transport/MatchMakingNetworkService.h"

namespace net {

/// What somebody wants to play, and where to ask for it.
struct MatchRequest {
    std::string Address;
    int32_t Port = 0;
    game::EGameMode GameMode = game::EGameMode::Unknown; // any
    std::optional<game::EGameSubMode> GameSubMode;       // none: any
    std::optional<game::EScene> Scene;                   // none: any
};

/// The reason why there is no match.
struct SearchFailure {
    MorvanthNetworkErrors Kind = MorvanthNetworkErrors::ConnectionError;
    std::string Reason;    // in the network's words
    int32_t MatchPort = 0; // of the match that was found but not reached; 0 when there was none
};

/// Asks a server for a match, and leads into it. Who isn't answered or let in is tried again a few times. Players who
/// have lost the connection to a match, or closed the program in it, are first led back there or to its result.
class MatchSearch final : public core::Implements<core::IDisposable> {
public:
    MatchSearch(IMatchMakingNetworkService& queue, NetworkGameCreator& creator,
                game::IReconnectionController& connection);

    core::Event<const SearchFailure&> Failed;
    /// Called when there is a match.
    core::Event<> Found;

    void Start(const MatchRequest& request);
    /// Who waits for something that nobody else wants, plays what the others do.
    void ClearPreferences();
    /// Whether the search goes on: until one is in the match, or there is none.
    bool IsSearching() const { return _isSearching; }
    /// Whether there is a match, which is about to begin.
    bool HasFound() const { return _match.has_value(); }
    /// Whether the match's server doesn't answer, and is called again.
    bool IsMatchSilent() const { return _match && _isMatchSilent; }
    /// The reason why there was no match; empty until then.
    const std::string& Reason() const { return _reason; }
    /// Ends the search, and also the way into a match that was found.
    void Stop();
    /// What will be played: what was wished for, until the server says it. Unknown while any will do.
    std::pair<game::EGameMode, game::EGameSubMode> Expected() const;
    /// How the waiting goes; null before one is in the queue, and when the match is found.
    const MatchMakingPlayerInfoDtoS2C* Place() const;
    /// Who waits for the same match, or, if nobody does, who plays something else; else null.
    const OthersDtoS2C* Others() const;
    /// What was found goes on.
    void Dispose() override { _lifetime.End(); }

private:
    struct Match {
        std::string address;
        int32_t port = 0;
        int32_t room = 0;
        MatchDataDto kind;
    };

    /// Calls the match in which the player has a stored place. False if there is none.
    bool ComeBack();
    void Ask();
    void OnConnected();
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
    bool _isComingBack = false;     // to the stored place in a match
    bool _hasQueueAnswered = false; // in this search, so the network works
    int32_t _triesLeft = 0;
    std::optional<Match> _match;
    bool _isMatchSilent = false;
    std::string _reason;
    core::Lifetime _lifetime;
};

} // namespace net
