/*
 * Feeds the ticks of a recording back into a match. EarlyUpdate chooses how: ApplyFrame plays one
 * whole recorded frame after TakeFrame, ApplyDue plays what the clock has reached, and ApplyFirst
 * prepares a replicated match before Start. The first two use ApplyCurrent, which calls the Apply
 * overload for the tick's type and then moves on. Setting _record.Ticks to null ends playback
 * after a stop, a read error or too long a gap, because Current then returns null.
 */
#include "net/replays/GameReplayer.h"

#include "core/logging/TryOrLog.h"
#include "net/replays/TickRecords.h"
#include "net/sync/DebugCommandSerializer.h"

namespace net {

void GameReplayer::SetReplayData(const GameRecordData& record) {
    // The copy shares its ticks with the given record, so their position is shared too. Restarting
    // lets a record be played again.
    _record = record;
    if (_record.Ticks) {
        _record.Ticks->Restart();
    }
}

void GameReplayer::Start() {
    _clock.Reset();
    _stage = Current() ? EStage::Playing : EStage::Ended;
}

void GameReplayer::Stop() {
    // Keeps Ended if the recording had already finished, so callers can tell that from an early
    // stop.
    _stage = HasEnded() ? EStage::Ended : EStage::Stopped;
    _record.Ticks = nullptr;
}

ReplayTick* GameReplayer::Current() {
    try {
        return _record.Ticks ? _record.Ticks->Current() : nullptr;
    } catch (const std::exception& error) { // the file is damaged from here on
        core::Logger::LogException(error);
        _record.Ticks = nullptr;
        return nullptr;
    }
}

void GameReplayer::EarlyUpdate(float deltaTime) {
    // std::get_if returns null for a null pointer, so a recording without ticks needs no check of
    // its own here.
    if (auto* first = _stage == EStage::Loading ? std::get_if<PlayerInputState>(Current()) : nullptr) {
        ExecuteDebugCommands(
            *first); // first, so that the players are created with the debug switches from the recording
    }
    if (std::exchange(_hasFrame, false)) {
        ApplyFrame(deltaTime);
    } else if (IsActive()) {
        ApplyDue(deltaTime);
    } else if (_states && _stage == EStage::Loading && _match.CurrentState() == match::EGameplayState::GameStart) {
        ApplyFirst();
    }
    // Stopped is left out because Stop also drops the ticks, and the stage would otherwise change
    // to Ended.
    if (_stage != EStage::Stopped && !Current()) {
        _stage = EStage::Ended;
    }
}

void GameReplayer::ApplyFirst() {
    // Set before the checks, so this is tried only once. If the tick isn't a usable state, it
    // stays current for normal playback.
    _stage = EStage::PlayersReady;
    const ReplayTick* tick = Current();
    const auto* all = tick ? std::get_if<WorldState>(tick) : nullptr;
    if (!all || !all->EntitiesState) {
        return;
    }
    _states->ApplyFirstState(*all);
    if (!all->Standing.empty()) {
        _events->Apply(TickRecordDtoS2C{all->Timestamp, all->Standing});
    }
    // Set here, because the recording may contain only movement, and no record of the match's state.
    _matchStatus.State = match::EGameplayState::GameProcess;
    _record.Ticks->Next();
}

// Only the presence of a duration counts, so a frame of 0 seconds is also a start.
static const PlayerInputState* FrameStart(const ReplayTick* tick) {
    const auto* inputs = tick ? std::get_if<PlayerInputState>(tick) : nullptr;
    return inputs && inputs->FrameSeconds ? inputs : nullptr;
}

std::optional<float> GameReplayer::NextFrameSeconds() {
    const PlayerInputState* frame = FrameStart(Current());
    return frame ? frame->FrameSeconds : std::nullopt;
}

// Needs a current tick, because the first one is applied before the check. With durations 0.016,
// none, none, 0.016, one call applies the first three ticks.
void GameReplayer::ApplyFrame(float deltaTime) {
    do {
        ApplyCurrent(deltaTime);
    } while (Current() && !FrameStart(Current()));
}

static bool EndsMatch(const ReplayTick& tick) {
    const auto* state = std::get_if<WorldState>(&tick);
    bool isEnd = false;
    if (state && state->EntitiesState) {
        for (const auto& [id, entity] : *state->EntitiesState) {
            const auto* match = std::get_if<std::shared_ptr<MatchStateDtoS2C>>(&entity);
            isEnd |= match && (*match)->GameplayFsmState == static_cast<int32_t>(match::EGameplayState::GameOver);
        }
    }
    return isEnd;
}

void GameReplayer::ApplyDue(float deltaTime) {
    // With the clock at 1000, ticks at 980 and 1000 are applied and one at 1016 waits. A tick that
    // ends the match is put off only if it isn't the first of this update, so the next update does
    // apply it.
    for (bool isFirst = true; Current() && TimestampOf(*Current()) <= _clock.TimeStamp(); isFirst = false) {
        if (!isFirst && EndsMatch(*Current())) {
            return; // the match ends in the next frame, so that the last hits still take effect
        }
        ApplyCurrent(deltaTime);
    }
    const ReplayTick* next = Current();
    // Computed in 64 bits, since the difference of two 32-bit times can overflow. At clock 1000, a
    // next tick at 61000 is accepted and one at 61001 ends the replay.
    if (next && TimestampOf(*next) - int64_t(_clock.TimeStamp()) > MaxTickGap) {
        core::Logger::LogError("The recording is damaged: it has a gap of more than a minute.");
        _record.Ticks = nullptr;
    }
}

void GameReplayer::ApplyCurrent(float deltaTime) {
    // Keeps the ticks alive: applying one may end the match, and the replay with it.
    const std::shared_ptr<ReplayTicks> ticks = _record.Ticks;
    std::visit([&](auto& tick) { Apply(tick, deltaTime); }, *ticks->Current());
    ticks->Next();
}

void GameReplayer::Update(float) {
    if (auto* next = IsActive() ? std::get_if<PlayerInputState>(Current()) : nullptr) {
        ExecuteDebugCommands(*next);
    }
}

void GameReplayer::ExecuteDebugCommands(PlayerInputState& tick) {
    // Moving the commands out of the tick marks them as done, as Update, EarlyUpdate and Apply can
    // all reach the same tick.
    const auto commands = std::exchange(tick.TesterCommands, {});
    for (const std::string& command : commands.value_or(std::vector<std::string>())) {
        core::TryOrLog([&] { _debugCommands.Do(DebugCommandSerializer::Deserialize({command})); });
    }
}

void GameReplayer::Apply(PlayerInputState& tick, float deltaTime) {
    ExecuteDebugCommands(tick);
    for (const auto& pair : tick.PlayersInput) {
        core::TryOrLog([&] { _inputs.ApplyInput(pair.first, pair.second, deltaTime); });
    }
}

void GameReplayer::Apply(const WorldState& tick, float) {
    if (!_states) {
        return;
    }
    // Newcomers enter first, so that they are known before the states and events of this tick are
    // applied.
    for (const players::PlayerInfo& player : tick.Newcomers) {
        _events->Enter(player);
    }
    if (!tick.EntitiesState) {
        return;
    }
    if (IsFullState(tick)) {
        return _states->ApplyFirstState(tick);
    }
    ForEachRecord(tick, [this](const EntityRecord& record) { core::TryOrLog([&] { _events->Apply(record); }); });
    if (HasMotion(tick)) {
        _states->ApplyState(tick);
    }
}

} // namespace net
