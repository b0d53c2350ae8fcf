#include "net/replays/GameReplayer.h"

#include "core/logging/Attempt.h"
#include "net/replays/AnnouncedTicks.h"

namespace net {

void GameReplayer::SetReplayData(const GameRecordData& record) {
    _record = record;
    _record.Ticks->Restart();
}

void GameReplayer::Start() {
    _clock.Reset();
    _isActive = _record.Ticks != nullptr;
}

void GameReplayer::EarlyUpdate(float deltaTime) {
    try {
        if (_isActive) {
            ApplyDue(deltaTime);
        } else if (_states && !_isPeopled && _match.CurrentState() == match::EGameplayState::GameStart) {
            ApplyFirst();
        }
    } catch (const std::exception& error) { // the file is damaged from here on
        core::Logger::LogException(error);
        _isActive = false;
    }
}

void GameReplayer::ApplyFirst() {
    _isPeopled = true;
    const ReplayTick* tick = _record.Ticks ? _record.Ticks->Current() : nullptr;
    if (const auto* all = tick ? std::get_if<WorldState>(tick) : nullptr; all && all->EntitiesState) {
        _states->ApplyFirstState(*all);
        if (!all->Standing.empty()) {
            _events->Apply(TickRecordDtoS2C{all->Timestamp, all->Standing});
        }
        _record.Ticks->Next();
    }
}

void GameReplayer::ApplyDue(float deltaTime) {
    while (const ReplayTick* tick = _record.Ticks->Current()) {
        if (TimestampOf(*tick) > _clock.TimeStamp()) {
            return;
        }
        std::visit([&](const auto& one) { Apply(one, deltaTime); }, *tick);
        _record.Ticks->Next();
    }
    _isActive = false;
}

void GameReplayer::Apply(const PlayerInputState& tick, float deltaTime) {
    for (const auto& pair : tick.PlayersInput) {
        core::Attempt([&] { _inputs.ApplyInput(pair.first, pair.second, deltaTime); });
    }
}

void GameReplayer::Apply(const WorldState& tick, float) {
    if (!_states) {
        return;
    }
    ForEachAnnounced(tick, [this](const EntityRecord& record) { core::Attempt([&] { _events->Apply(record); }); });
    if (TellsMotion(tick)) {
        _states->ApplyState(tick);
    }
}

} // namespace net
