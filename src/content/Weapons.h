#pragma once

#include "inventory/ItemIds.h"
#include "inventory/ItemKinds.h"
#include "players/character/CharacterParameter.h"

#include <variant>
#include <vector>

namespace content {

/// A firearm. Spread is for shots from the hip, in degrees.
struct Gun {
    inventory::EWeaponType type;
    inventory::EWeaponAmmunition ammo;
    float damage; // per bullet
    float head;
    int32_t bullets = 1; // per shot
    float perMinute;
    int32_t magazine;
    float reload;              // seconds; the sound of reloading, in sounds/WeaponRecipes.cpp, must match
    float secondsPerShell = 0; // additional seconds per shell, if they are loaded one by one
    float closing = 0;         // additional seconds after the last shell has been loaded
    float range;               // metres
    float speed;               // of the bullets, in metres per second
    float from;                // metres; the gun is most effective between `from` and `to`
    float to;
    float standing; // degrees of spread
    float running;
    float kick;  // spread added by each shot, as a share of `running`
    float climb; // degrees by which an aimed shot raises the view
};

struct Blade {
    inventory::EWeaponAmmunition ammo;
    float damage;
    float fromBehind;
    float perMinute;
    float reach;  // metres
    float windUp; // seconds from the start of the swing to the hit
};

/// An attachment for a weapon. Each has a benefit and a drawback.
struct AttachmentSpec {
    struct Change {
        players::ECharacterParameter parameter;
        float value;
    };
    inventory::EAttachmentType type;
    const char* name;
    inventory::ERarity rarity;
    Change better;
    Change worse;
};

/// The arsenals from which bots draw their weapons (Bots.cpp).
enum class EBots { Recruit, Soldier, Veteran };

/// All data about a weapon, except its appearance, which is in platform/animation/Weapons.cpp.
struct Weapon {
    static constexpr int32_t RewardOnly = -1; // not for sale, but a reward for reaching its level

    const char* name;
    inventory::ERarity rarity = inventory::ERarity::None;
    int32_t price = RewardOnly; // in Cores
    int32_t level = 0;          // player level that unlocks it; 0 if players can never own it
    const char* icon = nullptr; // replaces the icon of its type
    int32_t power;              // how strongly bots prefer it
    std::vector<EBots> bots = {};
    struct {
        const char* sound;
        float reach; // how far the shot can be heard, in metres
    } shot;
    const char* reloading = nullptr; // sound of reloading
    std::variant<Gun, Blade> stats;
    std::vector<AttachmentSpec> parts = {};

    bool IsReward() const { return price == RewardOnly; }
    inventory::ItemId Id() const { return inventory::ItemId(std::string("Weapon.") + name); }
};

/// Returns all weapons: first the firearms, then the melee weapons.
const std::vector<Weapon>& Weapons();
const Weapon& WeaponOf(const inventory::ItemId& id);

} // namespace content
