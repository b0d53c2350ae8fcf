#pragma once

#include "platform/drawing/DrawList.h"
#include "platform/effects/EffectLibrary.h"

#include <random>

namespace platform {

/// Lets particles fly from its object along it, or from anywhere else. Asks for memory only when it is made.
class ParticleSystem final : public Component {
public:
    explicit ParticleSystem(const Effect& effect);

    /// Begins to let out what comes all the time, and lets out what comes at once.
    void Play();
    /// What flies already flies on.
    void Stop() { _isPlaying = false; }
    void Clear();
    bool IsPlaying() const { return _isPlaying; }
    /// Plays, or has particles left.
    bool IsAlive() const { return _isPlaying || _alive > 0; }

    /// Lets out what comes at once, somewhere else, made larger or smaller.
    void Burst(const core::Vector3& place, const core::Quaternion& turn = {}, float scale = 1);

    float scale = 1; // of what comes from the object

    void OnAnimate(float deltaSeconds) override;
    void OnDraw(DrawList& list) override;
    void OnDisabled() override;

private:
    struct Kind {
        ParticleKind looks;
        std::vector<TexturePart> pictures; // one after the other, over a particle's time
        float due = 0;                     // particles that should have come by now
    };
    struct Particle {
        const Kind* kind = nullptr; // null when it is gone
        float age;                  // below zero it has yet to come
        float seconds;
        core::Vector3 place;
        core::Vector3 velocity;
        core::Vector3 right; // of what lies
        core::Vector3 up;
        float size;
        float turn; // radians
        float spin;
        bool isCarried;
        bool isNew; // has yet to be drawn
    };

    void Emit(const Kind& kind, const core::Vector3& place, const core::Quaternion& turn, float scale, bool isCarried);
    void EmitFromObject(const Kind& kind);
    void Move(Particle& particle, float deltaSeconds);
    void Draw(const Particle& particle, ParticleBatch& batch) const;
    /// Draws one picture of the particle, as faint as its share.
    void Draw(const Particle& particle, ParticleBatch& batch, const TexturePart& picture, float share) const;
    /// Gives a random number within a range, or from 0 to 1.
    float Any(const Range& range = {0, 1});

    std::vector<Kind> _kinds;
    std::vector<Particle> _particles;
    size_t _next = 0;
    size_t _alive = 0;
    bool _isPlaying = false;
    std::minstd_rand _random;
};

} // namespace platform
