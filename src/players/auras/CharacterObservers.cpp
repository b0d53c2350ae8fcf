/*
 * Drives the auras of living characters and rebuilds character models from buffs. Aura additions
 * and removals are queued on the character and take effect after its refresh loop, while game
 * events reach the auras of all characters through one shared listener list. Buff changes are
 * queued as well: the second updater takes them in, applies them to a copy of the base model and
 * writes the result to CurrentModel. IsModelReset connects the two, since aura refreshes stay
 * suspended until the rebuild clears it.
 */
#include "players/auras/CharacterObservers.h"

#include <cmath>

namespace players {

void CharacterAurasObserver::Update(float deltaTime) {
    std::vector<core::EntityId> living; // copied first, because an aura may remove players
    for (auto [id, character] : _entities.All<Character>()) {
        if (IsAlive(character)) {
            living.push_back(id);
        }
    }
    // Each id is looked up again because an aura refreshed earlier in this loop may have removed
    // that player. The shared handle keeps the character alive while its own auras run.
    for (const core::EntityId id : living) {
        if (const auto character = _entities.GetShared<Character>(id)) {
            Update(id, *character, deltaTime);
        }
    }
}

void CharacterAurasObserver::Update(core::EntityId id, Character& character, float deltaTime) {
    // Right after a respawn, CurrentModel doesn't include buffs yet. Healing would limit the health to the normal
    // maximum, even if a buff raises it.
    if (!character.IsModelReset) {
        for (const std::shared_ptr<IAura>& aura : character.Auras.List) {
            if (IsRemoved(id)) {
                return;
            }
            aura->OnRefresh(deltaTime);
        }
    }
    // Removals run before additions, so that a unique aura can be replaced within one update: the
    // old one gives up its Id before the new one is checked against Unique.
    RemovePending(id, character.Auras);
    AddPending(id, character.Auras);
}

// OnAdd and OnRemove may change the player's auras as well. Such changes wait for the next update, except that auras
// added by OnRemove are added in this one.

void CharacterAurasObserver::RemovePending(core::EntityId id, AurasList& auras) {
    // The queue is emptied before the loop, so requests made by OnRemove go into a fresh list and
    // don't disturb the iteration. The batch also keeps each aura alive after it is erased from
    // List.
    for (const std::shared_ptr<IAura>& aura : std::exchange(auras.Removed, {})) {
        if (std::ranges::find(auras.List, aura) == auras.List.end()) {
            continue; // its removal was requested twice
        }
        if (IsRemoved(id)) {
            return;
        }
        aura->OnRemove();
        std::erase(auras.List, aura);
        // Also drops entries of auras that were destroyed without passing through here, for
        // example together with their character.
        std::erase_if(_listeners, [&](const auto& listener) { return listener.expired() || listener.lock() == aura; });
        if (aura->IsUnique()) {
            std::erase(auras.Unique, aura->Id());
        }
    }
}

void CharacterAurasObserver::AddPending(core::EntityId id, AurasList& auras) {
    for (const std::shared_ptr<IAura>& aura : std::exchange(auras.Added, {})) {
        if (IsRemoved(id)) {
            return;
        }
        if (aura->IsUnique()) {
            // The aura that came first stays; the duplicate is dropped without OnAdd.
            if (std::ranges::find(auras.Unique, aura->Id()) != auras.Unique.end()) {
                continue;
            }
            auras.Unique.push_back(aura->Id());
        }
        aura->OnAdd();
        // Joins the list after this update's refresh loop, so the first OnRefresh comes in the
        // next update at the earliest.
        auras.List.push_back(aura);
        _listeners.push_back(aura);
    }
}

// Events go to the auras of all characters, not just those of the player concerned, so listeners
// have to check the signal themselves.
template <class TListener, class TSignal>
void CharacterAurasObserver::Notify(void (TListener::*method)(const TSignal&), const TSignal& signal) {
    // Iterates over a copy: a listener may deal damage or respawn a player, which calls this function again.
    for (const std::weak_ptr<IAura>& listener : std::vector(_listeners)) {
        // An expired entry gives null, and dynamic_cast turns both null and auras without this
        // interface into null, so one check skips both.
        const std::shared_ptr<IAura> aura = listener.lock();
        if (auto* listening = dynamic_cast<TListener*>(aura.get())) {
            (listening->*method)(signal);
        }
    }
}

void CharacterAurasObserver::OnDamageApplied(const PlayerDamageSignal& signal) {
    Notify(&IAuraPlayerDamageListener::OnDamageApplied, signal);
}

// Auras hear of the death first and are queued for removal afterwards. Update skips dead
// characters, so queued auras stay in List and keep receiving events until an update finds the
// character alive again.
void CharacterAurasObserver::OnPlayerDead(const PlayerDeadSignal& signal) {
    Notify(&IAuraPlayerDeadListener::OnPlayerDead, signal);
    auto* character = _entities.TryGet<Character>(signal.Player.EntityId);
    if (!character) {
        return; // a listener has removed the player
    }
    AurasList& auras = character->Auras;
    std::ranges::copy_if(auras.List, std::back_inserter(auras.Removed),
                         [](const std::shared_ptr<IAura>& aura) { return !aura->IsPersistent(); });
}

void CharacterAurasObserver::OnPlayerEnable(const PlayerEnableSignal& signal) {
    Notify(&IAuraPlayerEnableListener::OnPlayerEnable, signal);
}

void CharacterAurasObserver::OnWeaponChanged(const weapons::WeaponChangedSignal& signal) {
    Notify(&IAuraWeaponChangedListener::OnWeaponChanged, signal);
}

void CharacterBuffsObserver::Update(float) {
    for (auto [id, character] : _entities.All<Character>()) {
        const weapons::Weapon* held = _entities.TryGet<weapons::Weapon>(id);
        inventory::WeaponInstance* weapon = held ? held->WeaponInstance.get() : nullptr;
        const auto updateRange = [&, &model = character.CurrentModel] {
            if (weapon) {
                weapon->Distance = weapon->BaseDistance * model.WeaponDistanceMultiplier;
            }
        };
        // Runs even when no buff has changed, because the player may hold a different weapon than
        // in the last update.
        updateRange();

        BuffsList& buffs = character.Buffs;
        // ApplyChanges must stay on the left: in the other order, a reset model would skip it and
        // the rebuild would miss pending buffs.
        if (!buffs.ApplyChanges() && !character.IsModelReset) {
            continue;
        }
        character.IsModelReset = false;

        // Starting from the base model each time means that a removed buff needs no undoing and no
        // buff is counted twice.
        character.BaseModel.CopyTo(character.BuffedCharacter);
        for (const std::shared_ptr<IBuff>& buff : buffs.List) {
            buff->Apply(id, character.BuffedCharacter);
        }
        character.BuffedCharacter.ApplyTo(character.CurrentModel);
        for (ICharacterModelListener& listener : _modelListeners) {
            listener.OnCharacterModelRebuilt(id, character);
        }

        updateRange();
        if (weapon) {
            ResizeMagazine(id, *weapon, character.CurrentModel.WeaponMagazineMaxModifier);
        }
    }
}

void CharacterBuffsObserver::ResizeMagazine(core::EntityId playerId, inventory::WeaponInstance& weapon,
                                            float modifier) {
    // Fractions are cut off towards zero. With a base of 30 and a modifier of 5.8, rounds is 5 and
    // the maximum 35.
    const int32_t rounds = static_cast<int32_t>(std::trunc(modifier));
    const int32_t maximum = weapon.BaseMagazineMax + rounds;
    if (maximum == weapon.MagazineMax) {
        return;
    }
    weapon.MagazineMax = maximum;
    // In that example, 12 loaded rounds become 17. The inner max keeps the upper bound from
    // falling below 0, which std::clamp doesn't allow.
    weapon.MagazineAmount = std::clamp(weapon.MagazineAmount + rounds, 0, std::max(maximum, 0));
    // Storage is only topped up, never reduced. With 3 starting magazines and 17 loaded rounds, 51
    // are wanted; a storage of 36 asks for 15 more.
    const int32_t wanted = _weaponsSettings.CountOfMagazinesAtStart * weapon.MagazineAmount;
    if (wanted > weapon.MagazineStorage) {
        _weaponHelper.TryAddAmmoInStorage(playerId, weapon, wanted - weapon.MagazineStorage, false);
    }
}

} // namespace players
