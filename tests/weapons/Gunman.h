#pragma once

#include "inventory/Inventory.h"
#include "inventory/ItemsConst.h"
#include "players/input/PlayerInput.h"
#include "weapons/Arms.h"
#include "weapons/ShootingRange.h"
#include "weapons/WeaponSignals.h"

namespace weapons {

/// A player with a pistol in the first slot and a rifle in the second. The rifle is in hand.
struct Gunman : ShootingRange {
    static constexpr int32_t Id = DealerId;
    static constexpr float Holster = 0.5f; // seconds that it takes to put a weapon away; drawing one takes just as long

    explicit Gunman(const players::Fighters& fighters = {}) : ShootingRange(fighters) {
        Container().Get<ArmsSettings>().Sheating = Holster;
        Give(inventory::ItemsConst::Fx200);
        Give(inventory::ItemsConst::Spearhead);
        Wait(2);
    }

    void Give(const inventory::ItemId& weapon) {
        Container().Get<inventory::IInventoryGiveController>().TryGive(Id, weapon, 1);
    }
    void DropWeapon(int32_t cell) {
        Container().Get<inventory::IInventoryWeaponHelper>().RemoveWeaponFromCell(Id, cell);
    }
    void Press(players::EInputCommand command, std::optional<int32_t> argument = {}) {
        Container().Get<players::IPlayerInputHandler>().SetInputCommand(Id, command, argument);
    }

    /// Advances the match until the hands are in this state, and returns the seconds that this took. Gives up after ten
    /// seconds.
    float SecondsUntil(EArmsState state, float step = Step) {
        constexpr float MaxSeconds = 10;
        float seconds = 0;
        while (Context().CurrentState != state && seconds < MaxSeconds) {
            Frame(step);
            seconds += step;
        }
        return seconds;
    }

    /// Returns a weapon's numbers from the game's data.
    const inventory::WeaponItem& Row(const inventory::ItemId& weapon) {
        return *Container().Get<inventory::IWeaponItemsDatabase>().TryGet(weapon);
    }
    ArmsContext& Context() { return *Entities().Get<ArmsContext>(Id); }
    Weapon& Held() { return *Entities().Get<Weapon>(Id); }
    inventory::WeaponInstance& Cell(size_t index) {
        auto& inventory = *Entities().Get<inventory::PlayerInventory>(Id);
        return *Container().Get<inventory::IWeaponInstancesDatabase>().Get(inventory.Weapons[index]);
    }
    std::string InHand() { return Held().WeaponInstance ? Held().WeaponInstance->ItemId.ToText() : "nothing"; }
    IPlayerArmsHelper& Arms() { return Container().Get<IPlayerArmsHelper>(); }
};

inline void SetRounds(inventory::WeaponInstance& weapon, int32_t magazine, int32_t storage) {
    weapon.MagazineAmount = magazine;
    weapon.MagazineStorage = storage;
}

/// A gunman with only one weapon and plenty of rounds. Records its attacks.
struct Shooter : Gunman {
    explicit Shooter(const inventory::ItemId& weapon = inventory::ItemsConst::Spearhead,
                     const players::Fighters& fighters = {})
        : Gunman(fighters) {
        DropWeapon(0);
        DropWeapon(1);
        Give(weapon);
        Wait(2);
        SetRounds(Gun(), 1000, 0);
        Container().Get<players::IPlayerBusSubscriber>().Subscribe<WeaponAttackSignal>(
            _lifetime, [this](const WeaponAttackSignal& signal) {
                times.push_back({seconds, signal.IsMeleeAttack});
            });
    }

    void Go(float step) {
        Frame(step);
        seconds += step;
    }
    /// Holds the trigger, or repeats another command, for `duration` seconds.
    void Hold(float duration, float step = Step, players::EInputCommand command = players::EInputCommand::FirePress) {
        for (const double end = seconds + duration; seconds < end;) {
            Press(command);
            Go(step);
        }
    }
    inventory::WeaponInstance& Gun() {
        if (!Held().WeaponInstance) {
            throw core::InvalidOperationError(
                "No weapon is in hand. After adding a new weapon, run fracas-content data/Configs.");
        }
        return *Held().WeaponInstance;
    }

    struct Attack {
        double seconds;
        bool isMelee;
    };
    std::vector<Attack> times;
    double seconds = 0;

private:
    core::Lifetime _lifetime;
};

} // namespace weapons
