#include "debugging/cheats/Cheats.h"

#include "players/auras/CharacterAuras.h"
#include "storage/StoredRecords.h"

namespace debugging {

BOOST_DESCRIBE_STRUCT(PlayerCheatsData, (),
                      (InfiniteStamina, InfiniteAbilityCharge, IsInvulnerable, IsInvisible, Damage, Heal, Time))

PlayerCheatsDataSettingsProvider::PlayerCheatsDataSettingsProvider(storage::IDataService& data)
    : _data(data), _cheats(storage::GetObject<PlayerCheatsData>(data, DataKeyName).value_or(PlayerCheatsData())) {}

void PlayerCheatsDataSettingsProvider::Save() {
    storage::SetObject(_data, DataKeyName, _cheats);
    _data.Save();
}

void PlayerClientCheatsApplicator::SetInfiniteAbilityCharge(bool isInfinite) {
    _cheats.GetData().InfiniteAbilityCharge = isInfinite;
    _cheats.Save();
}

template <class TAura>
void PlayerClientCheatsApplicator::Switch(bool& cheat, bool isOn) {
    if (std::exchange(cheat, isOn) == isOn) {
        return;
    }
    _cheats.Save();
    const core::EntityId self = _localPlayer.EntityId();
    if (self.IsNull()) {
        return;
    }
    if (!isOn) {
        // The dead get theirs only when they return.
        std::erase_if(players::GetCharacter(_entities, self).Auras.Added,
                      [](const auto& aura) { return dynamic_cast<const TAura*>(aura.get()) != nullptr; });
        _auras.Remove<TAura>(self);
    } else if (!_auras.HasUniqueAura<TAura>(self)) {
        _auras.Apply<TAura>(self);
    }
}

void PlayerClientCheatsApplicator::SetIsInvulnerable(bool isInvulnerable) {
    Switch<players::GodModeAura>(_cheats.GetData().IsInvulnerable, isInvulnerable);
}

void PlayerClientCheatsApplicator::SetIsInvisible(bool isInvisible) {
    Switch<players::InvisibleForBotsAura>(_cheats.GetData().IsInvisible, isInvisible);
}

void PlayerClientCheatsApplicator::OnPlayerEnable(const players::PlayerEnableSignal&) {
    const core::EntityId self = _localPlayer.EntityId();
    if (self.IsNull()) {
        return;
    }
    if (IsInvulnerable()) {
        _auras.Apply<players::GodModeAura>(self);
    }
    if (IsInvisible()) {
        _auras.Apply<players::InvisibleForBotsAura>(self);
    }
}

void PlayerClientCheatsApplicator::Update(float) {
    const core::EntityId self = _localPlayer.EntityId();
    const auto* character = _entities.TryGet<players::Character>(self);
    if (!character) {
        return;
    }
    if (_cheats.GetData().InfiniteStamina) {
        _characters.SetStamina(self, character->CurrentModel.StaminaMaximum);
    }
    if (InfiniteAbilityCharge()) {
        _characters.AddAbilityCharge(self, character->CurrentModel.MaxCharge, true);
    }
}

} // namespace debugging
