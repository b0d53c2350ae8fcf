#pragma once

#include "battle/cameras/Cameras.h"
#include "battle/players/LocalPlayer.h"
#include "core/entities/EntitiesContext.h"
#include "core/math/CustomCurve.h"
#include "core/mediation/Updatables.h"
#include "core/random/Random.h"
#include "core/time/HostClock.h"
#include "physics/queries/IPhysAPI.h"
#include "players/signals/PlayerListeners.h"
#include "shell/settings/Settings.h"
#include "weapons/WeaponSignals.h"

namespace battle {

/// Lens effects at one quality level. 0 or false turns an effect off.
struct PostProcessingProfile {
    float DepthOfField = 0; // strength of the blur outside the focus
    float MotionBlur = 0;   // shutter time as a fraction of a frame; only used if the player has enabled motion blur
    bool LensDistortion = false;
    bool ChromaticAberration = false;
};
BOOST_DESCRIBE_STRUCT(PostProcessingProfile, (), (DepthOfField, MotionBlur, LensDistortion, ChromaticAberration))

struct QualitySettings {
    bool PostProcessing = false;
    PostProcessingProfile Profile;
};
BOOST_DESCRIBE_STRUCT(QualitySettings, (), (PostProcessing, Profile))

struct DofSettings {
    float MinStart = 30;       // metres; nothing closer is blurred
    float AddToStart = 5;      // metres behind the focused point that stay sharp
    float FromStartToEnd = 30; // metres from the start of the blur to its full strength
    float AdaptationSpeed = 3; // per second; higher values refocus faster
};
BOOST_DESCRIBE_STRUCT(DofSettings, (), (MinStart, AddToStart, FromStartToEnd, AdaptationSpeed))

/// The distortion of the picture while the player aims.
struct LensDistortionSettings {
    float Speed = 2; // per second; higher values reach the full distortion sooner
    float Intensity = 0.15f;
};
BOOST_DESCRIBE_STRUCT(LensDistortionSettings, (), (Speed, Intensity))

/// The colour fringes after a hit on the player.
struct ChromaticAberrationSettings {
    float Duration = 0.5f; // seconds
    float MaxValue = 1;
    core::CustomCurve ValueCurve = core::CustomCurve::EaseInOut(0, 1, 1, 0); // x is the elapsed fraction of Duration
    float RandomValDt = 0.05f; // seconds between two changes of the random strength
};
BOOST_DESCRIBE_STRUCT(ChromaticAberrationSettings, (), (Duration, MaxValue, ValueCurve, RandomValDt))

struct PostProcessingSettings {
    static constexpr const char* ConfigName = "PostProcessing";
    static constexpr const char* ConfigKindFolder = "Cameras";

    std::vector<QualitySettings> _qualities; // at least one
    DofSettings dofSettings;
    LensDistortionSettings lensDistortionSettings;
    ChromaticAberrationSettings chromaticAberrationSettings;

    std::string Fault() const { return _qualities.empty() ? "_qualities: expected a level" : ""; }
    /// Returns the settings of a quality level. The level is clamped to the existing ones.
    const QualitySettings& GetQualitySettings(int level) const;
};
BOOST_DESCRIBE_STRUCT(PostProcessingSettings, (),
                      (_qualities, dofSettings, lensDistortionSettings, chromaticAberrationSettings))

/// Focuses on what the player aims at, distorts the picture while the player aims, and adds colour fringes after a hit.
/// Updates even while the match is paused, so that changed settings take effect while the menu is open.
class PostProcessingController final
    : public core::Implements<core::IAlwaysUpdatable, ILocalPlayerAddedListener, weapons::IWeaponAimingListener,
                              players::IPlayerDamageListener> {
public:
    PostProcessingController(const IMainCameraProvider& camera, const PostProcessingSettings& settings,
                             shell::IGameSettingsProvider& gameSettings, core::EntitiesContext& entities,
                             const physics::IPhysAPI& physics, const core::HostClock& clock);

    void Update(float deltaTime) override;
    void OnLocalPlayerAdded(const players::PlayerAddedSignal& signal) override {
        _localPlayerId = signal.Player.EntityId;
    }
    void OnWeaponAiming(const weapons::WeaponAimingSignal& signal) override;
    void OnDamageApplied(const players::PlayerDamageSignal& signal) override;

private:
    void Focus(platform::PostEffects& effects);
    /// Returns the distance in metres to the part of the map that the player aims at; 100 at most.
    float FocusDepth() const;
    float Flicker();

    const PostProcessingSettings& _settings;
    shell::IGameSettingsProvider& _gameSettings;
    core::EntitiesContext& _entities;
    const physics::IPhysAPI& _physics;
    const core::HostClock& _clock;
    platform::Handle<platform::PostVolume> _volume;
    core::EntityId _localPlayerId;
    float _depth = 0;
    float _aiming = 0;
    float _targetAiming = 0;
    std::optional<double> _lastDamageTime;
    float _randomVal = 0;
    double _randomValTime = 0;
    core::Random _random{1}; // only for visual effects
};

} // namespace battle
