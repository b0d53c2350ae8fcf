/*
 * Reacts to an explosion by spawning its effect at the centre and, if the explosive has a decal, a
 * mark on the ground below. Both go through the effect controller, which may skip either of them
 * independently.
 */
#include "battle/effects/ExplosionEffects.h"

#include "physics/queries/LayerMasks.h"

namespace battle {

ExplosionEffectHandler::ExplosionEffectHandler(const shell::IExplosivesInfoDatabase& infos, IFxController& fx,
                                               platform::Host& host)
    : _infos(infos),
      _fx(fx),
      _colliders(host.Colliders()),
      _ground(static_cast<uint32_t>(physics::LayerMasks::Map())) {}

void ExplosionEffectHandler::OnExplosion(const weapons::ExplosionSignal& signal) {
    constexpr float ReferenceRadius = 5; // metres; effects have their original size at this radius
    constexpr float Above = 0.5f;
    constexpr float MaxDepth = 2;
    const shell::ExplosivesInfo* info = _infos.Get(signal.Explosive->TargetInstanceId.TargetItemId);
    // An explosive without an entry in the table shows nothing.
    if (!info) {
        return;
    }
    // A radius of 10 metres doubles the size, and 2.5 metres halve it.
    const float scale = signal.Radius() / ReferenceRadius;
    // Points effects upwards, so that their rings lie flat on the ground.
    static const core::Quaternion upwards = platform::LookAlong({0, 1, 0});
    _fx.Spawn({info->TemplateFx, signal.Position, upwards, scale});
    if (info->TemplateFxDecal.empty()) {
        return;
    }
    // The ray starts half a metre above the centre, so that ground level with the explosion is
    // still hit. Its length of 2.5 metres therefore reaches 2 metres below the centre; explosions
    // higher up leave no mark.
    if (const auto ground =
            _colliders.Raycast(signal.Position + btVector3(0, Above, 0), {0, -1, 0}, MaxDepth + Above, _ground)) {
        _fx.Spawn({info->TemplateFxDecal, ground->point, platform::LookAlong(ground->normal), scale});
    }
}

} // namespace battle
