#include "net/sync/EntityApplicators.h"

#include "core/logging/Logger.h"
#include "core/text/StringExtensions.h"
#include "inventory/InventorySignals.h"
#include "players/signals/PlayerSignals.h"

#include <cmath>

namespace net {

using ProtocolExtensions::ToClient;

void PlayerStateApplicator::Enter(const players::PlayerInfo& player) {
    if (_infos.Get(player.Id).Id != player.Id) {
        return _infos.Add(player.Id, player);
    }
    _infos.Set(player.Id, player);
    for (auto&& [id, profile] : _entities.All<players::Profile>()) {
        if (profile.Id == player.Id) {
            return TakeOver(id, profile, player);
        }
    }
}

void PlayerStateApplicator::TakeOver(core::EntityId body, players::Profile& profile,
                                     const players::PlayerInfo& newcomer) {
    profile.Nickname = newcomer.Name;
    if (newcomer.LoadoutInfo.ActiveAbility) {
        _abilities.SelectAbility(body, *newcomer.LoadoutInfo.ActiveAbility);
    }
    const players::SkinId skin(newcomer.Skin);
    if (std::exchange(profile.Skin, skin) != skin) {
        _bus.Fire(players::SkinChangedSignal{body, skin, newcomer.Type});
    }
}

void PlayerStateApplicator::Create(core::EntityId id, const PlayerStateDto&) {
    const core::PlayerId number = core::GetPlayerId(id);
    const players::PlayerInfo info = _infos.Get(number);
    if (info.Id == -1) {
        core::Logger::LogWarning("Player '{0}' not found in IPlayersInfoDatabase", number);
        return;
    }
    _players.Create(id, info);
    _manager.EnableAddedPlayers();
}

void PlayerStateApplicator::Update(core::EntityId id, const PlayerStateDto& record, bool isFirst) {
    const auto* player = _entities.TryGet<players::Player>(id);
    if (!player || !player->Enabled) {
        const auto* character = _entities.TryGet<players::Character>(id);
        if (!character || IsAlive(*character)) { // players may have died before this device joined
            core::Logger::LogWarning("Attempt to apply state for disabled player {0}", id);
        }
        return;
    }
    if (record.SharedDebugInfo) {
        Apply(id, *record.SharedDebugInfo);
    }
    auto* character = _entities.TryGet<players::Character>(id);
    // Whether the player has just been killed by a received hit. The next frame then announces the death.
    const bool isDying = character && character->Health <= 0;
    if (isFirst) {
        if (record.Inventory) {
            UpdateComponent(id, *record.Inventory);
        }
        if (record.Weapon) {
            UpdateComponent(id, *record.Weapon);
        }
        if (record.Character) {
            Apply(id, *record.Character);
        }
    }
    if (record.ArmsContext) {
        UpdateComponent(id, *record.ArmsContext);
    }
    if (isFirst && record.ActiveAbility) {
        UpdateComponent(id, *record.ActiveAbility);
    }
    if (record.Transform) { // missing for the local player, whose prediction is ahead of the server
        Apply(id, *record.Transform);
        _arms.ApplyDelayed(id);
    }
    if (record.Body) {
        Apply(id, *record.Body);
    }
    if (record.PlayerRigidbody) {
        Apply(id, *record.PlayerRigidbody);
    }
    if (isFirst && record.Character && record.Character->IsDead && character && IsAlive(*character) && !isDying) {
        // The player died before this device joined, so there is no death to announce.
        character->Status = players::ECharacterStatus::Dead;
        _manager.Disable(id); // invisible until the respawn
    }
}

void PlayerStateApplicator::UpdateComponent(core::EntityId playerId, const match::CommandData& command) {
    if (const auto* attack = std::get_if<match::AttackData>(&command.Data)) {
        _arms.Attack(playerId, attack->IsMeleeAttack);
    } else if (const auto* damage = std::get_if<match::DamageData>(&command.Data)) {
        _damage.Damage_Network(playerId, damage->Dealer, damage->DamageType, damage->Limb, damage->Amount,
                               damage->IsQuickAttack, damage->Item);
    } else if (const auto* loot = std::get_if<match::LootPickUpData>(&command.Data)) {
        if (loot->LootId == playerId) {
            _arms.ExpectAmmo(playerId);
        } else {
            _lootPickUp.PickUp_Network(playerId, loot->LootId);
        }
    } else {
        throw core::ArgumentError("Unknown player command.", "command");
    }
}

void PlayerStateApplicator::UpdateComponent(core::EntityId playerId, const CharacterDtoS2C& record) {
    Apply(playerId, record);
    // The hit that kills a player should have arrived before this record. A first state isn't checked, because it also
    // contains players who died before this device joined.
    constexpr float Least = 0.01f;
    const auto* character = _entities.TryGet<players::Character>(playerId);
    if (character && IsAlive(*character) && record.Health < Least && character->DamageApplied.empty()) {
        core::Logger::LogWarning("CheckPlayerDead ! DamageRecieved: [{0}]", core::JoinC(character->DamageReceived));
    }
}

void PlayerStateApplicator::Apply(core::EntityId playerId, const CharacterDtoS2C& record) {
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
    const auto take = [](float& value, float received) {
        constexpr float Least = 0.001f;
        if (std::abs(value - received) >= Least) {
            value = received;
        }
    };
    take(character->Health, record.Health);
    // Normally, the hit has arrived first and already fired this signal. This covers armour that ended without a hit
    // received here.
    if (character->Armor > 0 && record.Armor == 0 && !record.IsDead) {
        _bus.Fire(players::PlayerArmorDestroyedSignal{.ArmorOwnerId = playerId});
    }
    take(character->Armor, record.Armor);
    take(character->AbilityCharge, record.AbilityCharge);
}

void PlayerStateApplicator::UpdateComponent(core::EntityId playerId, const ActiveAbilityDtoS2C& record) {
    if (record.Selected != _abilities.IsAbilitySelect(playerId)) {
        core::Logger::LogWarning("Ability selection inconsistency. data.Selected={0}",
                                 record.Selected ? "True" : "False");
        return;
    }
    constexpr float Longest = 1e6f; // seconds; a damaged message may contain any number
    const float secondsLeft = record.StateTimer > 0 ? std::min(record.StateTimer, Longest) : 0;
    _abilities.SetAbilityState_Network(playerId, static_cast<inventory::EAbilityState>(record.State), secondsLeft);
}

void PlayerStateApplicator::Apply(core::EntityId playerId, const PlayerTransformDto& record) {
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
        const core::Ray received = ToClient(*record.LastBulletRay);
        if (received.Direction != info.LastBulletRay.Direction) {
            info.LastBulletRay = received;
        }
    }
    const auto take = [](core::Vector3& value, const std::optional<Vector3Dto>& received) {
        if (received) {
            value = ToClient(*received);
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
        body->ViewOffset = record.ViewOffset ? ToClient(*record.ViewOffset) : core::Vector2();
    }
}

void PlayerStateApplicator::Apply(core::EntityId playerId, const PlayerRigidbodyDto& record) {
    if (const auto body = _entities.Get<players::PlayerRigidbody>(playerId)) {
        body->Velocity = ToClient(record.Velocity);
        body->GroundDistance = record.GroundDistance;
    }
    if (auto* movement = _entities.TryGet<players::CharacterContext>(playerId)) {
        movement->ReplicatedState = static_cast<players::ECharacterState>(record.State.value_or(0));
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
        throw core::ArgumentError("The state of a dropped weapon has no position or ammunition.", "record");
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
    const auto received = static_cast<match::EGameplayState>(record.GameplayFsmState);
    const match::EGameplayState current = _fsm.CurrentState();
    _matchStatus.State = received;
    SetTimer(record.Timer);
    if (received == GameOver) {
        _timer.SetEnable(false); // keeps showing the time at which the match ended
    }
    _matchStatus.SecondsLeft = record.Timer < 0 ? -1 : _timer.CurrentTime();
    if ((received == GameOver && current != GameOver) || (received == Custom1 && current == GameProcess)) {
        _fsm.Switch(received);
    }
}

void MatchStateApplicator::Update(float) {
    if (_matchStatus.SecondsLeft >= 0) {
        _matchStatus.SecondsLeft = _timer.CurrentTime();
    }
}

void MatchStateApplicator::SetTimer(float seconds) {
    // If the clocks of two devices next to each other differed by more than this, players would notice.
    constexpr float AllowedSeconds = 0.1f;
    const bool isRight = std::abs(_timer.CurrentTime() - seconds) <= AllowedSeconds;
    if (seconds < 0 && _timer.IntegerTime() >= 0) {
        _timer.Reset();
    } else if (seconds >= 0 && !isRight) {
        _timer.SetTime(seconds);
    }
    if (seconds == _receivedSeconds && isRight) {
        return; // the last record again, because a full state was sent at the same moment
    }
    // The server's timer is running if it has counted down since the last record. Only then does this one run.
    _timer.SetEnable(seconds < std::exchange(_receivedSeconds, seconds) && seconds > 0);
}

} // namespace net
