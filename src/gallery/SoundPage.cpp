/*
 * Builds a scene in which coloured balls play sounds around a soldier who carries the listener, so
 * that direction and distance can be heard and seen together. A table describes the sounds; each
 * entry becomes a ball with a sound source, a component that drives it, and a caption in the same
 * colour. Every frame, that component advances its clock, starts the sound again when it is due or
 * moves the ball, and then draws lines that show the timing and the loudness.
 */
#include "gallery/SoundPage.h"

#include "core/math/QuaternionUtility.h"
#include "platform/animation/Animator.h"
#include "platform/animation/Soldier.h"
#include "platform/audio/SoundSource.h"
#include "platform/drawing/Views.h"
#include "platform/ui/Build.h"

namespace gallery {

using namespace platform;

namespace {

struct Noise {
    const char* caption;
    const char* clip;
    float interval; // seconds from one start of the sound to the next; 0 if it loops
    core::Vector3 position;
    Color color;
};

// In metres above the floor. Both the listener and the start of the loudness lines use it, so they
// stay together.
constexpr float EarsHeight = 1.6f;

/// A ball that plays a sound. If the sound repeats, the ball swells and sends out a ring along the floor each time. If
/// it loops, the ball circles the listener.
class Beacon final : public Component {
public:
    // Keeps references to both arguments, so they must outlive the component.
    Beacon(Host& host, const Noise& noise) : _host(host), _noise(noise) {}

    void OnCreated() override {
        // The object must already have its sound source at this point.
        _source = &Object().Get<SoundSource>();
        _source->clip = Clip::Find(_noise.clip);
        _source->parameters.farthest = 30;
        _source->parameters.loops = _noise.interval == 0;
        _seconds = _noise.interval; // so that the first sound starts at once
        if (_source->parameters.loops) {
            _source->Play();
        }
    }

    void OnUpdate(float deltaSeconds) override {
        constexpr float Circling = 0.7f; // radians per second
        // For a repeated sound, this is the time since its last start. For a loop, it only grows
        // and sets the angle on the circle.
        _seconds += deltaSeconds;
        float pulse = 0.3f;
        if (_source->parameters.loops) {
            // Turns the starting position around the vertical axis through the origin, where the
            // listener stands. Height and distance stay the same, and a full circle takes about 9
            // seconds (6.28 / 0.7). Starting from the original position each time keeps rounding
            // errors from adding up.
            const core::Quaternion turn = core::QuaternionUtility::RotationAxis({0, 1, 0}, Circling * _seconds);
            Object().SetPosition(core::QuaternionUtility::Rotate(turn, _noise.position));
        } else {
            if (_seconds >= _noise.interval) {
                // Subtracting instead of resetting to 0 keeps the rhythm: with an interval of 1.7,
                // a frame that arrives at 1.72 leaves 0.02, so the next start isn't late by that
                // much.
                _seconds -= _noise.interval;
                _source->Play();
            }
            // Falls from 1 at the start of the sound to about 0.05 after half a second, so the
            // ball shrinks from 0.7 to nearly 0.35. A looping ball keeps 0.3 and thus a constant
            // size of 0.455.
            pulse = std::exp(-6 * _seconds);
            DrawRing(_seconds);
        }
        const float size = 0.35f + 0.35f * pulse;
        Object().SetLocalScale({size, size, size});
        DrawLoudness();
    }

private:
    void DrawRing(float seconds) {
        constexpr int Corners = 48;
        constexpr float MetresPerSecond = 9;
        constexpr float SeenSeconds = 0.8f;
        // Beyond this time the alpha below would be negative. The ring has then reached a radius
        // of 7.2 metres. A sound with a shorter interval restarts its ring earlier: at 0.45
        // seconds, it gets to about 4 metres.
        if (seconds > SeenSeconds) {
            return;
        }
        Color color = _noise.color;
        color.a = 1 - seconds / SeenSeconds;
        const auto corner = [&](int i) {
            const float angle = 2 * SIMD_PI * static_cast<float>(i) / Corners;
            const float radius = MetresPerSecond * seconds;
            // Slightly above the floor, whose surface is at height 0, so that the floor doesn't
            // hide the ring.
            return core::Vector3(_noise.position.x() + radius * std::sin(angle), 0.05f,
                                 _noise.position.z() + radius * std::cos(angle));
        };
        for (int i = 0; i < Corners; ++i) {
            // The last line ends at corner 48, a full turn from corner 0, which closes the ring.
            _host.Lines().AddLine(corner(i), corner(i + 1), color);
        }
    }

