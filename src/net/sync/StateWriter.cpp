#include "net/sync/StateWriter.h"

#include "game/online/NetworkHelper.h"
#include "inventory/Loot.h"
#include "net/sync/Conversions.h"

namespace net {

using ProtocolExtensions::ToDto;

PlayerStateDto StateWriter::WritePlayerState(core::EntityId playerId) const {
    // Null for players without a network connection.
    const auto* sender = _entities.TryGet<game::NetworkPlayer>(playerId);
    return {.Transform = ToDto(*_entities.Get<physics::PhysTransform>(playerId)),
            .Body = ToDto(*_entities.Get<players::Body>(playerId)),
            .PlayerRigidbody = ToDto(*_entities.Get<players::CharacterContext>(playerId)),
            .ClientTimeStamp = sender ? sender->ClientTimeStamp : 0};
}

PlayerStateDto StateWriter::WriteFullPlayerState(core::EntityId playerId) const {
    PlayerStateDto record = WritePlayerState(playerId);
    record.ClientTimeStamp = 0;
    record.Weapon = ToDto(*_entities.Get<weapons::Weapon>(playerId), _attachments, playerId);
    record.Character = ToDto(*_entities.Get<players::Character>(playerId), playerId);
    record.Inventory = ToDto(*_entities.Get<inventory::PlayerInventory>(playerId), _items, playerId);
    record.ActiveAbility = ToDto(_entities.TryGet<inventory::ActiveAbility>(playerId), playerId);
    record.ArmsContext = ToDto(*_entities.Get<weapons::ArmsContext>(playerId), playerId);
    return record;
}

LootStateDtoS2C StateWriter::WriteLootState(core::EntityId lootId) const {
    const auto& loot = *_entities.Get<inventory::ItemLoot>(lootId);
    LootStateDtoS2C record{.ItemId = _items.ToNumber(loot.ItemId),
                           .Position = ToDto(_entities.Get<physics::PhysTransform>(lootId)->Position()),
                           .Dropped = loot.Dropped};
    if (!loot.PreviousOwner.IsNull()) {
        record.PreviousOwner = loot.PreviousOwner.Value;
    }
    if (const auto* weapon = _entities.TryGet<inventory::WeaponLoot>(lootId)) {
        record.UpgradeLevel = weapon->UpgradeLevel;
        record.Attachments = _attachments.ToNumbersArray(weapon->Attachments);
        record.MagazineMax = weapon->MagazineMax;
        record.CurrentMagazine = weapon->CurrentMagazine;
        record.CurrentStorage = weapon->CurrentStorage;
    }
    return record;
}

MatchStateDtoS2C StateWriter::WriteMatchState(core::EntityId matchId) const {
    return ToDto(*_entities.Get<match::MatchState>(matchId));
}

CommandDtoS2C StateWriter::WriteCommand(const match::CommandData& command) const {
    return {ToDto(command, _items)};
}

WorldState WorldStateWriter::Begin() const {
    WorldState state{.Timestamp = _clock.TimeStamp()};
    state.EntitiesState.emplace();
    return state;
}

WorldState WorldStateWriter::WriteState() {
    WorldState state = Begin();
    for (auto&& [id, player] : _entities.All<players::Player>()) {
        state.EntitiesState->Set(id.Value, std::make_shared<PlayerStateDto>(_writer.WritePlayerState(id)));
    }
    return state;
}

WorldState WorldStateWriter::WriteFullState() {
    WorldState state = Begin();
    for (auto&& [id, player] : _entities.All<players::Player>()) {
        state.EntitiesState->Set(id.Value, std::make_shared<PlayerStateDto>(_writer.WriteFullPlayerState(id)));
    }
    for (auto&& [id, loot] : _entities.All<inventory::ItemLoot>()) {
        state.EntitiesState->Set(id.Value, std::make_shared<LootStateDtoS2C>(_writer.WriteLootState(id)));
    }
    for (auto&& [id, match] : _entities.All<match::MatchState>()) {
        state.EntitiesState->Set(id.Value, std::make_shared<MatchStateDtoS2C>(_writer.WriteMatchState(id)));
        break;
    }
    return state;
}

} // namespace net
