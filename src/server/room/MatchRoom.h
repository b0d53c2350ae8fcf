#pragma once

#include "game/online/NetworkHelper.h"
#include "server/room/MatchBroadcaster.h"

namespace server {

struct MatchRoomSettings {
    int32_t id = 0; // who doesn't know it has no business here
    players::MatchInfo match;
    size_t people = 1; // who are sent here
    int32_t port = 0;
    std::string application = game::NetworkSettings().GameApplication;
    float secondsToGather = 5; // after the first has come
    float secondsToLoad = 20;
    bool isForTesters = false; // they may do anything to the match
};

/// Where people come to play a match: it begins when they are there, is told to them, and ends with the farewell.
/// Whoever is gone is given the place back, and is led by a bot's mind until then: that needs no room in the match.
class MatchRoom final {
public:
    MatchRoom(net::Transport& transport, const MatchRoomSettings& settings);

    int32_t Port() const { return _slots.Port(); }
    /// The match; null until everybody has gathered.
    OnlineMatch* Match() const { return _match.get(); }
    /// Called once for each step of the match. Errors are the caller's to log; where every step fails, the match is
    /// closed.
    void Update(float stepSeconds);
    /// Whether there is a result. Who has lost the line may yet come back for it.
    bool IsOver() const { return _stage >= EStage::Over; }
    /// Whether the farewell has been said.
    bool IsClosed() const { return _stage == EStage::Closed; }

    /// Says farewell to all who are there; once.
    void Close(const std::string& farewell);

    /// Whether so many more may come now, who then are expected.
    bool TryToAdd(size_t people = 1);

private:
    enum class EStage { Gathering, Loading, Playing, Over, Closed };

    template <class T>
    void AddHandler(ClientConnection& client, bool (MatchRoom::*handle)(ClientConnection&, const T&));
    bool OnLoaded(ClientConnection& client, const net::PlayerMatchLoadedDtoC2S& message);
    bool OnStateWanted(ClientConnection& client, const net::ApplyFirstStateDtoS2C& message);
    bool OnInput(ClientConnection& client, const net::PlayerInputMessageDtoC2S& message);
    bool OnDebugCommand(ClientConnection& client, const net::DebugCommandDtoC2S& message);

    void OnJoined(Participant& participant);
    void OnReturned(Participant& participant);

    void Step(float seconds);
    void Gather();
    void Make();
    void Load();
    void Play(float stepSeconds);
    /// Bots go on for those who have left.
    void ReplaceWhoHasLeft();
    void End();
    void SendEnd(Participant& participant);
    void WaitForFarewells();

    MatchRoomSettings _settings;
    PlayerSlots _slots;
    EStage _stage = EStage::Gathering;
    float _secondsLeft = PlayerSlots::SecondsToCome; // of the stage
    float _secondsToHear = 0;                        // until who was told the end last has surely heard it
    std::unique_ptr<OnlineMatch> _match;
    std::unique_ptr<MatchBroadcaster> _broadcaster; // of the match
    int32_t _failures = 0;                          // steps in a row that went wrong
    size_t _droppedDebugCommands = 0;
    MatchResourceUsage _usage;
    core::Lifetime _lifetime;
};

} // namespace server
