/*
 * Reduces bullet hits and explosion contacts to one push per player. Both sources end in
 * AddContact, which sums hits that follow each other closely, and GetContactImpulse reads the sum
 * and caps its length.
 */
#include "battle/players/ragdolls/LastHits.h"

namespace battle {

LastHitContactProvider::LastHitContactProvider(const core::ITimeProvider& time,
                                               const weapons::IBulletHitPublisher& hits)
    : _time(time) {
    hits.OnBulletHit.Subscribe(_subscription, [this](const weapons::BulletHitData& hit) {
        AddContact(hit.TargetId, hit.Weapon->HitImpulse, hit.ContactPoint, hit.Origin);
    });
}

void LastHitContactProvider::OnProcessContact(const weapons::ExplosionContactData& contact) {
    // The impulse falls linearly with distance: at distance 2 of radius 5, the share is 1 - 2 / 5
    // = 0.6.
    const float share = 1 - contact.Distance() / contact.Radius;
    AddContact(contact.TargetId, contact.Explosive->HitImpulse * share, contact.HitInfo.point, contact.Origin);
}

void LastHitContactProvider::AddContact(core::EntityId player, float impulse, const core::Vector3& point,
                                        const core::Vector3& origin) {
    constexpr double CombineSeconds = 0.3;
    constexpr int MaxCombinedHits = 3;
    btVector3 push = point - origin;
    push.safeNormalize(); // a hit from the player's own position has no direction
    push *= impulse;
    HitContactData& data = _contacts.GetOrAdd(player);
    const double now = _time.Realtime();
    // The window restarts with each hit, because the timestamp is renewed below. Hits at 0, 0.2
    // and 0.4 seconds combine, a fourth at 0.6 only moves the point, and one at 1.0 starts a new
    // sum.
    if (data.HitsCount == 0 || now - data.Timestamp >= CombineSeconds) {
        data.TotalImpulse = push;
        data.HitsCount = 1;
    } else if (data.HitsCount < MaxCombinedHits) {
        data.TotalImpulse += push;
        ++data.HitsCount;
    }
    data.Timestamp = now;
    data.Point = point;
}

LastHitContactProvider::Hit LastHitContactProvider::GetContactImpulse(core::EntityId playerId) const {
    constexpr float MaxImpulse = 500;
    const HitContactData* data = _contacts.Find(playerId);
    if (!data) {
        return {};
    }
    // A total of length 800 is scaled by 500 / 800 = 0.625, which keeps its direction.
    const float length = data->TotalImpulse.length();
    return {data->Point,
            length > MaxImpulse ? core::Vector3(data->TotalImpulse * (MaxImpulse / length)) : data->TotalImpulse};
}

} // namespace battle
