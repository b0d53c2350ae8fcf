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
    /// Saves the recording to a file. Call Stop first.
    virtual void Save() = 0;
};

/// Records a match to a file. Ticks that were added before the start are included.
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
    /// Saves the recording if the settings name a file for it, even in the middle of a match.
    void OnApplicationQuit() override;
    void Dispose() override { OnApplicationQuit(); }

protected:
    void Add(ReplayTick tick);

    core::ITimeStampProvider& _clock;
    core::EntitiesContext& _entities;
    core::Lifetime _subscriptions;

private:
    players::MatchInfo Describe() const;

    const players::MatchInfo& _match;
    const players::IPlayersInfoDatabase& _players;
    const match::ICommonSettingsHelper& _rules;
    game::ReplaysSettings& _settings;
    std::vector<ReplayTick> _ticksBefore; // added before the recording started
    std::unique_ptr<RecordingFile> _recording;
    bool _hasBegun = false;
    bool _isActive = false;
};

/// Records every frame: the state of the world if states are recorded, otherwise the input of all players. Updated
/// after everything that provides input, and after the sender of events.
class GameRecorder final : public core::Extends<ARecorder, core::IEarlyUpdatable, core::ILateUpdatable> {
public:
    GameRecorder(const players::MatchInfo& match, const players::IPlayersInfoDatabase& players,
                 const match::ICommonSettingsHelper& rules, core::ITimeStampProvider& clock,
                 core::EntitiesContext& entities, players::IPlayerInputHandler& inputHandler, const InputWriter& writer,
                 const match::MatchStatus& matchStatus, game::ReplaysSettings& settings, IWorldStateWriter* states,
                 RemoteEventsSender* events, match::DebugCommandHandler* debugCommands);

    void Start() override;
    void Stop() override;
    void EarlyUpdate(float deltaTime) override;
    void LateUpdate(float deltaTime) override;

private:
    std::vector<players::PlayerInfo> Newcomers();
    void Record(const match::DebugCommand& command);

    const players::IPlayersInfoDatabase& _players;
    const InputWriter& _inputs;
    const match::MatchStatus& _matchStatus;
    IWorldStateWriter* _states; // null if inputs are recorded
    match::DebugCommandHandler* _debugCommands;
    std::vector<std::pair<core::EntityId, PlayerInputDto>> _commands; // received since the last frame
    std::vector<EntityRecord> _events;                                // sent since the last frame
    std::vector<std::string> _testerCommands;                         // received since the last frame
    core::AHashDatabase<core::PlayerId> _known;                       // players whom the recording already describes
    bool _isFirst = false;
    bool _hasSwitches = false; // whether the initial debug switches have been recorded
};

/// Returns the file name of a recording that starts at this time.
std::string RecordingName(core::LocalTime start);

} // namespace net
