#include "net/sync/RemoteEventsSender.h"

#include "net/sync/Conversions.h"

namespace net {

using ProtocolExtensions::ToDto;

static constexpr float SecondsBetweenMatchStates = 0.1f;

void RemoteEventsSender::OnAddCommand(const match::CommandData& command) {
    OnRecord(_writer.WriteCommand(command));
}

void RemoteEventsSender::UpdateLootState(core::EntityId lootId, bool isDestroyed) {
    LootStateDtoS2C record = _writer.WriteLootState(lootId);
    record.IsDestroy = isDestroyed;
    record.EntityId = lootId.Value;
    OnRecord(std::move(record));
}

void RemoteEventsSender::LateUpdate(float deltaTime) {
    for (const auto& [playerId, changes] : std::exchange(_changes, {})) {
        if (_entities.Has<players::Character>(playerId)) { // players without a character have left
            Send(playerId, changes);
        }
    }
    _secondsToMatchState -= deltaTime;
    const auto* state = _entities.TryGetSingleValue<match::MatchState>();
    const bool hasChanged = state && std::exchange(_sentState, state->GameplayFsmState) != state->GameplayFsmState;
    if (_hasNewMatchState || hasChanged || _secondsToMatchState <= 0) {
        SendMatchState();
    }
}

void RemoteEventsSender::Send(core::EntityId playerId, const Changes& changes) {
    const PlayerStateDto now = _writer.WriteFullPlayerState(playerId);
    PlayerStateDto& sent = _sent.GetOrAdd(playerId);
    const auto sendPart = [&](auto PlayerStateDto::*part) {
        if (sent.*part != now.*part) {
            sent.*part = now.*part;
            OnRecord(*(now.*part));
        }
    };
    // The position comes before the character, because the character makes the player respawn there. Weapons can only
    // be applied after that.
    if (changes.HasTransform) {
        OnRecord(TransformDtoS2C{*now.Transform, playerId.Value, _clock.TimeStamp()});
    }
    if (changes.HasCharacter) {
        sendPart(&PlayerStateDto::Character);
    }
    if (changes.HasInventory) {
        sendPart(&PlayerStateDto::Inventory);
    }
    if (changes.HasWeapon) {
        sendPart(&PlayerStateDto::Weapon);
    }
    if (changes.HasAbility) {
        sendPart(&PlayerStateDto::ActiveAbility);
    }
    if (changes.HasArms) {
        sendPart(&PlayerStateDto::ArmsContext);
    }
}

void RemoteEventsSender::SendMatchState() {
    _hasNewMatchState = false;
    _secondsToMatchState = SecondsBetweenMatchStates;
    if (std::string changes = _statusWriter.Changes(_matchStatus); !changes.empty()) {
        OnRecord(TickRecordDtoS2C{_clock.TimeStamp(), std::move(changes)});
    }
    if (const match::MatchState* state = _entities.TryGetSingleValue<match::MatchState>()) {
        OnRecord(ToDto(*state)); // last, because receivers read the result as soon as the match is over
    }
}

} // namespace net
