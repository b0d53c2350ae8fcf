#include "net/replays/GameReplayer.h"

#include "core/logging/Logger.h"
#include "net/replays/AnnouncedTicks.h"

namespace net {

void GameReplayer::Start() {
    _clock.Reset();
    _isActive = _record.Ticks != nullptr;
    _isFirst = true;
}

void GameReplayer::EarlyUpdate(float deltaTime) {
    try {
        while (_isActive) {
            const ReplayTick* tick = _record.Ticks->Current();
            if (!tick) {
                _isActive = false;
                return;
            }
            if (TimestampOf(*tick) > _clock.TimeStamp()) {
                return;
            }
            std::visit([&](const auto& one) { Apply(one, deltaTime); }, *tick);
            _record.Ticks->Next();
        }
    } catch (const std::exception& error) { // the file is damaged from here on
        core::Logger::LogException(error);
        _isActive = false;
    }
}

void GameReplayer::Apply(const PlayerInputState& tick, float deltaTime) {
    for (const auto& [id, input] : tick.PlayersInput) {
        _inputs.ApplyInput(id, input, deltaTime);
    }
}

void GameReplayer::Apply(const WorldState& tick, float) {
    if (!tick.EntitiesState) {
        return;
    }
    if (std::exchange(_isFirst, false)) {
        _states.ApplyFirstState(tick);
        return;
    }
    ForEachAnnounced(tick, [this](const EntityRecord& record) { _events.Apply(record); });
    if (TellsMotion(tick)) {
        _states.ApplyState(tick);
    }
}

} // namespace net
