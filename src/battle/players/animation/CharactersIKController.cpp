/*
 * Decides which bodies get the costly corrections of TPSCharacterIK, by moving each one's WeightIK
 * towards 1 or 0. Each update ranks the bodies by ContributionOf() and favours as many of the
 * first as MaxActive() permits. Ragdolls are left out and keep their last weight.
 */
#include "battle/players/animation/CharactersIKController.h"

#include "battle/players/animation/BodyIK.h"

#include <algorithm>

namespace battle {

void CharactersIKController::Update(float deltaTime) {
    constexpr float ChangesPerSecond = 6;
    const platform::Camera& camera = _camera.Get();
    for (const BodyView& view : _views.Values()) {
        if (view.TpsCharacterIK && !view.RagdollEnabled) {
            _bodies.push_back({view.TpsCharacterIK.Get(), ContributionOf(view, camera)});
        }
    }
    std::ranges::stable_sort(_bodies, std::greater(), &Body::contribution);
    const size_t maxActive = MaxActive();
    for (size_t i = 0; i < _bodies.size(); ++i) {
        const float target = i < maxActive && _bodies[i].contribution > 0 ? 1 : 0;
        float& weight = _bodies[i].ik->WeightIK;
        // Closes part of the gap, so that corrections fade instead of popping: at 60 updates per
        // second, a tenth, giving 0.1, then 0.19. The cap at 1 prevents overshooting after a long
        // frame.
        weight += (target - weight) * std::min(ChangesPerSecond * deltaTime, 1.0f);
    }
    _bodies.clear();
}

float CharactersIKController::ContributionOf(const BodyView& view, const platform::Camera& camera) const {
    constexpr float MaxDistance = 25; // metres
    constexpr float Radius = 1.3f;    // metres around a body's centre
    constexpr platform::Vector2 Picture{16, 9};
    const bool isUnlimited = _network.IsNetworkGameWithIKEnabled();
    if (view.HandsObject) { // the local player, whose arms are shown instead
        return isUnlimited;
    }
    const btVector3 offset = view.BodyObject->Position() - camera.Object().Position();
    const bool isSeen = view.BodyObject->IsActive() && offset.dot(camera.Object().Forward()) >= 0 &&
                        camera.VisibleVolume(Picture).Sees(view.BodyObject->ToWorld({0, 1, 0}), Radius);
    if (!isSeen) {
        return 0;
    }
    // Squared distances suffice for ranking: 10 metres give 625 - 100 = 525, 20 metres give 225,
    // and from 25 metres on the result is 0, which Update() never favours.
    return isUnlimited ? 1 : std::max(0.0f, MaxDistance * MaxDistance - offset.length2());
}

size_t CharactersIKController::MaxActive() const {
    constexpr size_t Unlimited = 99;
    constexpr size_t ByQuality[] = {0, 2, 3, 4};
    if (_network.IsNetworkGame()) {
        return _network.IsNetworkGameWithIKEnabled() ? Unlimited : 0;
    }
    // Settings outside the table use its nearest end, so 5 permits four bodies.
    return ByQuality[std::clamp(_settings.Data().QualitySettings, 0, static_cast<int>(std::size(ByQuality)) - 1)];
}

} // namespace battle
