/*
 * Keeps a fixed pool of decals and reuses them in turn, so adding a mark creates no objects.
 * OnCreated fills the pool with inactive slots, Add places and activates one, and OnAnimate bakes,
 * fades and finally deactivates it.
 */
#include "platform/effects/Marks.h"

#include "core/math/QuaternionUtility.h"

#include <algorithm>
#include <cmath>

namespace platform {

void Marks::OnCreated() {
    const Material material = Decal::Picture(_settings.Picture, {});
    for (int i = 0; i < _settings.Most; ++i) {
        SceneObject& object = Object().AddChild("Mark");
        object.SetActive(false);
        _all.push_back({&object.Add<Decal>(material, _layers)});
    }
}

void Marks::Add(const core::Vector3& position, const core::Quaternion& rotation, float scale) {
    ActiveMark& mark = _all[_next];
    // After the index wraps around, the slot used longest ago is overwritten, even if its mark is
    // still visible.
    _next = (_next + 1) % _all.size();
    mark.secondsLeft = Random(_settings.Seconds);
    mark.decal->Clear();
    SceneObject& object = mark.decal->Object();
    object.SetPositionAndRotation(position,
                                  rotation * core::QuaternionUtility::RotationAxisDeg({0, 0, 1}, Random({0, 360})));
    const float size = Random(_settings.Size) * scale;
    object.SetLocalScale({size, size, size / 2});
    object.SetActive(true);
}

void Marks::OnAnimate(float deltaSeconds) {
    constexpr float FadingSeconds = 2;
    // Marks that are already baked leave this unset, so the turn goes to the first unbaked one in
    // the pool.
    bool hasBaked = false;
    for (ActiveMark& mark : _all) {
        if (mark.secondsLeft <= 0) {
            continue;
        }
        mark.secondsLeft -= deltaSeconds;
        const auto& [r, g, b, a] = _settings.Color;
        // The last two seconds fade linearly: with 0.5 seconds left, opacity is a quarter of the
        // setting's.
        mark.decal->material.color = {r, g, b, a * std::clamp(mark.secondsLeft / FadingSeconds, 0.0f, 1.0f)};
        if (mark.secondsLeft <= 0) {
            mark.decal->Object().SetActive(false);
        } else if (!mark.decal->IsBaked() && !std::exchange(hasBaked, true)) {
            mark.decal->Bake();
        }
    }
}

float Marks::Random(const Range& range) {
    return std::uniform_real_distribution<float>(range[0], std::max(range[0], range[1]))(_random);
}

} // namespace platform
