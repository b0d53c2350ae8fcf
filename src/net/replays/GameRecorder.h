#pragma once

#include "core/mediation/Updatables.h"
#include "core/time/DateTime.h"
#include "core/time/TimestampProvider.h"
#include "match/CommonSettings.h"
#include "match/DebugCommandHandler.h"
#include "net/replays/RecordingFile.h"
#include "net/sync/Input.h"
#include "net/sync/RemoteEventsSender.h"
#include "players/registry/PlayerServices.h"

namespace net {

class IGameRecorder {
public:
    virtual ~IGameRecorder() = default;
    virtual bool IsActive() const = 0;
    virtual void Start() = 0;
    virtual void Stop() = 0;
    /// What was recorded until now becomes a file.
    virtual void Save() = 0;
};

/// The file of a match: it has what was added before the start, too, until it is saved.
class ARecorder : public core::Implements<IGameRecorder, core::IApplicationQuitListener, core::IDisposable> {
public:
    ARecorder(const players::MatchInfo& match, const players::IPlayersInfoDatabase& players,
              const match::ICommonSettingsHelper& rules, core::ITimeStampProvider& clock,
              core::EntitiesContext& entities, game::ReplaysSettings& settings)
        : _clock(clock), _entities(entities), _match(match), _players(players), _rules(rules), _settings(settings) {}

    bool IsActive() const override { return _isActive; }
    void Start() override;
    void Stop() override { _isActive = false; }
    void Save() override;
    /// Who has named a file wants it, however far the match has come.
    void OnApplicationQuit() override;
    void Dispose() override { OnApplicationQuit(); }

protected:
    void Add(ReplayTick tick);

    core::ITimeStampProvider& _clock;
    core::EntitiesContext& _entities;
    core::Lifetime _listening;

private:
    players::MatchInfo Describe() const;

    const players::MatchInfo& _match;
    const players::IPlayersInfoDatabase& _players;
    const match::ICommonSettingsHelper& _rules;
    game::ReplaysSettings& _settings;
    std::vector<ReplayTick> _ticksBefore; // the start
    std::unique_ptr<RecordingFile> _recording;
    bool _hasBegun = false;
    bool _isActive = false;
};

/// Keeps what happens in each frame: where the match tells of itself, how everybody stands, and else what everybody
/// does. It comes after all that give inputs, and after who tells.
class GameRecorder final : public core::Extends<ARecorder, core::IEarlyUpdatable, core::ILateUpdatable> {
public:
    GameRecorder(const players::MatchInfo& match, const players::IPlayersInfoDatabase& players,
                 const match::ICommonSettingsHelper& rules, core::ITimeStampProvider& clock,
                 core::EntitiesContext& entities, players::IPlayerInputHandler& door, const InputWriter& writer,
                 const match::MatchStatus& matchStatus, game::ReplaysSettings& settings, IWorldStateWriter* states,
                 RemoteEventsSender* events, match::DebugCommandHandler* outside);

    void Start() override;
    void Stop() override;
    void EarlyUpdate(float deltaTime) override;
    void LateUpdate(float deltaTime) override;

private:
    std::vector<players::PlayerInfo> Newcomers();
    void Keep(const match::DebugCommand& command);

    const players::IPlayersInfoDatabase& _players;
    const InputWriter& _inputs;
    const match::MatchStatus& _matchStatus;
    IWorldStateWriter* _states; // null where inputs are recorded
    match::DebugCommandHandler* _outside;
    std::vector<std::pair<core::EntityId, PlayerInputDto>> _commands; // since the last frame
    std::vector<EntityRecord> _events;                                // since the last frame
    std::vector<std::string> _testerCommands;                         // since the last frame
    core::AHashDatabase<core::PlayerId> _known;                       // whom the recording has described
    bool _isFirst = false;
    bool _hasSwitches = false; // those that a tester has left are in the recording
};

/// The name of a recording that began then.
std::string RecordingName(core::LocalTime start);

} // namespace net
