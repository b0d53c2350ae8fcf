/*
 * Times the flight and lifetime updates of bullets inside a running match. Launching is kept out
 * of the result: each pass first refills the air, then takes the time around the two updates
 * itself and reports it, which is why the benchmark uses manual time.
 */
#include "core/random/RandomProvider.h"
#include "match/host/StandaloneMatch.h"
#include "weapons/bullets/BulletLife.h"

#include <benchmark/benchmark.h>

#include <chrono>

namespace weapons {

namespace {

/// Measures one frame with 500 bullets in the air over the Arena map.
void BulletsOverTheArena(benchmark::State& state) {
    constexpr size_t BulletsInTheAir = 500;
    constexpr float FrameSeconds = 1.0f / 60;
    core::SeedProcess(1);
    match::StandaloneMatch match;
    // There may be no players at first, so frames run until there is one to name as the shooter.
    while (match.Players().empty()) {
        match.Frame();
    }
    const core::EntityId shooter = match.Players().front();
    core::Container& container = match.Container();
    auto& entities = container.Get<core::EntitiesContext>();
    auto& random = container.Get<core::IRandomProvider>();
    auto& factory = container.Get<IBulletFactory>();
    auto& flight = container.Get<ISlowBulletSystem>();
    auto& flying = dynamic_cast<core::IUpdatable&>(flight);
    BulletLifetimeSystem lifetime(container.Get<IBulletDatabase>(), container.All<IBulletContactHandler>());

    const auto gun = std::make_shared<inventory::WeaponInstance>();
    gun->Projectile = inventory::EWeaponProjectile::Projectile;
    gun->ProjectileSpeed = 200;
    gun->Distance = 70;
    const auto launch = [&] {
        const core::Vector3 from(random.Next(-30.0f, 30.0f), random.Next(1.0f, 6.0f), random.Next(-30.0f, 30.0f));
        core::Vector3 direction = core::GetRandomInSphere(random);
        // Cuts the vertical part to a tenth, so that bullets fly mostly level. This changes the
        // length, so the direction is normalized only afterwards, at the launch.
        direction.setY(direction.y() * 0.1f);
        const auto [id, bullet] = factory.Create(gun);
        flight.LaunchBullet(id, bullet, shooter, {from, direction.normalized()});
    };

    for (auto _ : state) {
        // Replaces the bullets that are gone since the last pass; the first pass fills the air up
        // to 500.
        while (entities.Count<Bullet>() < BulletsInTheAir) {
            launch();
        }
        const auto start = std::chrono::steady_clock::now();
        flying.Update(FrameSeconds);
        lifetime.Update(FrameSeconds);
        const std::chrono::duration<double> seconds = std::chrono::steady_clock::now() - start;
        state.SetIterationTime(seconds.count());
    }
}
BENCHMARK(BulletsOverTheArena)->UseManualTime()->Unit(benchmark::kMicrosecond);

} // namespace

} // namespace weapons
