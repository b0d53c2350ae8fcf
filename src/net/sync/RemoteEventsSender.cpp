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
    const auto send = [&](auto PlayerStateDto::*part) {
        sent.*part = now.*part;
        OnRecord(*(now.*part));
    };
    const auto sendIfChanged = [&](auto PlayerStateDto::*part) {
        if (sent.*part != now.*part) {
            send(part);
        }
    };
    // The position comes before the character, because the character makes the player respawn there. Weapons can only
    // be applied after that.
    if (changes.HasTransform) {
        OnRecord(TransformDtoS2C{*now.Transform, playerId.Value, _clock.TimeStamp()});
    }
    if (changes.HasCharacter) {
        sendIfChanged(&PlayerStateDto::Character);
    }
    // The player's own device may already have dropped or taken a weapon, or started the ability and spent its charge.
    // It needs an answer even if nothing has changed here.
    if (changes.HasInventory) {
        send(&PlayerStateDto::Inventory);
        send(&PlayerStateDto::Weapon); // otherwise, receivers would draw every new weapon
    } else if (changes.HasWeapon) {
        sendIfChanged(&PlayerStateDto::Weapon);
    }
    if (changes.HasAbility) {
        send(&PlayerStateDto::Character);
        send(&PlayerStateDto::ActiveAbility);
    }
    if (changes.HasArms) {
        sendIfChanged(&PlayerStateDto::ArmsContext);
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
