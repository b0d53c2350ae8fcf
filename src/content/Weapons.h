#pragma once

#include "inventory/ItemIds.h"
#include "inventory/ItemKinds.h"
#include "players/character/CharacterParameter.h"

#include <variant>
#include <vector>

namespace content {

/// What fires. Degrees of spread are from the hip.
struct Gun {
    inventory::EWeaponType type;
    inventory::EWeaponAmmunition ammo;
    float damage; // of one bullet
    float head;
    int32_t bullets = 1; // in one shot
    float perMinute;
    int32_t magazine;
    float reload;       // seconds
    float oneShell = 0; // seconds more for each, where they go in one by one
    float closing = 0;  // seconds after the last of them
    float range;        // metres
    float speed;        // metres a second
    float from;         // metres between which it is at its best
    float to;
    float standing; // degrees of spread
    float running;
    float kick;  // of the running spread, added by each shot
    float climb; // degrees by which an aimed shot moves the look
};

struct Blade {
    inventory::EWeaponAmmunition ammo;
    float damage;
    float fromBehind;
    float perMinute;
    float reach;   // metres
    float lifting; // seconds from the swing to the blow
};

/// A part that a weapon can be fitted with. Each takes something for what it gives.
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

/// The arsenals of which bots draw their weapons (Bots.cpp).
enum class EBots { Recruit, Soldier, Veteran };

/// All that is data about a weapon. What it looks like stands in platform/animation/Weapons.cpp.
struct Weapon {
    static constexpr int32_t Given = -1; // not sold, but the reward of its level

    const char* name;
    inventory::ERarity rarity = inventory::ERarity::None;
    int32_t price = Given;      // in Cores
    int32_t level = 0;          // from which players can have it; 0 for what nobody can
    const char* icon = nullptr; // in place of its kind's
    int32_t power;              // how much bots want it
    std::vector<EBots> bots = {};
    struct {
        const char* sound;
        float reach; // metres from where it is heard
    } shot;
    const char* reloading = nullptr; // its sound
    std::variant<Gun, Blade> how;
    std::vector<AttachmentSpec> parts = {};

    bool IsReward() const { return price == Given; }
    inventory::ItemId Id() const { return inventory::ItemId(std::string("Weapon.") + name); }
};

/// All weapons, those first that one fights with most.
const std::vector<Weapon>& Weapons();
const Weapon& WeaponOf(const inventory::ItemId& id);

} // namespace content
