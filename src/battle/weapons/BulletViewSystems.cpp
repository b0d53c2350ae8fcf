/*
 * Adds a pooled view to a shared list for a bullet that should be seen, and drives it until its
 * trail has faded. An entry must exist before the launch signal arrives, which places it at the
 * muzzle. Update then follows the bullet frame by frame. An entry can outlive its bullet: it
 * leaves the list when its view is dead or its scene object is gone.
 */
#include "battle/weapons/BulletViewSystems.h"

#include "core/logging/Logger.h"

#include <algorithm>

namespace battle {

void BulletViewCreator::Create(core::EntityId bulletId, const std::shared_ptr<inventory::WeaponInstance>& weapon) {
    using enum inventory::EWeaponProjectile;
    constexpr double HiddenPellets = 0.5; // fraction of a shotgun's pellets
    constexpr inventory::EWeaponProjectile Seen[] = {Instantaneous, Rocket, Projectile};
    const inventory::EWeaponAmmunition ammo = weapon->AmmoItem.Type;
    const std::string& name = weapon->Type == inventory::EWeaponType::RocketLauncher
                                  ? _settings.RocketLauncherBulletTemplate
                                  : _selector.SelectWith(ammo).BulletTemplate;
    // A weapon without a template, or with a projectile kind outside Seen, gets no view. The
    // random number is drawn last, so only pellets that could be shown use one up.
    if (name.empty() || std::ranges::find(Seen, weapon->Projectile) == std::end(Seen) ||
        (ammo == inventory::EWeaponAmmunition::Fraction && _random.NextDouble() < HiddenPellets)) {
        return;
    }
    platform::SceneObject& object = _pool.Spawn(name);
    if (auto* view = object.Find<IRaycastBulletView>()) {
        _views.Views.push_back({bulletId, object, view});
    } else {
        core::Logger::LogError("The template '{0}' has no bullet view", name);
        _pool.Despawn(object);
    }
}

void BulletViewLifetimeSystem::OnBulletLaunch(const weapons::BulletLaunchSignal& signal) {
    const auto bullet = std::ranges::find(_views.Views, signal.BulletId, &BulletView::BulletId);
    if (bullet == _views.Views.end() || !bullet->Object) {
        return;
    }
    const IWeaponView* weapon = _weapons.GetWeaponView(signal.OwnerId);
    bullet->View->Launch(weapon && weapon->Muzzle() ? weapon->Muzzle()->Position() : signal.From, signal.Direction);
    bullet->Shooter = signal.OwnerId;
}

void BulletViewLifetimeSystem::OnProcessContacts(const std::vector<weapons::BulletContactData>& contacts) {
    for (const BulletView& shown : _views.Views) {
        const weapons::Bullet* bullet = shown.Object ? _bullets.TryGet(shown.BulletId) : nullptr;
        // Compares addresses, so a contact must refer to the very object in the database. If the
        // bullet is gone, the pointer is null and matches no contact.
        const auto isOurs = [bullet](const auto& contact) { return &contact.Bullet == bullet; };
        const auto contact = std::ranges::find_if(contacts, isOurs);
        if (contact != contacts.end()) {
            shown.View->Move(contact->Point);
        }
    }
}

void BulletViewLifetimeSystem::Update(float deltaTime) {
    std::erase_if(_views.Views, [&](const BulletView& shown) {
        if (!shown.Object) { // destroyed with its scene
            return true;
        }
        const weapons::Bullet* bullet = _bullets.TryGet(shown.BulletId);
        if (bullet && bullet->MovingStrategy) {
            shown.View->Move(bullet->MovingStrategy->Position());
        }
        // Tick comes before Die so that the last stretch is still drawn: a line view erases its
        // line in the first Tick after Die. Die is repeated in later frames until the view is
        // dead, so it must tolerate that.
        shown.View->Tick(deltaTime);
        if (!bullet || bullet->LifeState == weapons::EBulletLifeState::Dead) {
            shown.View->Die();
        }
        if (shown.View->IsDead()) {
            _pool.Despawn(*shown.Object);
            return true;
        }
        return false;
    });
}

void BulletViewLifetimeSystem::LateUpdate(float) {
    for (BulletView& shown : _views.Views) {
        // Shooter is cleared even if no muzzle is found, so a start is corrected at most once per
        // launch.
        const core::EntityId shooter = std::exchange(shown.Shooter, {});
        const IWeaponView* weapon = shooter.IsNull() || !shown.Object ? nullptr : _weapons.GetWeaponView(shooter);
        if (weapon && weapon->Muzzle()) {
            shown.View->SetStart(weapon->Muzzle()->Position());
        }
    }
}

} // namespace battle
