#include "match/standins/ScriptedHands.h"

#include "inventory/ItemsConst.h"
#include "players/character/Character.h"
#include "weapons/Weapons.h"

namespace match {

void HandsStandIn::Draw(core::EntityId player, int32_t cell) {
    if (_entities.Get<weapons::Weapon>(player)->WeaponSlotIndex != cell) {
        DrawNext(player);
    }
}

void HandsStandIn::ThrowAway(core::EntityId player) {
    const weapons::Weapon& held = *_entities.Get<weapons::Weapon>(player);
    if (held.WeaponInstance && !IsFists(held.WeaponInstance.get())) {
        _cells.RemoveWeaponFromCell(player, held.WeaponSlotIndex);
    }
}

void HandsStandIn::PickUpFists(core::EntityId player) {
    if (_entities.Get<inventory::PlayerInventory>(player)->FindIndexOfEmptyWeapon() >= 0) {
        _giver.TryGive(player, inventory::ItemsConst::Fist, 1);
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
    static constexpr Deed deeds[] = {&HandsStandIn::DrawNext, &HandsStandIn::ThrowAway, &HandsStandIn::PickUpFists,
                                     &HandsStandIn::DrawNext};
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
