#pragma once

#include "core/logging/CountedLog.h"
#include "game/online/NetworkHelper.h"
#include "net/transport/Broadcast.h"
#include "net/transport/NetPeer.h"
#include "server/room/Allowance.h"
#include "server/room/MatchCosts.h"
#include "server/room/OnlineMatch.h"
#include "server/room/Wishes.h"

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
/// Whoever is gone is given the place back, and stands still until then.
class MatchRoom final {
public:
    MatchRoom(net::Transport& transport, const MatchRoomSettings& settings);

    int32_t Port() const { return _server.Port(); }
    /// Null until everybody has gathered.
    OnlineMatch* Match() const { return _match.get(); }
    /// Once for each step of the match.
    void Update(float stepSeconds);
    /// There is a result. Who has lost the line may yet come back for it.
    bool IsOver() const { return _stage >= EStage::Over; }
    /// The farewell has been said.
    bool IsClosed() const { return _stage == EStage::Closed; }

    /// Says farewell to all who are there; once.
    void Close(const std::string& farewell);

    /// Whether one more may come now, who then is expected.
    bool TryToAdd();

private:
    enum class EStage { Gathering, Loading, Playing, Over, Closed };

    struct Person {
        players::PlayerInfo brought;
        std::string address;                   // without the port
        std::shared_ptr<net::Session> session; // null while nobody is there
        bool hasLeft = false;                  // and wasn't cut off
        float silentSeconds = 0;               // since the last input
        core::PlayerId id;                     // from the match's making on
        core::EntityId player;
        bool hasLoaded = false;
        bool isTold = false;   // has had a full state over this line, and hears all that follows
        int32_t inputs = 0;    // since then: who plays with a window says one with each frame that is seen
        bool hasBegun = false; // was told so over this line
        size_t knownNewcomers = 0;
        float secondsToNextFullState = 0;
        Allowance fullStates{6, 2}; // as nobody dies more often
        Wishes wishes;
    };
    /// Somebody on a line.
    struct Visitor {
        std::shared_ptr<net::Session> session;
        Person* person = nullptr;                  // until it is known who it is
        Person* claimed = nullptr;                 // whose place the visitor wants back
        std::optional<players::PlayerInfo> brings; // while it isn't clear whether there is a place
        float secondsToSpeak = 5;
        Allowance offences{30, 1};
        Allowance debugCommands{20, 20};
    };

    void OnConnected(const std::shared_ptr<net::Session>& session);
    void OnDisconnected(const net::Session& session, bool isMeant);
    /// Hands the room messages of that kind. What `handle` answers with false, no client of the game would have said.
    template <class T>
    void Hear(Visitor& visitor, bool (MatchRoom::*handle)(Visitor&, const T&));

    bool OnJoin(Visitor& visitor, const net::JoinMatchDtoC2S& message);
    bool OnReturn(Visitor& visitor, const net::PlayerReconnectMessageC2S& message);
    bool OnLoaded(Visitor& visitor, const net::PlayerMatchLoadedDtoC2S& message);
    bool OnStateWanted(Visitor& visitor, const net::ApplyFirstStateDtoS2C& message);
    bool OnInput(Visitor& visitor, const net::PlayerInputMessageDtoC2S& message);
    bool OnDebugCommand(Visitor& visitor, const net::DebugCommandDtoC2S& message);

    static void Refuse(Visitor& visitor, net::MorvanthNetworkErrors code, const std::string& text);
    void FindPlace(Visitor& visitor);
    Person* FindFormer(const std::string& address, const std::string& name) const;
    void Seat(Visitor& visitor, Person& person);
    /// Once nobody plays there any more.
    void GiveBack(Visitor& visitor);
    void Offend(Visitor& visitor);
    void WatchTimes(float stepSeconds);

    void Make();
    void EnterLate(Person& person);
    /// Bots go on for them.
    void ReplaceWhoHasLeft();
    /// Everybody knows them, and how they stand.
    void Announce(const players::PlayerInfo& newcomer);
    void TellNewcomers(Person& person);
    void TellEverything(Person& person);
    void TellStart(Person& person);
    void Play(float stepSeconds);
    void TellRecord(const net::EntityRecord& record);
    bool IsWorthTelling(const net::EntityRecord& record);
    void End();
    void TellEnd(Person& person);

    template <class T>
    void Tell(Person& person, const T& message) {
        person.session->SendReliableMessageOrdered(message);
        _costs.OnMessage();
    }
    /// Who is told of the match at all.
    template <class T>
    void TellAll(const T& message, net::EDelivery delivery = net::EDelivery::ReliableOrdered);
    template <class F>
    bool IsEach(F condition) const; // of those who are there
    bool IsAnybodyThere() const;

    net::Server _server;
    MatchRoomSettings _settings;
    EStage _stage = EStage::Gathering;
    float _secondsLeft;             // of the stage
    float _secondsToHear = 0;       // until who was told the end last has surely heard it
    int32_t _toldState = -1;        // of the match
    float _secondsToMatchState = 0; // until the time alone is told again
    float _secondsToStanding = 0;
    std::vector<std::unique_ptr<Visitor>> _visitors;
    std::vector<std::unique_ptr<Person>> _people;
    std::unique_ptr<OnlineMatch> _match;
    std::vector<players::PlayerInfo> _newcomers; // who have entered late
    std::vector<float> _expected;                // the seconds left to each latecomer to come
    size_t _droppedDebugCommands = 0;
    net::Broadcast _broadcast;
    MatchCosts _costs;
    core::CountedLog _departures;
    core::Lifetime _lifetime;
};

} // namespace server
