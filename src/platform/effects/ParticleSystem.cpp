/*
 * Simulates and draws particles from a fixed pool. Play, Burst and the continuous emission in
 * OnAnimate all end in Emit, which fills the next slot; OnAnimate then ages and moves the
 * particles, and OnDraw turns them into strips or billboards. A slot is in use while its kind is
 * set, and _alive counts these slots, so code that sets or clears a kind must keep the count in
 * step.
 */
#include "platform/effects/ParticleSystem.h"

#include "core/math/Angles.h"
#include "core/math/QuaternionUtility.h"
#include "platform/effects/EffectTextures.h"
#include "platform/effects/ParticleColor.h"

#include <numbers>

namespace platform {

using core::QuaternionUtility::Rotate;

// Particles point into _kinds, so it must not grow after this constructor. All kinds of the effect
// share the one pool.
ParticleSystem::ParticleSystem(const Effect& effect) : _particles(effect.Most) {
    for (const ParticleKind& settings : effect.Particles) {
        _kinds.push_back({settings, EffectTextures::FindAll(settings.Picture)});
    }
}

void ParticleSystem::Play() {
    _isPlaying = true;
    for (Kind& kind : _kinds) {
        kind.due = 0;
        for (int i = 0; i < kind.settings.Amount; ++i) {
            EmitFromObject(kind);
        }
    }
}

void ParticleSystem::Clear() {
    for (Particle& particle : _particles) {
        particle.kind = nullptr;
    }
    _alive = 0;
}

void ParticleSystem::OnDisabled() {
    Stop();
    Clear();
}

// Works without Play and leaves _isPlaying alone. The particles stay in the world and don't follow
// the object.
void ParticleSystem::Burst(const core::Vector3& position, const core::Quaternion& rotation, float scale) {
    for (const Kind& kind : _kinds) {
        for (int i = 0; i < kind.settings.Amount; ++i) {
            Emit(kind, position, rotation, scale, false);
        }
    }
}

void ParticleSystem::EmitFromObject(const Kind& kind) {
    kind.settings.IsCarried ? Emit(kind, {}, {}, scale, true)
                            : Emit(kind, Object().Position(), Object().Rotation(), scale, false);
}

void ParticleSystem::Emit(const Kind& kind, const core::Vector3& position, const core::Quaternion& rotation,
                          float scale, bool isCarried) {
    const ParticleKind& settings = kind.settings;
    const auto randomDirection = [&](float minForward) {
        // Picking the forward component evenly, not the angle, spreads directions evenly over the
        // sphere: -1 allows all of them, 1 only straight ahead.
        const float ahead = Random({minForward, 1});
        const float angle = Random({0, 2 * std::numbers::pi_v<float>});
        const float aside = std::sqrt(std::max(1 - ahead * ahead, 0.0f));
        return core::Vector3(aside * std::cos(angle), aside * std::sin(angle), ahead);
    };
    Particle& particle = _particles[_next];
    _next = (_next + 1) % _particles.size();
    // Slots are taken in turn, so a full pool loses its earliest particle. The count then stays
    // the same, because the slot wasn't free.
    _alive += !particle.kind;
    particle.kind = &kind;
    // A negative age delays the particle: it is neither moved nor drawn until the age reaches
    // zero.
    particle.age = -Random({0, settings.Within});
    // Ages are divided by this lifetime, so it must not be zero.
    particle.seconds = std::max(Random(settings.Seconds), 1e-3f);
    particle.position = position;
    if (settings.Radius > 0) {
        // The cube root fills the ball evenly. Without it, half of the particles would crowd into
        // the inner half of the radius, an eighth of the volume.
        particle.position += randomDirection(-1) * (settings.Radius * scale * std::cbrt(Random()));
    }
    // Spread is the angle in degrees from the axis to the edge of the cone: 0 gives a straight
    // beam, 180 all directions.
    const float minForward = std::cos(settings.Spread * core::RadiansPerDegree);
    particle.velocity = Rotate(rotation, randomDirection(minForward)) * (Random(settings.Speed) * scale);
    particle.size = Random(settings.Size) * scale;
    particle.rotation = Random(settings.Turn) * core::RadiansPerDegree;
    particle.spin = Random(settings.Spin) * core::RadiansPerDegree;
    particle.right = Rotate(rotation, {1, 0, 0});
    particle.up = Rotate(rotation, {0, 1, 0});
    particle.isCarried = isCarried;
    particle.isNew = true;
}

void ParticleSystem::OnAnimate(float deltaSeconds) {
    for (Kind& kind : _kinds) {
        if (_isPlaying && kind.settings.PerSecond > 0) {
            // Fractions carry over to later frames: at 30 per second and 0.05 seconds per frame,
            // 1.5 are due, one is emitted and 0.5 stays.
            for (kind.due += kind.settings.PerSecond * deltaSeconds; kind.due >= 1; --kind.due) {
                EmitFromObject(kind);
            }
        }
    }
    if (_alive == 0) {
        return;
    }
    for (Particle& particle : _particles) {
        if (particle.kind) {
            Move(particle, deltaSeconds);
        }
    }
}

void ParticleSystem::Move(Particle& particle, float deltaSeconds) {
    const ParticleKind& settings = particle.kind->settings;
    particle.age += deltaSeconds;
    if (std::exchange(particle.isNew, false)) {
        // Short flashes stay visible even if frames are long.
        particle.age = std::min(particle.age, particle.seconds / 2);
    }
    if (particle.age >= particle.seconds) {
        particle.kind = nullptr;
        --_alive;
    } else if (particle.age > 0) {
        // The limit makes strong drag stop a particle in a long frame instead of reversing it: a
        // Drag of 8 over 0.2 seconds would give a factor of -0.6.
        particle.velocity *= std::max(1 - settings.Drag * deltaSeconds, 0.0f);
        particle.velocity += btVector3(0, settings.Rise * deltaSeconds, 0);
        particle.position += particle.velocity * deltaSeconds;
        particle.rotation += particle.spin * deltaSeconds;
    }
}

void ParticleSystem::OnDraw(DrawList& list) {
    if (_alive == 0) {
        return;
    }
    list.particles.texture = EffectTextures::Sheet();
    for (const Particle& particle : _particles) {
        if (particle.kind && particle.age >= 0) {
            Draw(particle, list.particles);
        }
    }
}

void ParticleSystem::Draw(const Particle& particle, ParticleBatch& batch) const {
    const std::vector<TexturePart>& pictures = particle.kind->pictures;
    if (pictures.size() == 1) {
        return Draw(particle, batch, pictures.front(), 1);
    }
    constexpr float MinShare = 0.04f; // smallest opacity at which the next animation frame is worth drawing
    // With 16 frames, half the lifetime gives 7.5, so frames 7 and 8 are each drawn with a share
    // of 0.5.
    const float frame = particle.age / particle.seconds * static_cast<float>(pictures.size() - 1);
    const auto index = static_cast<size_t>(frame);
    const float next = frame - static_cast<float>(index);
    Draw(particle, batch, pictures[index], 1 - next);
    if (next > MinShare && index + 1 < pictures.size()) {
        Draw(particle, batch, pictures[index + 1], next);
    }
}

void ParticleSystem::Draw(const Particle& particle, ParticleBatch& batch, const TexturePart& picture,
                          float share) const {
    const ParticleKind& settings = particle.kind->settings;
    const float time = particle.age / particle.seconds;
    const float appeared = settings.Appear > 0 ? std::min(time / settings.Appear, 1.0f) : 1;
    // Fade is a share of the lifetime: at 0.25, opacity falls during the last quarter and has
    // reached 0.4 when 90 percent of the time is over.
    const float left = settings.Fade > 0 ? std::min((1 - time) / settings.Fade, 1.0f) : 1;
    // The blend starts at white and is then multiplied by Color, so End is a factor on Color and
    // not the final colour itself.
    Rgba color = Blend({1, 1, 1, 1}, settings.End, time);
    for (size_t i = 0; i < color.size(); ++i) {
        color[i] *= settings.Color[i];
    }
    const uint32_t ink = ParticleColor(color, appeared * left * share, settings.Glow);
    const float size = particle.size * std::lerp(1.0f, settings.Growth, time);
    // Carried particles are stored in the object's space and converted only here, which makes them
    // follow the object.
    const core::Vector3 position = particle.isCarried ? Object().ToWorld(particle.position) : particle.position;
    const core::Vector3 velocity =
        particle.isCarried ? Rotate(Object().Rotation(), particle.velocity) : particle.velocity;

    if (settings.Stretch > 0) {
        // The strip trails behind the particle by the distance it covers in Stretch seconds.
        const core::Vector3 offset = velocity * settings.Stretch;
        batch.strips.push_back({{{{position - offset, offset, size, 0, ink}, {position, offset, size, 1, ink}}},
                                picture,
                                Object().Layer()});
        return;
    }
    const float cosine = std::cos(particle.rotation) * size / 2;
    const float sine = std::sin(particle.rotation) * size / 2;
    core::Vector3 right(cosine, sine, 0), up(-sine, cosine, 0);
    if (settings.IsLying) {
        right = particle.right * cosine + particle.up * sine;
        up = particle.up * cosine - particle.right * sine;
    }
    batch.billboards.push_back({position, right, up, picture, ink, Object().Layer(), settings.IsLying});
}

float ParticleSystem::Random(const Range& range) {
    // The generator's minimum isn't zero, so it is subtracted to make the start of the range
    // reachable.
    const float part = static_cast<float>(_random() - _random.min()) / static_cast<float>(_random.max());
    return std::lerp(range[0], range[1], part);
}

} // namespace platform
