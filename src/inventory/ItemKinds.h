/*
 * Defines the enumerations that sort items, weapons, attachments and consumables into kinds, and
 * lists the enumerators of each for Boost.Describe, which makes their names available to code at
 * compile time. Rows of the item tables hold such values, and IInventoryItemsDatabase can select
 * rows by comparing their Type with one. Each list repeats its enum by hand, so a new enumerator
 * has to be added in both places or it stays unknown to reflection.
 */
#pragma once

#include <boost/describe.hpp>

namespace inventory {

enum class EItemType { Weapon, Attachment, Ammunition, Consumable, Equipment, Currency, Tutorial, Explosive, Armor };
BOOST_DESCRIBE_ENUM(EItemType, Weapon, Attachment, Ammunition, Consumable, Equipment, Currency, Tutorial, Explosive,
                    Armor)

enum class ERarity { None, Common, Rare, Epic, Legendary };
BOOST_DESCRIBE_ENUM(ERarity, None, Common, Rare, Epic, Legendary)

enum class ECurrencyType {
    Paid,
    Ads, // paid for by watching an advert
    Cores,
    Links,
    BronzeKey,
    SilverKey,
    GoldKey,
    BronzeLootBox,
    SilverLootBox,
    GoldLootBox
};
BOOST_DESCRIBE_ENUM(ECurrencyType, Paid, Ads, Cores, Links, BronzeKey, SilverKey, GoldKey, BronzeLootBox, SilverLootBox,
                    GoldLootBox)

enum class EDamageType { Ballistic, Energy, Contact, Explosive, NonBlocking };
BOOST_DESCRIBE_ENUM(EDamageType, Ballistic, Energy, Contact, Explosive, NonBlocking)

enum class EWeaponType {
    Empty,
    Rifle,
    Pistol,
    Shotgun,
    SniperRifle,
    SubmachineGun,
    MachineGun,
    RocketLauncher,
    // The only type that WeaponItem::Fault accepts with a magazine below 1. Fists needs at least 1
    // like the others.
    Melee,
    Fists
};
BOOST_DESCRIBE_ENUM(EWeaponType, Empty, Rifle, Pistol, Shotgun, SniperRifle, SubmachineGun, MachineGun, RocketLauncher,
                    Melee, Fists)

enum class EWeaponProjectile { Bullet, Rocket, Grenade, EnergyBall, Instantaneous, Projectile, Melee, ButtGun };
BOOST_DESCRIBE_ENUM(EWeaponProjectile, Bullet, Rocket, Grenade, EnergyBall, Instantaneous, Projectile, Melee, ButtGun)

enum class EWeaponAmmunition { Light, Heavy, Fraction, Energy, Rocket, MeleeLight, MeleeMedium, MeleeHeavy };
BOOST_DESCRIBE_ENUM(EWeaponAmmunition, Light, Heavy, Fraction, Energy, Rocket, MeleeLight, MeleeMedium, MeleeHeavy)

enum class EWeaponFlags {
    None = 0,
    // Each flag is a separate power of two so that flags can be combined in one value. The next
    // free one is 8.
    NonDroppable = 1,
    BulletDeathSignal = 2, // its bullets send a BulletDeathSignal
    AutoFireModeDisabled = 4
};
BOOST_DESCRIBE_ENUM(EWeaponFlags, None, NonDroppable, BulletDeathSignal, AutoFireModeDisabled)

constexpr EWeaponFlags operator|(EWeaponFlags a, EWeaponFlags b) {
    // NonDroppable | AutoFireModeDisabled is 1 | 4 = 5, a valid value although no enumerator has
    // it.
    return static_cast<EWeaponFlags>(static_cast<int>(a) | static_cast<int>(b));
}
/// Whether all bits of `flag` are set.
constexpr bool IsSet(EWeaponFlags flags, EWeaponFlags flag) {
    // With a combined `flag`, one shared bit isn't enough: flags 1 tested against 5 give 1, not 5,
    // so the result is false. Testing for None compares 0 with 0 and is true for every value.
    return (static_cast<int>(flags) & static_cast<int>(flag)) == static_cast<int>(flag);
}

/// The ways to swing a melee weapon.
enum class ESwingKind { Swing1, Swing2, Swing3, Swing4 };
BOOST_DESCRIBE_ENUM(ESwingKind, Swing1, Swing2, Swing3, Swing4)

enum class EAttachmentType { Skin, Stock, Muzzle, Ammunition, Optic, Amplifier, Talisman, Laser, Grip, Blade };
BOOST_DESCRIBE_ENUM(EAttachmentType, Skin, Stock, Muzzle, Ammunition, Optic, Amplifier, Talisman, Laser, Grip, Blade)

enum class EConsumableType { Aid = 0, Armor = 10, Throwable = 20 };
BOOST_DESCRIBE_ENUM(EConsumableType, Aid, Armor, Throwable)

enum class EConsumableParameter { None = 0, Health = 10, Armor = 20, GrenadeExplosiveId = 30, GrenadeTemplate = 40 };
BOOST_DESCRIBE_ENUM(EConsumableParameter, None, Health, Armor, GrenadeExplosiveId, GrenadeTemplate)

} // namespace inventory
