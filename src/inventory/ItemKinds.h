#pragma once

#include <boost/describe.hpp>

namespace inventory {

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
    Melee,
    Fists
};
BOOST_DESCRIBE_ENUM(EWeaponType, Empty, Rifle, Pistol, Shotgun, SniperRifle, SubmachineGun, MachineGun, RocketLauncher,
                    Melee, Fists)

enum class EWeaponProjectile { Bullet, Rocket, Grenade, EnergyBall, Instantaneous, Projectile, Melee, ButtGun };
BOOST_DESCRIBE_ENUM(EWeaponProjectile, Bullet, Rocket, Grenade, EnergyBall, Instantaneous, Projectile, Melee, ButtGun)

} // namespace inventory
