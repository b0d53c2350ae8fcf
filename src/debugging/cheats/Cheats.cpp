/*
 * Stores cheats and turns them into match commands for the local player. Setters change the stored
 * data; LateUpdate sends the commands. Stamina and ability charge are compared with their maxima
 * each frame, while protection is sent once after a change or a spawn, through _isProtectionDue.
 */
#include "debugging/cheats/Cheats.h"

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

void PlayerClientCheatsApplicator::Switch(bool& cheat, bool isOn) {
    // Setting a cheat to the value it already has neither saves nor sends anything.
    if (std::exchange(cheat, isOn) != isOn) {
        _cheats.Save();
        _isProtectionDue = true;
    }
}

void PlayerClientCheatsApplicator::OnPlayerEnable(const players::PlayerEnableSignal&) {
    // Any player's spawn can set the flag; the command names the local player either way.
    _isProtectionDue |= IsInvulnerable() || IsInvisible();
}

void PlayerClientCheatsApplicator::LateUpdate(float) {
    const core::EntityId self = _localPlayer.EntityId();
    const auto* character = _entities.TryGet<players::Character>(self);
    if (!character) {
        return;
    }
    // Reached after the character check, so a change made without a character stays due until
    // there is one. The command carries both flags, so switching off is sent too.
    if (std::exchange(_isProtectionDue, false)) {
        _commands.Do(match::ProtectPlayerCommand{self, IsInvulnerable(), IsInvisible()});
    }
    if (_cheats.GetData().InfiniteStamina && character->Stamina < character->CurrentModel.StaminaMaximum) {
        _commands.Do(match::FullStaminaCommand{self});
    }
    if (InfiniteAbilityCharge() && character->AbilityCharge < character->CurrentModel.MaxCharge) {
        _commands.Do(match::FullAbilityChargeCommand{self});
    }
}

} // namespace debugging
