#include "net/sync/Conversions.h"

#include "inventory/Instances.h"
#include "net/protocol/HalfHelper.h"

namespace net::ProtocolExtensions {

using HalfHelper::SingleToUshort;
using HalfHelper::UShortToSingle;

Vector3Dto ToDto(const core::Vector3& vector) {
    return {SingleToUshort(vector.x()), SingleToUshort(vector.y()), SingleToUshort(vector.z())};
}

core::Vector3 ToClient(const Vector3Dto& record) {
    return {UShortToSingle(record.X), UShortToSingle(record.Y), UShortToSingle(record.Z)};
}

Vector2Dto ToDto(core::Vector2 vector) {
    return {vector.x, vector.y};
}

core::Vector2 ToClient(const Vector2Dto& record) {
    return {record.X, record.Y};
}

RayDto ToDto(const core::Ray& ray) {
    return {ToDto(ray.Origin), ToDto(ray.Direction)};
}

core::Ray ToClient(const RayDto& record) {
    return {ToClient(record.Origin.value_or(Vector3Dto{})), ToClient(record.Direction.value_or(Vector3Dto{}))};
}

PlayerTransformDto ToDto(const physics::PhysTransform& transform) {
    return {ToDto(transform.Position()), transform.RotationEuler().y()};
}

BodyDto ToDto(const players::Body& body) {
    const bool isFirstPerson = body.ViewOffset == core::Vector2();
    return {ToDto(body.Aim), ToDto(body.Gliding), ToDto(body.Look), ToDto(body.LookAt),
            isFirstPerson ? std::nullopt : std::optional(ToDto(body.ViewOffset))};
}

PlayerRigidbodyDto ToDto(const players::CharacterContext& movement) {
    using enum players::ECharacterState;
    const players::ECharacterState state = movement.CurrentState;
    const bool isSent = state == Sprint || state == JetpackFlying;
    return {ToDto(movement.PlayerRigidbody->Velocity), movement.PlayerRigidbody->GroundDistance,
            isSent ? std::optional(static_cast<int32_t>(state)) : std::nullopt};
}

SharedDebugInfoDto ToDto(const SharedDebugInfo& info) {
    return {ToDto(info.LastBulletRay), info.PRGCallsCount, ToDto(info.HeadHitColliderPosition),
            ToDto(info.BodyHitColliderPosition), ToDto(info.BodyHitColliderRotation)};
}

CharacterDtoS2C ToDto(const players::Character& character, core::EntityId playerId) {
    return {.Health = character.Health,
            .Armor = character.Armor,
            .AbilityCharge = character.AbilityCharge,
            .IsDead = players::IsDead(character),
            .IsRespawnActive = character.IsRespawnActive,
            .PlayerId = playerId.Value};
}

WeaponDtoS2C ToDto(const weapons::Weapon& weapon, const inventory::IAttachmentIdConverter& attachments,
                   core::EntityId playerId) {
    WeaponDtoS2C record{.NextWeaponId = weapon.NextWeaponId.Id,
                        .WeaponSlotIndex = weapon.WeaponSlotIndex,
                        .WasAiming = weapon.WasAiming,
                        .Attachments = std::vector<uint16_t>(),
                        .PlayerId = playerId.Value};
    if (const auto& next = weapon.NextWeaponInstance) {
        record.MagazineAmount = next->MagazineAmount;
        record.MagazineMax = next->MagazineMax;
        record.MagazineStorage = next->MagazineStorage;
        record.Attachments = attachments.ToNumbersArray(next->Attachments);
        record.UpgradeLevel = next->UpgradeLevel;
    }
    return record;
}

/// Returns 0 without an item. Receivers recognise that by the instance id, because 0 is also the first item's number.
static uint16_t NumberOf(const inventory::ItemInstanceId& item, const inventory::IItemIdConverter& items) {
    return item.IsNone() || item.TargetItemId.IsNull() ? 0 : items.ToNumber(item.TargetItemId);
}

InventoryDtoS2C ToDto(const inventory::PlayerInventory& inventory, const inventory::IItemIdConverter& items,
                      core::EntityId playerId) {
    return {.Weapon0Item = NumberOf(inventory.Weapons[0], items),
            .Weapon0Id = inventory.Weapons[0].Id,
            .Weapon1Item = NumberOf(inventory.Weapons[1], items),
            .Weapon1Id = inventory.Weapons[1].Id,
            .ButtGunId = inventory.ButtGunWeapon.Id,
            .PlayerId = playerId.Value};
}

inventory::ItemInstanceId ToClient(uint16_t item, int32_t instance, const inventory::IItemIdConverter& items) {
    const auto none = inventory::ItemInstanceId::None();
    if (instance == none.Id) {
        return none;
    }
    return instance == 0 ? inventory::ItemInstanceId() : inventory::ItemInstanceId{instance, items.ToId(item)};
}

ActiveAbilityDtoS2C ToDto(const inventory::ActiveAbility* ability, core::EntityId playerId) {
    if (!ability) {
        return {};
    }
    return {.Selected = true,
            .State = static_cast<int32_t>(ability->State),
            .StateTimer = ability->StateTimer,
            .CooldownTime = ability->CooldownTime,
            .PlayerId = playerId.Value};
}

ArmsContextDtoS2C ToDto(const weapons::ArmsContext& arms, core::EntityId playerId) {
    return {static_cast<int32_t>(arms.CurrentState), playerId.Value};
}

MatchStateDtoS2C ToDto(const match::MatchState& state) {
    return {state.Timer, static_cast<int32_t>(state.GameplayFsmState)};
}

static std::optional<Vector2Dto> NullIfZero(core::Vector2 input) {
    return players::IsEmpty(input) ? std::nullopt : std::optional(ToDto(input));
}

PlayerInputDto ToDto(const players::UnprocessedPlayerInput& input) {
    return {.MoveInput = NullIfZero(input.MoveInput),
            .LookInput = NullIfZero(input.LookInput),
            .DeltaTime = input.DeltaTime};
}

PlayerInputDto ToDto(const players::UnprocessedPlayerInputRudp& input) {
    PlayerInputDto record{.InputCommandArg = input.InputCommandArg, .DeltaTime = input.DeltaTime};
    if (input.InputCommand != players::EInputCommand::None) {
        record.InputCommand = static_cast<int32_t>(input.InputCommand);
    }
    return record;
}

CommandDto ToDto(const match::CommandData& command, const inventory::IItemIdConverter& items) {
    CommandDto record{.Timestamp = command.Timestamp, .Uid = command.Uid, .PlayerId = command.PlayerId.Value};
    const auto set = [&](ECommand kind) { record.Command = static_cast<int32_t>(kind); };
    if (const auto* attack = std::get_if<match::AttackData>(&command.Data)) {
        set(ECommand::Attack);
        record.AttackData = AttackDto{attack->IsMeleeAttack};
    } else if (const auto* damage = std::get_if<match::DamageData>(&command.Data)) {
        set(ECommand::Damage);
        record.DamageData = DamageDto{.Amount = damage->Amount,
                                      .Dealer = damage->Dealer.Value,
                                      .DamageType = static_cast<int32_t>(damage->DamageType),
                                      .Limb = static_cast<int32_t>(damage->Limb),
                                      .IsQuickAttack = damage->IsQuickAttack,
                                      .Item = NumberOf(damage->Item, items),
                                      .ItemId = damage->Item.Id};
    } else if (const auto* loot = std::get_if<match::LootPickUpData>(&command.Data)) {
        set(ECommand::LootPickUp);
        record.LootPickUpData = LootPickUpDto{loot->LootId.Value};
    }
    return record;
}

match::CommandData ToClient(const CommandDto& record, const inventory::IItemIdConverter& items) {
    match::CommandData command{.Timestamp = record.Timestamp, .Uid = record.Uid, .PlayerId = record.PlayerId};
    if (record.LootPickUpData) {
        command.Data = match::LootPickUpData{record.LootPickUpData->LootId};
    } else if (record.AttackData) {
        command.Data = match::AttackData{record.AttackData->IsMeleeAttack};
    } else if (const auto& damage = record.DamageData) {
        command.Data = match::DamageData{.Amount = damage->Amount,
                                         .Dealer = damage->Dealer,
                                         .DamageType = static_cast<inventory::EDamageType>(damage->DamageType),
                                         .Limb = static_cast<physics::EBodyLimb>(damage->Limb),
                                         .IsQuickAttack = damage->IsQuickAttack,
                                         .Item = ToClient(damage->Item, damage->ItemId, items)};
    }
    return command;
}

static AbilityDto ToDto(const std::optional<inventory::AbilityData>& ability) {
    return ability ? AbilityDto{ability->AbilityId.ToText(), ability->Level} : AbilityDto{"", 1};
}

static std::optional<inventory::AbilityData> ToAbility(const std::optional<AbilityDto>& record) {
    if (!record || record->AbilityId.value_or("").empty()) {
        return {};
    }
    return inventory::AbilityData{inventory::AbilityId(*record->AbilityId), record->Level};
}

PlayerLoadoutInfoDto ToDto(const inventory::PlayerLoadoutInfo& loadout) {
    PlayerLoadoutInfoDto record{.ActiveAbility = ToDto(loadout.ActiveAbility),
                                .KineticAbility = loadout.KineticAbility.ToText(),
                                .PassiveAbility1 = ToDto(loadout.PassiveAbility1),
                                .PassiveAbility2 = ToDto(loadout.PassiveAbility2),
                                .PrimaryWeapon = loadout.PrimaryWeapon.ToText(),
                                .SecondaryWeapon = loadout.SecondaryWeapon.ToText(),
                                .DebugLoadoutOverride = loadout.DebugLoadoutOverride,
                                .AmmoCountOverride = loadout.AmmoCountOverride};
    for (const auto& [weapon, attachments] : loadout.WeaponAttachments) {
        std::vector<Text>& names = *record.WeaponAttachments->Add(weapon.ToText(), std::vector<Text>());
        for (const inventory::AttachmentId& attachment : attachments) {
            names.emplace_back(attachment.ToText());
        }
    }
    for (const auto& [weapon, level] : loadout.WeaponUpgrades) {
        record.WeaponUpgrades->Add(weapon.ToText(), level);
    }
    return record;
}

inventory::PlayerLoadoutInfo ToClient(const PlayerLoadoutInfoDto& record) {
    inventory::PlayerLoadoutInfo loadout;
    loadout.ActiveAbility = ToAbility(record.ActiveAbility);
    loadout.KineticAbility = inventory::AbilityId(record.KineticAbility.value_or(""));
    loadout.PassiveAbility1 = ToAbility(record.PassiveAbility1);
    loadout.PassiveAbility2 = ToAbility(record.PassiveAbility2);
    loadout.PrimaryWeapon = inventory::ItemId(record.PrimaryWeapon.value_or(""));
    loadout.SecondaryWeapon = inventory::ItemId(record.SecondaryWeapon.value_or(""));
    loadout.DebugLoadoutOverride = record.DebugLoadoutOverride;
    loadout.AmmoCountOverride = record.AmmoCountOverride;
    for (const auto& [weapon, names] : record.WeaponAttachments.value()) {
        auto& attachments = loadout.WeaponAttachments.Add(inventory::ItemId(weapon), {});
        for (const Text& name : names.value_or(std::vector<Text>())) {
            attachments.emplace_back(name.value_or(""));
        }
    }
    for (const auto& [weapon, level] : record.WeaponUpgrades.value()) {
        loadout.WeaponUpgrades.Add(inventory::ItemId(weapon), level);
    }
    return loadout;
}

PlayerInfoDto ToDto(const players::PlayerInfo& player) {
    return {.Id = player.Id.Value,
            .Name = player.Name,
            .Type = static_cast<int32_t>(player.Type),
            .Team = static_cast<int32_t>(player.Team),
            .AiModel = player.AiModel,
            .Skin = player.Skin,
            .LoadoutInfo = ToDto(player.LoadoutInfo),
            .NotControlledRemotePlayer = player.NotControlledRemotePlayer};
}

players::PlayerInfo ToClient(const PlayerInfoDto& record) {
    players::PlayerInfo player{.Id = record.Id,
                               .Name = record.Name.value_or(""),
                               .Type = static_cast<players::EPlayerType>(record.Type),
                               .Team = static_cast<players::EPlayerTeam>(record.Team),
                               .AiModel = record.AiModel.value_or(""),
                               .Skin = record.Skin.value_or("")};
    if (record.LoadoutInfo) {
        player.LoadoutInfo = ToClient(*record.LoadoutInfo);
    }
    player.NotControlledRemotePlayer = record.NotControlledRemotePlayer;
    return player;
}

MatchInfoDtoS2C ToDto(const players::MatchInfo& match) {
    MatchInfoDtoS2C record{.RandomSeed = match.RandomSeed,
                           .Players = std::vector<std::shared_ptr<PlayerInfoDto>>(),
                           .GameMode = static_cast<int32_t>(match.GameMode),
                           .GameSubMode = static_cast<int32_t>(match.GameSubMode),
                           .Scene = static_cast<int32_t>(match.Scene),
                           .Duration = match.Duration};
    for (const players::PlayerInfo& player : match.Players) {
        record.Players->push_back(std::make_shared<PlayerInfoDto>(ToDto(player)));
    }
    return record;
}

/// Converts the fields that the description of a match shares with the message about a new player.
template <class T, class TRecord>
static T MatchOf(const TRecord& record) {
    T match;
    match.RandomSeed = record.RandomSeed;
    match.GameMode = static_cast<game::EGameMode>(record.GameMode);
    match.GameSubMode = static_cast<game::EGameSubMode>(record.GameSubMode);
    match.Scene = static_cast<game::EScene>(record.Scene);
    match.Duration = record.Duration;
    return match;
}

players::MatchInfo ToClient(const MatchInfoDtoS2C& record) {
    auto match = MatchOf<players::MatchInfo>(record);
    for (const auto& player : record.Players.value()) {
        match.Players.push_back(player ? ToClient(*player) : players::PlayerInfo());
    }
    return match;
}

players::EnterPlayerInfo ToClient(const EnterPlayerInfoDtoS2C& record) {
    auto enter = MatchOf<players::EnterPlayerInfo>(record);
    if (record.NewPlayer) {
        enter.NewPlayer = ToClient(*record.NewPlayer);
    }
    return enter;
}

} // namespace net::ProtocolExtensions
