#pragma once

#include "core/collections/Dictionary.h"
#include "core/mediation/Lifecycle.h"
#include "core/time/TimestampProvider.h"
#include "weapons/Explosions.h"

namespace battle {

/// Remembers where each player was last hit, and how hard. Hits in quick succession add up.
class LastHitContactProvider final : public core::Implements<weapons::IExplosionContactHandler, core::IDisposable> {
public:
    struct Hit {
        core::Vector3 Point;
        core::Vector3 Impulse; // newton seconds
    };

    LastHitContactProvider(const core::ITimeProvider& time, const weapons::IBulletHitPublisher& hits);

    /// Returns where the player was last hit, and the total impulse of the latest hits, up to a limit. The impulse is
    /// zero if there was no hit.
    Hit GetContactImpulse(core::EntityId playerId) const;
    void OnProcessContact(const weapons::ExplosionContactData& contact) override;
    void Dispose() override { _subscription.End(); }

private:
    struct HitContactData {
        double Timestamp = 0;
        core::Vector3 Point;
        core::Vector3 TotalImpulse;
        int HitsCount = 0;
    };

    void AddContact(core::EntityId player, float impulse, const core::Vector3& point, const core::Vector3& origin);

    const core::ITimeProvider& _time;
    core::Dictionary<core::EntityId, HitContactData> _contacts;
    core::Lifetime _subscription;
};

} // namespace battle
