#pragma once

#include "platform/drawing/DrawList.h"
#include "platform/effects/EffectLibrary.h"

#include <random>

namespace platform {

/// Emits particles at its object, along the object's forward axis, or at any other position. Allocates memory only when
/// it is created.
class ParticleSystem final : public Component {
public:
    explicit ParticleSystem(const Effect& effect);

    /// Emits the initial particles, and starts emitting the continuous ones.
    void Play();
    /// Stops emitting. Existing particles live on.
    void Stop() { _isPlaying = false; }
    void Clear();
    bool IsPlaying() const { return _isPlaying; }
    /// Whether it is playing or still has particles.
    bool IsAlive() const { return _isPlaying || _alive > 0; }

    /// Emits the initial particles at another position and scale.
    void Burst(const core::Vector3& position, const core::Quaternion& rotation = {}, float scale = 1);

    float scale = 1; // for all particles except those from Burst

    void OnAnimate(float deltaSeconds) override;
    void OnDraw(DrawList& list) override;
    void OnDisabled() override;

private:
    struct Kind {
        ParticleKind settings;
        std::vector<TexturePart> pictures; // animation frames, spread over the lifetime of a particle
        float due = 0;                     // number of particles that are due but haven't been emitted yet
    };
    struct Particle {
        const Kind* kind = nullptr; // null if the slot is free
        float age;                  // negative until the particle appears
        float seconds;
        core::Vector3 position;
        core::Vector3 velocity;
        core::Vector3 right; // orientation of particles that lie on a surface
        core::Vector3 up;
        float size;
        float rotation; // radians
        float spin;
        bool isCarried;
        bool isNew; // hasn't been updated yet
    };

    void Emit(const Kind& kind, const core::Vector3& position, const core::Quaternion& rotation, float scale,
              bool isCarried);
    void EmitFromObject(const Kind& kind);
    void Move(Particle& particle, float deltaSeconds);
    void Draw(const Particle& particle, ParticleBatch& batch) const;
    /// Draws one animation frame of a particle. Its opacity is multiplied by `share`.
    void Draw(const Particle& particle, ParticleBatch& batch, const TexturePart& picture, float share) const;
    /// Returns a random number within a range.
    float Random(const Range& range = {0, 1});

    std::vector<Kind> _kinds;
    std::vector<Particle> _particles;
    size_t _next = 0;
    size_t _alive = 0;
    bool _isPlaying = false;
    std::minstd_rand _random;
};

} // namespace platform
