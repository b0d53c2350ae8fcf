#include "match/standins/ScriptedHands.h"

#include "physics/PhysTransform.h"
#include "players/character/Character.h"
#include "weapons/Weapons.h"

namespace match {

void HandsStandIn::Draw(core::EntityId player, int32_t cell) {
    if (_entities.Get<weapons::Weapon>(player)->WeaponSlotIndex != cell) {
        DrawNext(player);
    }
}

void HandsStandIn::PickUpWeapon(core::EntityId player) {
    const core::Vector3& position = _entities.Get<physics::PhysTransform>(player)->Position();
    core::EntityId nearest;
    float best = std::numeric_limits<float>::infinity();
    for (const auto& [id, loot] : _entities.All<inventory::ItemLoot>()) {
        const float distance = _entities.Get<physics::PhysTransform>(id)->Position().distance(position);
        if (distance < best && _loot.TryGetWeaponItem(id) && _pickUp.CanPickUp(player, id)) {
            nearest = id;
            best = distance;
        }
    }
    if (!nearest.IsNull()) {
        _input.SetInputCommand(player, players::EInputCommand::LootPickUp, nearest.Value);
    }
}

void ScriptedHands::OnPlayerEnable(const players::PlayerEnableSignal& signal) {
    const players::Player& player = signal.Player;
    if (player.Type == players::EPlayerType::Bot) {
        _players.Set(player.EntityId, {.pause = 2 + 0.3f * static_cast<float>(player.Id.Value)}); // not all at once
    }
}

void ScriptedHands::Update(float deltaTime) {
    constexpr float SecondsBetweenDeeds = 3;
    using Deed = void (HandsStandIn::*)(core::EntityId);
    static constexpr Deed deeds[] = {&HandsStandIn::DrawNext, &HandsStandIn::PickUpWeapon};
    for (auto& [id, hands] : _players) {
        const auto* character = _entities.TryGet<players::Character>(id);
        hands.pause -= deltaTime;
        if (character && IsAlive(*character) && hands.pause <= 0) {
            (_hands.*deeds[static_cast<size_t>(hands.deeds++) % std::size(deeds)])(id);
            hands.pause = SecondsBetweenDeeds;
        }
    }
}

} // namespace match
