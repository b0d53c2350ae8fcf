#include "net/sync/EntityApplicators.h"

#include "core/logging/Logger.h"
#include "inventory/InventorySignals.h"
#include "inventory/ItemsConst.h"
#include "players/signals/PlayerSignals.h"

#include <cmath>

namespace net {

using ProtocolExtensions::ToClient;

void PlayerStateApplicator::Create(core::EntityId id, const PlayerStateDto&) {
    const core::PlayerId number = core::GetPlayerId(id);
    const players::PlayerInfo info = _infos.Get(number);
    if (info.Id == -1) {
        core::Logger::LogWarning("Player '{0}' not found in IPlayersInfoDatabase", number);
        return;
    }
    _players.Create(id, info);
    _manager.EnableWaiting();
}

void PlayerStateApplicator::Update(core::EntityId id, const PlayerStateDto& record, bool isFirst) {
    const auto* player = _entities.TryGet<players::Player>(id);
    if (!player || !player->Enabled) {
        const auto* character = _entities.TryGet<players::Character>(id);
        if (!character || IsAlive(*character)) { // else it has died before this device came
            core::Logger::LogWarning("Attempt to apply state for disabled player {0}", id);
        }
        return;
    }
    if (record.SharedDebugInfo) {
        Apply(id, *record.SharedDebugInfo);
    }
    auto* character = _entities.TryGet<players::Character>(id);
    const bool isDying = character && character->Health <= 0; // told by a record: the next frame announces it
    if (isFirst) {
        if (record.Inventory) {
            UpdateComponent(id, *record.Inventory);
        }
        if (record.Weapon) {
            UpdateComponent(id, *record.Weapon);
        }
        if (record.Character) {
            UpdateComponent(id, *record.Character);
        }
    }
    if (record.ArmsContext) {
        UpdateComponent(id, *record.ArmsContext);
    }
    if (isFirst && record.ActiveAbility) {
        UpdateComponent(id, *record.ActiveAbility);
    }
    if (record.Transform) { // else it is the own player, who is ahead of what is told
        UpdateComponent(id, *record.Transform);
        SelectChosenWeapon(id);
        Reload(id);
    }
    if (record.Body) {
        Apply(id, *record.Body);
    }
    if (record.PlayerRigidbody) {
        Apply(id, *record.PlayerRigidbody);
    }
    if (isFirst && record.Character && record.Character->IsDead && character && IsAlive(*character) && !isDying) {
        character->Status = players::ECharacterStatus::Dead; // since before this device came: nobody dies now
        _manager.Disable(id);                                // nor does anybody see him until the return
    }
}

void PlayerStateApplicator::UpdateComponent(core::EntityId playerId, const match::CommandData& command) {
    if (const auto* attack = std::get_if<match::AttackData>(&command.Data)) {
        FinishDrawing(playerId);
        if (attack->IsMeleeAttack) {
            _attacks.AttackMelee(playerId);
        } else if (_entities.Get<weapons::Weapon>(playerId)->WeaponInstance) {
            _attacks.Attack(playerId, core::EntityId::Null);
        }
    } else if (const auto* damage = std::get_if<match::DamageData>(&command.Data)) {
        _damage.Damage_Network(playerId, damage->Dealer, damage->DamageType, damage->Limb, damage->Amount,
                               damage->IsQuickAttack);
    } else if (const auto* loot = std::get_if<match::LootPickUpData>(&command.Data)) {
        if (loot->LootId == playerId) {
            _finderOfRounds = playerId;
        } else {
            _lootPickUp.PickUp_Network(playerId, loot->LootId);
        }
    } else {
        throw core::ArgumentError("A player did something unknown.", "command");
    }
}

void PlayerStateApplicator::FinishDrawing(core::EntityId playerId) {
    const auto hands = _entities.Get<weapons::Weapon>(playerId);
    const auto inventory = _entities.Get<inventory::PlayerInventory>(playerId);
    if (hands && inventory && inventory->HasWeapon(hands->NextWeaponId) && _arms.IsWeaponSelectionState(playerId) &&
        hands->WeaponInstance != hands->NextWeaponInstance) {
        _hands.SetWeapon(playerId, inventory::ItemInstanceId(hands->NextWeaponId));
    }
}

void PlayerStateApplicator::UpdateComponent(core::EntityId playerId, const CharacterDtoS2C& record) {
    const auto character = _entities.Get<players::Character>(playerId);
    if (!character) {
        return;
    }
    if (players::IsDead(*character) && !record.IsDead) {
        _respawner.Respawn(playerId);
    }
    if (record.IsRespawnActive && !character->IsRespawnActive) {
        _respawner.StartRespawn(playerId);
    }
    character->IsRespawnActive = record.IsRespawnActive;
    const auto take = [](float& value, float told) {
        constexpr float least = 0.001f;
        if (std::abs(value - told) >= least) {
            value = told;
        }
    };
    take(character->Health, record.Health);
    if (character->Armor > 0 && record.Armor == 0 && !record.IsDead) { // by a hit that left nothing for the body
        _bus.Fire(players::PlayerArmorDestroyedSignal{.ArmorOwnerId = playerId});
    }
    take(character->Armor, record.Armor);
    take(character->AbilityCharge, record.AbilityCharge);
}

void PlayerStateApplicator::SelectChosenWeapon(core::EntityId playerId) {
    const auto weapon = _entities.Get<weapons::Weapon>(playerId);
    const auto inventory = _entities.Get<inventory::PlayerInventory>(playerId);
    const int32_t* chosen = _chosenWeapons.Find(playerId);
    if (!weapon || !inventory || !chosen || weapon->NextWeaponId.Id == *chosen ||
        _arms.IsWeaponSelectionState(playerId)) {
        return;
    }
    const auto found = std::ranges::find(inventory->Weapons, *chosen, &inventory::ItemInstanceId::Id);
    if (found != inventory->Weapons.end()) {
        _arms.TryToSelectWeapon(playerId, inventory::ItemInstanceId(*found));
    }
}

void PlayerStateApplicator::Reload(core::EntityId playerId) {
    bool* isTold = _toReload.Find(playerId);
    if (isTold && *isTold && !_arms.IsWeaponSelectionState(playerId)) {
        *isTold = false;
        if (!_arms.IsReloadingState(playerId)) {
            _arms.StartReload(playerId);
        }
    }
}

void PlayerStateApplicator::UpdateComponent(core::EntityId playerId, const WeaponDtoS2C& record) {
    const auto weapon = _entities.GetShared<weapons::Weapon>(playerId);
    const auto inventory = _entities.GetShared<inventory::PlayerInventory>(playerId);
    if (!weapon || !inventory) {
        return;
    }
    _chosenWeapons.Set(playerId, record.NextWeaponId);
    SelectChosenWeapon(playerId);
    const auto next = weapon->NextWeaponInstance;
    const bool isMeant = next && next->TargetInstanceId.Id == record.NextWeaponId;
    if (isMeant && next != weapon->WeaponInstance) { // before it is drawn and seen
        next->Attachments = _attachments.ToIdsArray(record.Attachments.value_or(std::vector<uint16_t>()));
    }
    if (weapon->WasAiming != record.WasAiming) {
        if (record.WasAiming) {
            _arms.ChangeAiming(playerId);
        } else {
            _aiming.StopAiming(playerId);
        }
    }
    if (isMeant) {
        const int32_t found = record.MagazineStorage - next->MagazineStorage;
        next->MagazineAmount = record.MagazineAmount;
        next->MagazineMax = record.MagazineMax;
        next->MagazineStorage = record.MagazineStorage;
        if (std::exchange(_finderOfRounds, {}) == playerId && found > 0) {
            _bus.Fire(inventory::ItemLootPickUpSignal{playerId, playerId, inventory::ItemsConst::UniversalAmmunition,
                                                      inventory::EItemType::Ammunition, found});
        }
    }
}

std::vector<inventory::ItemInstanceId> PlayerStateApplicator::OwnedWeapons() const {
    std::vector<inventory::ItemInstanceId> weapons;
    for (const inventory::PlayerInventory& inventory : _entities.Values<inventory::PlayerInventory>()) {
        weapons.insert(weapons.end(), {inventory.Weapons[0], inventory.Weapons[1], inventory.ButtGunWeapon});
    }
    return weapons;
}

void PlayerStateApplicator::UpdateComponent(core::EntityId playerId, const InventoryDtoS2C& record) {
    const inventory::ItemInstanceId told[] = {ToClient(record.Weapon0Item, record.Weapon0Id, _items),
                                              ToClient(record.Weapon1Item, record.Weapon1Id, _items)};
    const auto inventory = _entities.GetShared<inventory::PlayerInventory>(playerId);
    if (!inventory) {
        return;
    }
    std::vector<std::shared_ptr<inventory::WeaponInstance>> before;
    for (const inventory::ItemInstanceId& weapon : OwnedWeapons()) {
        before.push_back(_instances.TryGet(weapon));
    }
    const auto forEachOther = [&](auto change) {
        for (int32_t cell = 0; cell < 2; ++cell) {
            const auto index = static_cast<size_t>(cell);
            if (inventory->Weapons[index] != told[index]) {
                change(cell, told[index]);
            }
        }
    };
    // First out, then in: a weapon may have changed its cell, and what is taken out ends.
    forEachOther([&](int32_t cell, const auto&) {
        if (!inventory->Weapons[static_cast<size_t>(cell)].IsNone()) {
            _weapons.RemoveWeaponFromCell(playerId, cell);
        }
    });
    forEachOther([&](int32_t cell, const auto& weapon) {
        if (!weapon.IsNone()) {
            _weapons.PutWeaponToCell(playerId, weapon, cell);
        }
    });
    if (inventory->ButtGunWeapon.Id != record.ButtGunId) {
        _buttGuns.GiveButtGun(playerId, {record.ButtGunId, inventory::ItemId("Weapon.Fist")});
    }
    // Until it was told, this device has numbered weapons by itself: the number that went may be another one's by now.
    const std::vector<inventory::ItemInstanceId> owned = OwnedWeapons();
    for (const auto& weapon : before) {
        if (weapon && !_instances.Has(weapon->TargetInstanceId) &&
            std::ranges::find(owned, weapon->TargetInstanceId) != owned.end()) {
            _instances.Add(weapon);
        }
    }
}

void PlayerStateApplicator::UpdateComponent(core::EntityId playerId, const ActiveAbilityDtoS2C& record) {
    using enum inventory::EAbilityState;
    const auto* ability = _entities.TryGet<inventory::ActiveAbility>(playerId);
    if (record.Selected != (ability != nullptr)) {
        core::Logger::LogWarning("Ability selection inconsistency. data.Selected={0}",
                                 record.Selected ? "True" : "False");
        return;
    }
    const auto told = static_cast<inventory::EAbilityState>(record.State);
    if (!ability || ability->State == told) {
        return;
    }
    if (told == PreActive || told == Active) {
        _abilities.UseAbility_Network(playerId);
    } else if (told == Cooldown && ability->State == Active) {
        _abilities.CooldownAbility(playerId);
    }
}

void PlayerStateApplicator::UpdateComponent(core::EntityId playerId, const ArmsContextDtoS2C& record) {
    using enum weapons::EArmsState;
    const auto arms = _entities.Get<weapons::ArmsContext>(playerId);
    const auto told = static_cast<weapons::EArmsState>(record.CurrentState);
    if (!arms) {
        return;
    }
    _toReload.Set(playerId, told == Reloading);
    Reload(playerId);
    if (told == Attack) {
        _arms.Attack(playerId, false);
    }
    if (told == Sheathing && !_arms.IsWeaponSelectionState(playerId)) { // also before something is used
        arms->Ask(weapons::EArmsCommand::Sheath);
    }
    _consumables.UseConsumable_Network(playerId, told == UseConsumable);
}

void PlayerStateApplicator::UpdateComponent(core::EntityId playerId, const PlayerTransformDto& record) {
    const auto transform = _entities.Get<physics::PhysTransform>(playerId);
    if (!transform) {
        return;
    }
    const core::Vector3 rotation = record.Rotation ? core::Vector3(0, *record.Rotation, 0) : transform->RotationEuler();
    if (record.Position) {
        transform->SetPosition(ToClient(*record.Position));
    }
    transform->SetRotationEuler(rotation);
}

void PlayerStateApplicator::Apply(core::EntityId playerId, const SharedDebugInfoDto& record) {
    if (!_entities.Has<SharedDebugInfo>(playerId)) {
        _entities.Add(playerId, std::make_shared<SharedDebugInfo>());
    }
    SharedDebugInfo& info = *_entities.Get<SharedDebugInfo>(playerId);
    if (record.LastBulletRay) {
        const core::Ray told = ToClient(*record.LastBulletRay);
        if (told.Direction != info.LastBulletRay.Direction) {
            info.LastBulletRay = told;
        }
    }
    const auto take = [](core::Vector3& value, const std::optional<Vector3Dto>& told) {
        if (told) {
            value = ToClient(*told);
        }
    };
    take(info.HeadHitColliderPosition, record.HeadHitColliderPosition);
    take(info.BodyHitColliderPosition, record.BodyHitColliderPosition);
    take(info.BodyHitColliderRotation, record.BodyHitColliderRotation);
    if (std::exchange(info.PRGCallsCount, record.PRGCallsCount) != record.PRGCallsCount &&
        record.PRGCallsCount != _random.CallsCountDebug()) {
        core::Logger::LogWarning("PRG sync FAILED ! Server={0} Client={1}",
                                 record.PRGCallsCount ? std::to_string(*record.PRGCallsCount) : "",
                                 _random.CallsCountDebug());
    }
}

void PlayerStateApplicator::Apply(core::EntityId playerId, const BodyDto& record) {
    if (const auto body = _entities.Get<players::Body>(playerId)) {
        body->Gliding = record.Gliding ? ToClient(*record.Gliding) : body->Gliding;
        body->Look = record.Look ? ToClient(*record.Look) : body->Look;
    }
}

void PlayerStateApplicator::Apply(core::EntityId playerId, const PlayerRigidbodyDto& record) {
    if (const auto body = _entities.Get<players::PlayerRigidbody>(playerId)) {
        body->Velocity = ToClient(record.Velocity);
        body->GroundDistance = record.GroundDistance;
    }
}

void ItemLootStateApplicator::Create(core::EntityId id, const LootStateDtoS2C& record) {
    const inventory::ItemId item = _items.ToId(record.ItemId);
    const core::EntityId owner = record.PreviousOwner.value_or(0);
    if (!record.UpgradeLevel) {
        const core::Vector3 position = record.Position ? ToClient(*record.Position) : core::Vector3(0, 0, 0);
        _loot.Spawn(id, item, position, owner, record.Dropped);
        return;
    }
    if (!record.Position || !record.MagazineMax || !record.CurrentMagazine || !record.CurrentStorage) {
        throw core::ArgumentError("A weapon on the ground needs its place and its rounds.", "record");
    }
    _loot.SpawnWeaponLoot(id, item, ToClient(*record.Position),
                          {.Attachments = _attachments.ToIdsArray(record.Attachments.value_or(std::vector<uint16_t>())),
                           .UpgradeLevel = *record.UpgradeLevel,
                           .MagazineMax = *record.MagazineMax,
                           .CurrentMagazine = *record.CurrentMagazine,
                           .CurrentStorage = *record.CurrentStorage},
                          owner, record.Dropped);
}

void MatchStateApplicator::Create(core::EntityId id, const MatchStateDtoS2C&) {
    _entities.Add(id, std::make_shared<match::MatchState>());
}

void MatchStateApplicator::Update(core::EntityId, const MatchStateDtoS2C& record, bool) {
    using enum match::EGameplayState;
    const auto told = static_cast<match::EGameplayState>(record.GameplayFsmState);
    const match::EGameplayState current = _fsm.CurrentState();
    _standing.State = told;
    _standing.SecondsLeft = record.Timer;
    SetTimer(record.Timer);
    if ((told == GameOver && current != GameOver) || (told == Custom1 && current == GameProcess)) {
        _fsm.Switch(told);
    }
}

void MatchStateApplicator::SetTimer(float seconds) {
    constexpr float allowedSeconds = 0.1f; // or devices side by side would tell another time
    if (seconds < 0 && _timer.IntegerTime() >= 0) {
        _timer.Reset();
    } else if (seconds >= 0 && std::abs(_timer.CurrentTime() - seconds) > allowedSeconds) {
        _timer.SetTime(seconds);
    }
    _timer.SetEnable(seconds < std::exchange(_toldSeconds, seconds) && seconds > 0); // it runs there, too
}

} // namespace net
