#pragma once

#include "core/collections/Dictionary.h"
#include "core/config/JsonRange.h"

#include <boost/describe.hpp>

#include <algorithm>
#include <array>
#include <iterator>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// The game's effects are described in data/Effects.json. Its units are metres, seconds and degrees, and pairs of
// numbers are ranges.

namespace platform {

using Range = std::array<float, 2>;
using Rgba = std::array<float, 4>;

/// A kind of particle. Each particle gets its own random value from every range.
struct ParticleKind {
    static constexpr core::JsonRange Ranges[] = {{"Amount", 0}, {"PerSecond", 0, 100'000}, {"Seconds", 0, 3600}};

    std::string Picture = "Dot";
    int Amount = 0;         // emitted at the start
    float Within = 0;       // seconds over which Amount is spread at random; 0 emits all at once
    float PerSecond = 0;    // emitted continuously while the effect plays
    Range Seconds = {1, 1}; // lifetime
    float Radius = 0;       // of the sphere in which particles start
    Range Speed = {0, 0};   // along the effect's direction, away from the surface
    // Largest angle between a particle's direction and the effect's: 90 covers a hemisphere, 180 a full sphere.
    float Spread = 0;
    float Rise = 0; // vertical acceleration; -9.8 is gravity
    float Drag = 0; // fraction of the speed that is lost per second
    Range Size = {0.1f, 0.1f};
    float Growth = 1; // final size, relative to the initial one
    Rgba Color = {1, 1, 1, 1};
    Rgba End = {1, 1, 1, 1}; // multiplies Color at the end of the lifetime
    float Appear = 0;        // fraction of the lifetime for fading in
    float Fade = 0.5f;       // fraction of the lifetime for fading out
    float Glow = 0;          // 1 blends additively, 0 normally
    Range Turn = {0, 360};
    Range Spin = {0, 0};    // degrees per second
    float Stretch = 0;      // seconds; each particle is as long as the distance that it covers in this time
    bool IsLying = false;   // lies flat against the surface instead of facing the camera
    bool IsCarried = false; // moves with the effect's object

    std::string Fault() const;
};
BOOST_DESCRIBE_STRUCT(ParticleKind, (),
                      (Picture, Amount, Within, PerSecond, Seconds, Radius, Speed, Spread, Rise, Drag, Size, Growth,
                       Color, End, Appear, Fade, Glow, Turn, Spin, Stretch, IsLying, IsCarried))

/// A decal that an effect leaves on surfaces for a while. It continues around corners.
struct Mark {
    static constexpr core::JsonRange Ranges[] = {{"Most", 1, 1000}};

    std::string Picture = "Splash";
    int Most = 24; // marks at the same time; new ones replace the oldest
    Range Seconds = {10, 10};
    Range Size = {0.5f, 0.5f};
    Rgba Color = {1, 1, 1, 0.95f};

    std::string Fault() const;
};
BOOST_DESCRIBE_STRUCT(Mark, (), (Picture, Most, Seconds, Size, Color))

struct Effect {
    static constexpr core::JsonRange Ranges[] = {{"Most", 1, 100'000}}; // more would freeze the game

    int Most = 128; // particles at the same time; new ones replace the oldest
    std::vector<ParticleKind> Particles;
    std::optional<platform::Mark> Mark;
    // The next three fields limit when battle::FxController plays an effect. Effects::Play ignores them.
    float Chance = 1;          // probability that the effect appears at all
    float Reach = 0;           // largest distance from the camera; 0 is unlimited
    bool IsSeenBehind = false; // visible even if it starts outside the view, because it may grow into view

    std::string Fault() const;
};
BOOST_DESCRIBE_STRUCT(Effect, (), (Most, Particles, Mark, Chance, Reach, IsSeenBehind))

/// The appearance of a line or trail, from its tail to its head.
struct Ribbon {
    std::string Picture = "Line";
    float Seconds = 0.5f; // lifetime of a trail's points
    Range Width = {0.05f, 0.05f};
    Rgba Tail = {1, 1, 1, 0};
    Rgba Head = {1, 1, 1, 1};
    float Glow = 0;

    std::string Fault() const;
};
BOOST_DESCRIBE_STRUCT(Ribbon, (), (Picture, Seconds, Width, Tail, Head, Glow))

/// The effects and ribbons that the code refers to. data/Effects.json must contain all of them.
inline constexpr std::string_view NeededEffects[] = {"Chest bursts", "Chest fountain", "Chest glimmers", "Chest lands",
                                                     "Chest leaks",  "Chest shines",   "Explosion",      "Glimmer",
                                                     "Jet",          "Shield hit"};
inline constexpr std::string_view NeededRibbons[] = {"Blade",        "Bullet smoke", "Energy trail", "Grenade trail",
                                                     "Heavy tracer", "Laser",        "Own blade",    "Pellet",
                                                     "Rocket trail", "Throw",        "Tracer"};

/// A name from one of these lists. Any other name doesn't compile.
template <const auto& Names>
struct NeededName {
    consteval NeededName(const char* name) : text(name) {
        if (std::ranges::find(Names, text) == std::end(Names)) {
            throw "add the name to the list";
        }
    }

    std::string_view text;
};
using EffectName = NeededName<NeededEffects>;
using RibbonName = NeededName<NeededRibbons>;

struct EffectLibrary {
    core::Dictionary<std::string, Effect> Effects;
    core::Dictionary<std::string, Ribbon> Ribbons;

    /// GetEffect and GetRibbon throw an error with the name if it is missing.
    const Effect& GetEffect(EffectName name) const;
    const Ribbon& GetRibbon(RibbonName name) const;

    /// Returns the game's effects. They are read on the first call.
    static const EffectLibrary& Shared();
    /// Throws an error that describes the fault if the text is invalid.
    static EffectLibrary Read(const std::string& text, const std::string& source);
};
BOOST_DESCRIBE_STRUCT(EffectLibrary, (), (Effects, Ribbons))

} // namespace platform