    /// Draws a line from the listener towards the source. At full volume it reaches the source; at half volume, it ends
    /// halfway.
    void DrawLoudness() {
        // Assumes that the listener stands at the origin; if it is moved, this has to follow.
        const core::Vector3 ears(0, EarsHeight, 0);
        const core::Vector3 offset = Object().Position() - ears;
        _host.Lines().AddLine(ears, ears + offset * _source->parameters.Attenuation(offset.length()), _noise.color);
    }

    Host& _host;
    const Noise& _noise;
    SoundSource* _source = nullptr;
    float _seconds = 0;
};

void AddListener(Host& host) {
    SceneObject& soldier = host.Tree().Add("Listener");
    BuildSoldier(soldier, {0.16f, 0.46f, 0.93f}, Detail::Close);
    SceneObject& head = soldier.AddChild("Ears");
    head.SetLocalPosition({0, EarsHeight, 0});
    head.Add<AudioListener>(host.AudioMixer());
}

} // namespace

void BuildSounds(Host& host) {
    // Static because the beacons keep references to the entries and go on using them after this
    // function has returned.
    static const Noise noises[] = {
        {"Steps", "StepStone1", 0.45f, {-5, 0.7f, 0.5f}, {0.97f, 0.70f, 0.13f}},
        {"Rifle", "Rifle1", 1.7f, {-3, 0.7f, 5}, {0.91f, 0.25f, 0.20f}},
        {"Metal", "HitMetal1", 1.1f, {3.5f, 0.7f, 4.5f}, {0.55f, 0.62f, 0.70f}},
        {"Bell", "Kill", 2.3f, {5, 0.7f, -0.5f}, {0.25f, 0.66f, 0.30f}},
        {"Jetpack", "Jetpack", 0, {0, 2.4f, 7}, {0.30f, 0.60f, 0.95f}},
    };
    SceneObject& ground = host.Tree().Add("Ground");
    ground.SetLocalPosition({0, -0.5f, 0});
    ground.SetLocalScale({80, 1, 80});
    ground.Add<MeshView>(Meshes::Box(), Material{{0.42f, 0.44f, 0.48f}, Pattern::Grid});
    host.Tree().Add("Sun").Add<Sun>().Object().SetRotation(
        core::QuaternionUtility::RotationYawPitchRollDeg({48, 35, 0}));
    SceneObject& camera = host.Tree().Add("Camera");
    camera.SetPositionAndRotation({0, 7, -8}, core::QuaternionUtility::RotationYawPitchRollDeg({38, 0, 0}));
    camera.Add<Camera>();
    AddListener(host);
    Stack& captions = AddStack(AddCanvas(host.Tree(), host.Interface()), Placement::At({0, 1}, {220, 0}, {32, -24}),
                               Direction::Down, 6);
    for (const Noise& noise : noises) {
        SceneObject& ball = host.Tree().Add(noise.caption);
        ball.SetPosition(noise.position);
        ball.Add<MeshView>(Meshes::Sphere(), Material{noise.color});
        // Has to come before the beacon, which looks up the sound source when it is created.
        ball.Add<SoundSource>(host.AudioMixer());
        ball.Add<Beacon>(host, noise);
        AddText(captions, Placement::Middle({0, 30}), Plain(noise.caption), TextOf(Style::Heading), noise.color)
            .Area()
            .hasShadow = true;
    }
}

} // namespace gallery
