#pragma once

#include "core/container/Container.h"
#include "core/entities/EntitiesContext.h"
#include "weapons/Contacts.h"
#include "weapons/Weapons.h"

#include <algorithm>
#include <map>

namespace app {

/// The hits of one player's shots, on the player's own screen or on the server.
class HitLog {
public:
    HitLog(core::Container& match, core::EntityId shooter) {
        match.Get<weapons::IBulletHitPublisher>().OnBulletHit.Subscribe(
            _lifetime, [this, shooter, &entities = match.Get<core::EntitiesContext>()](const auto& hit) {
                if (hit.DealerId == shooter && !isPaused) {
                    const int32_t shot = entities.template Get<weapons::Weapon>(shooter)->AttackCount.value_or(0);
                    ++hits[{shot, hit.TargetId.Value}];
                }
            });
    }

    /// Returns how many of these hits the other log also contains.
    int CountIn(const HitLog& other) const {
        int count = 0;
        for (const auto& [hit, bullets] : hits) {
            const auto found = other.hits.find(hit);
            count += found == other.hits.end() ? 0 : std::min(bullets, found->second);
        }
        return count;
    }

    std::map<std::pair<int32_t, int32_t>, int> hits; // number of bullets by the shot's number and the target
    bool isPaused = false;

private:
    core::Lifetime _lifetime;
};

} // namespace app
