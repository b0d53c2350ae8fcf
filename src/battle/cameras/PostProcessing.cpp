#include "battle/cameras/PostProcessing.h"

#include "physics/queries/LayerMasks.h"
#include "players/bodies/Body.h"

#include <algorithm>
#include <cmath>

namespace battle {

/// The minimum strength of an effect. Weaker ones aren't worth the rendering time.
constexpr float MinStrength = 0.01f;

static float Approach(float from, float to, float part) {
    return std::lerp(from, to, std::min(part, 1.0f));
}

const QualitySettings& PostProcessingSettings::GetQualitySettings(int level) const {
    return _qualities.at(
        static_cast<size_t>(std::clamp(level, 0, std::max(static_cast<int>(_qualities.size()) - 1, 0))));
}

PostProcessingController::PostProcessingController(const IMainCameraProvider& camera,
                                                   const PostProcessingSettings& settings,
                                                   shell::IGameSettingsProvider& gameSettings,
                                                   core::EntitiesContext& entities, const physics::IPhysAPI& physics,
                                                   const core::HostClock& clock)
    : _settings(settings),
      _gameSettings(gameSettings),
      _entities(entities),
      _physics(physics),
      _clock(clock),
      _volume(camera.Get().Object().Add<platform::PostVolume>(platform::PostEffects())) {}

void PostProcessingController::Update(float) {
    if (!_volume) {
        return;
    }
    const shell::GameSettingsData& chosen = _gameSettings.Data();
    const QualitySettings& quality = _settings.GetQualitySettings(chosen.QualitySettings);
    const PostProcessingProfile& profile = quality.Profile;
    platform::PostEffects effects;
    effects.motionBlur = chosen.MotionBlur ? profile.MotionBlur : 0;
    effects.blur = profile.DepthOfField;
    if (effects.blur > 0 && !_localPlayerId.IsNull()) {
        Focus(effects);
    }
    const LensDistortionSettings& lens = _settings.lensDistortionSettings;
    _aiming = Approach(_aiming, _targetAiming, lens.Speed * _clock.DeltaTime());
    if (profile.LensDistortion && _aiming > MinStrength) {
        effects.distortion = lens.Intensity * _aiming;
    }
    if (profile.ChromaticAberration) {
        const float flicker = Flicker();
        effects.fringes = flicker > MinStrength ? flicker : 0;
    }
    _volume->effects = effects;
    _volume->SetEnabled(quality.PostProcessing);
}

void PostProcessingController::Focus(platform::PostEffects& effects) {
    const DofSettings& dof = _settings.dofSettings;
    _depth = Approach(_depth, FocusDepth(), dof.AdaptationSpeed * _clock.DeltaTime());
    effects.sharpUntil = std::max(_depth + dof.AddToStart, dof.MinStart);
    effects.blurredFrom = effects.sharpUntil + dof.FromStartToEnd;
}

float PostProcessingController::FocusDepth() const {
    constexpr float MaxDistance = 100;
    const auto* body = _entities.TryGet<players::Body>(_localPlayerId);
    physics::RaycastHitResult hit;
    const bool isHit = body && _physics.Raycast(body->Aim, hit, MaxDistance, physics::LayerMasks::Map());
    return isHit ? hit.distance : MaxDistance;
}

float PostProcessingController::Flicker() {
    const ChromaticAberrationSettings& settings = _settings.chromaticAberrationSettings;
    const double now = _clock.GameSeconds();
    if (now > _randomValTime + settings.RandomValDt) {
        _randomValTime = now;
        _randomVal = 0.5f + static_cast<float>(_random.NextDouble());
    }
    if (!_lastDamageTime) {
        return 0;
    }
    const auto age = static_cast<float>((now - *_lastDamageTime) / settings.Duration);
    return settings.ValueCurve.Evaluate(age) * settings.MaxValue * _randomVal;
}

void PostProcessingController::OnWeaponAiming(const weapons::WeaponAimingSignal& signal) {
    if (signal.PlayerId == _localPlayerId) {
        _targetAiming = signal.IsAiming ? 1 : 0;
    }
}

void PostProcessingController::OnDamageApplied(const players::PlayerDamageSignal& signal) {
    if (signal.TargetId == _localPlayerId) {
        _lastDamageTime = _clock.GameSeconds();
    }
}

} // namespace battle
