#pragma once

#include "core/math/Geometry.h"
#include "inventory/ActiveAbilities.h"
#include "inventory/Inventory.h"
#include "inventory/ItemTables.h"
#include "match/Commands.h"
#include "match/states/GameplayStates.h"
#include "net/protocol/MatchRecords.h"
#include "net/sync/SharedDebugInfo.h"
#include "physics/PhysTransform.h"
#include "players/bodies/Body.h"
#include "players/character/Character.h"
#include "players/input/PlayerInput.h"
#include "players/movement/CharacterContext.h"
#include "players/registry/PlayerInfo.h"
#include "weapons/Arms.h"
#include "weapons/Weapons.h"

// Converts the game's types to protocol records and back. Coordinates lose precision, because they are sent as 16-bit
// numbers.

namespace net {

/// The type of data in a CommandDto.
enum class ECommand : int32_t { Attack, Damage, LootPickUp };
BOOST_DESCRIBE_ENUM(ECommand, Attack, Damage, LootPickUp)

} // namespace net

namespace net::ProtocolExtensions {

Vector3Dto ToDto(const core::Vector3& vector);
core::Vector3 ToClient(const Vector3Dto& record);
Vector2Dto ToDto(core::Vector2 vector);
core::Vector2 ToClient(const Vector2Dto& record);
RayDto ToDto(const core::Ray& ray);
/// Missing values become zero.
core::Ray ToClient(const RayDto& record);

PlayerTransformDto ToDto(const physics::PhysTransform& transform);
BodyDto ToDto(const players::Body& body);
PlayerRigidbodyDto ToDto(const players::CharacterContext& movement);
SharedDebugInfoDto ToDto(const SharedDebugInfo& info);

CharacterDtoS2C ToDto(const players::Character& character, core::EntityId playerId);
/// Converts the weapon that is in hand or about to be drawn. Without a weapon, the ammunition is 0.
WeaponDtoS2C ToDto(const weapons::Weapon& weapon, const inventory::IAttachmentIdConverter& attachments,
                   core::EntityId playerId);
InventoryDtoS2C ToDto(const inventory::PlayerInventory& inventory, const inventory::IItemIdConverter& items,
                      core::EntityId playerId);
/// `ability` is null for a player without an ability.
ActiveAbilityDtoS2C ToDto(const inventory::ActiveAbility* ability, core::EntityId playerId);
ArmsContextDtoS2C ToDto(const weapons::ArmsContext& arms, core::EntityId playerId);
MatchStateDtoS2C ToDto(const match::MatchState& state);

/// Converts the two fields that identify a weapon or explosive. Returns None for an empty weapon slot, and a null id
/// for damage that no item has dealt.
inventory::ItemInstanceId ToClient(uint16_t item, int32_t instance, const inventory::IItemIdConverter& items);

PlayerInputDto ToDto(const players::UnprocessedPlayerInput& input);
PlayerInputDto ToDto(const players::UnprocessedPlayerInputRudp& input);

CommandDto ToDto(const match::CommandData& command, const inventory::IItemIdConverter& items);
/// If a record has several payloads, loot takes precedence over attacks, and attacks over damage.
match::CommandData ToClient(const CommandDto& record, const inventory::IItemIdConverter& items);

PlayerLoadoutInfoDto ToDto(const inventory::PlayerLoadoutInfo& loadout);
inventory::PlayerLoadoutInfo ToClient(const PlayerLoadoutInfoDto& record);
PlayerInfoDto ToDto(const players::PlayerInfo& player);
players::PlayerInfo ToClient(const PlayerInfoDto& record);
MatchInfoDtoS2C ToDto(const players::MatchInfo& match);
players::MatchInfo ToClient(const MatchInfoDtoS2C& record);
players::EnterPlayerInfo ToClient(const EnterPlayerInfoDtoS2C& record);

} // namespace net::ProtocolExtensions
