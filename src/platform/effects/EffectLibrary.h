#pragma once

#include "core/collections/Dictionary.h"
#include "core/config/JsonRange.h"

#include <boost/describe.hpp>

#include <array>
#include <optional>
#include <string>
#include <vector>

// Effects, as a person writes them down: data/Effects.json. Metres, seconds and degrees; pairs are from and to.

namespace platform {

using Range = std::array<float, 2>;
using Rgba = std::array<float, 4>;

/// Particles of one kind. Each value that has a range is drawn anew for each of them.
struct ParticleKind {
    static constexpr core::JsonRange Ranges[] = {{"Amount", 0}, {"PerSecond", 0, 100'000}, {"Seconds", 0, 3600}};

    std::string Picture = "Dot";
    int Amount = 0;         // that come at once
    float Within = 0;       // or one after another, within this time
    float PerSecond = 0;    // that come for as long as the effect plays
    Range Seconds = {1, 1}; // for which each is seen
    float Radius = 0;       // of the ball in which they start
    Range Speed = {0, 0};   // along the effect, away from where it lies
    float Spread = 0;       // how far their ways part from that: 90 fills the half, 180 goes everywhere
    float Rise = 0;         // how their speed upwards changes; -9.8 falls
    float Drag = 0;         // the part of their speed that is lost each second
    Range Size = {0.1f, 0.1f};
    float Growth = 1; // how much larger they end than they begin
    Rgba Color = {1, 1, 1, 1};
    Rgba End = {1, 1, 1, 1}; // Color turns by this
    float Appear = 0;        // the part of their time in which they come
    float Fade = 0.5f;       // the part of their time in which they go
    float Glow = 0;          // 1 adds light, 0 covers
    Range Turn = {0, 360};
    Range Spin = {0, 0};    // degrees a second
    float Stretch = 0;      // they are drawn along the way of so much time
    bool IsLying = false;   // flat against the effect's way, instead of towards who sees it
    bool IsCarried = false; // goes with the effect's object

    std::string Fault() const;
};
BOOST_DESCRIBE_STRUCT(ParticleKind, (),
                      (Picture, Amount, Within, PerSecond, Seconds, Radius, Speed, Spread, Rise, Drag, Size, Growth,
                       Color, End, Appear, Fade, Glow, Turn, Spin, Stretch, IsLying, IsCarried))

/// What lies on surfaces for a while, around corners too.
struct Mark {
    static constexpr core::JsonRange Ranges[] = {{"Most", 1, 1000}};

    std::string Picture = "Splash";
    int Most = 24; // at once; new ones take the place of the oldest
    Range Seconds = {10, 10};
    Range Size = {0.5f, 0.5f};
    Rgba Color = {1, 1, 1, 0.95f};

    std::string Fault() const;
};
BOOST_DESCRIBE_STRUCT(Mark, (), (Picture, Most, Seconds, Size, Color))

struct Effect {
    static constexpr core::JsonRange Ranges[] = {{"Most", 1, 100'000}}; // more would stand still

    int Most = 128; // particles at once; new ones take the place of the oldest
    std::vector<ParticleKind> Particles;
    std::optional<platform::Mark> Mark;
    // The following three are for who plays the effect only where it may be seen.
    float Chance = 1;          // that the effect comes at all
    float Reach = 0;           // metres from the camera; 0 is any distance
    bool IsSeenBehind = false; // the effect grows into the picture from anywhere

    std::string Fault() const;
};
BOOST_DESCRIBE_STRUCT(Effect, (), (Most, Particles, Mark, Chance, Reach, IsSeenBehind))

/// How a line or a trail looks, from its tail to its head.
struct Ribbon {
    std::string Picture = "Line";
    float Seconds = 0.5f; // for which a trail's points are seen
    Range Width = {0.05f, 0.05f};
    Rgba Tail = {1, 1, 1, 0};
    Rgba Head = {1, 1, 1, 1};
    float Glow = 0;

    std::string Fault() const;
};
BOOST_DESCRIBE_STRUCT(Ribbon, (), (Picture, Seconds, Width, Tail, Head, Glow))

struct EffectLibrary {
    core::Dictionary<std::string, Effect> Effects;
    core::Dictionary<std::string, Ribbon> Ribbons;

    /// The game's own; read once.
    static const EffectLibrary& Shared();
    /// An error names what is wrong.
    static EffectLibrary Read(const std::string& text, const std::string& source);
};
BOOST_DESCRIBE_STRUCT(EffectLibrary, (), (Effects, Ribbons))

} // namespace platform
