/*
 * Builds weapons and related objects out of rounded boxes, and switches their exchangeable parts.
 * One table holds complete weapons with the places of their parts, another one holds single
 * things, including those parts. On first use, both are merged into one list, from which a
 * detailed and a coarse set of meshes are made. Building a weapon creates the parts listed for it
 * below one holder per slot, so that fitting a part later just switches objects on and off.
 * Finding a part and raising the sight rely on these holders too, so the weapon must be built
 * first.
 */
#include "platform/animation/Weapons.h"

#include "core/math/Angles.h"
#include "core/math/QuaternionUtility.h"
#include "platform/animation/Details.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace platform {

namespace {

/// The sights of all guns are at the same height, so that they can share an aiming pose.
constexpr float SightHeight = 0.175f;
// Height at which the rail lies and the feet of HoloOptic and TacticalOptic are centred. The foot
// of HoloOptic reaches from 0.11 to 0.14, so it sinks into the gun instead of floating above it.
constexpr float SightFoot = 0.125f;

/// Adds a rail for the sight.
std::vector<RoundedBox> WithRail(std::vector<RoundedBox> gun, float ahead, float top = SightFoot) {
    // The rail reaches from 0.016 below `top` to 0.004 above it. On the assault rifle it starts at
    // 0.109, while the body ends at 0.12, so no gap shows between them.
    gun.push_back({{0, top - 0.006f, ahead}, {0.034f, 0.02f, 0.1f}, 0.4f});
    // Runs for -0.03, 0 and 0.03. The limit lies well between the last rib and the next step at
    // 0.06, so rounding errors in the sum can't add or drop a rib.
    for (float at = -0.03f; at < 0.04f; at += 0.03f) {
        gun.push_back({{0, top + 0.006f, ahead + at}, {0.036f, 0.008f, 0.014f}, 0.3f});
    }
    return gun;
}

/// Returns a bar that connects two points, which are given as seen from behind the gun.
RoundedBox Bar(core::Vector2 from, core::Vector2 to, float thickness, float length) {
    const core::Vector2 offset = to - from;
    // Boxes take their angles in degrees. A bar from (-0.03, 0.012) down to (-0.03, -0.024) gets
    // -90. Swapping the ends changes the angle by 180 degrees, which looks the same.
    const float turn = std::atan2(offset.y, offset.x) * core::DegreesPerRadian;
    // The x axis of the box runs along the bar, and `length` is its depth along the barrel. The
    // box is longer than the distance between the points by a quarter of the thickness at either
    // end, so that neighbouring bars overlap where they meet at a corner.
    return {{(from.x + to.x) / 2, (from.y + to.y) / 2, 0},
            {std::hypot(offset.x, offset.y) + thickness / 2, thickness, length},
            0.4f,
            1,
            1,
            {0, 0, turn}};
}

/// Returns the post below a sight. It starts inside the gun, so that no gap appears when the sight rises for aiming.
RoundedBox Post(float top, float width = 0.012f) {
    // This must lie inside the gun's body, and `top` must be higher, or the box gets a negative
    // height. Below Sight, `top` is 0.144, which gives a post 0.054 high with its middle at 0.117.
    // When RaiseSight is at its full share, it moves this lower end to 0.0545, deeper into the
    // gun.
    constexpr float Bottom = 0.09f;
    return {{0, (Bottom + top) / 2, 0}, {width, top - Bottom, 0.018f}, 0.4f};
}

/// Returns a frame to look through. It consists of bars between the corners, as seen from behind.
std::vector<RoundedBox> Frame(std::vector<core::Vector2> corners, float thickness, float length, bool isClosed = true) {
    std::vector<RoundedBox> bars;
    // Corners are relative to the centre of the sight, so 0 stands for SightHeight. The post ends
    // there if no corner is lower.
    float lowest = 0;
    // A closed frame has as many bars as corners, an open one has one fewer: the four corners of
    // NotchSight give three bars and leave the top open. Adding 1 on the left, rather than
    // subtracting it from the unsigned size, keeps an empty list from turning into a huge number.
    for (size_t i = 0; i + (isClosed ? 0 : 1) < corners.size(); ++i) {
        // The remainder leads from the last corner back to the first one. In an open frame, the
        // loop ends before that.
        const core::Vector2 next = corners[(i + 1) % corners.size()];
        // In an open frame, the last corner is not looked at here. Such a list must not end with
        // its lowest corner, or the post would rise past it.
        lowest = std::min(lowest, corners[i].y);
        bars.push_back(
            Bar({corners[i].x, SightHeight + corners[i].y}, {next.x, SightHeight + next.y}, thickness, length));
    }
    // The post stands at x = 0, so the lower edge of the frame has to cross the middle. Around and
    // Window provide such an edge.
    bars.push_back(Post(SightHeight + lowest));
    return bars;
}

// Returns the corners of a regular polygon, which passes for a round sight if there are enough of
// them.
std::vector<core::Vector2> Around(float radius, int count) {
    std::vector<core::Vector2> points;
    for (int i = 0; i < count; ++i) {
        // Angle 0 points straight down. Starting half a step later puts the first and the last
        // corner at the same height, with a flat edge between them for the post. With 12 corners
        // and radius 0.03, the first one is at 15 degrees, about (0.008, -0.029), and the last one
        // mirrors it at (-0.008, -0.029).
        const float angle = 2 * std::numbers::pi_v<float> * (static_cast<float>(i) + 0.5f) / static_cast<float>(count);
        points.push_back({radius * std::sin(angle), -radius * std::cos(angle)});
    }
    return points;
}

/// Returns the outline of a rectangle with its corners cut off.
std::vector<core::Vector2> Window(float halfWidth, float halfHeight, float corner) {
    // Here the cuts begin. For Sight, that is 0.034 - 0.012 = 0.022 across and 0.031 - 0.012 =
    // 0.019 up. The cut must be smaller than both halves, or edges would cross. The corners are
    // listed once around the outline, because Frame joins each one to the next.
    const float x = halfWidth - corner, y = halfHeight - corner;
    return {{-x, -halfHeight}, {x, -halfHeight}, {halfWidth, -y}, {halfWidth, y},
            {x, halfHeight},   {-x, halfHeight}, {-halfWidth, y}, {-halfWidth, -y}};
}

// Joins two lists, so that boxes from different helpers can share one submesh. The first list is
// taken by value and can grow without changing the caller's.
std::vector<RoundedBox> With(std::vector<RoundedBox> some, const std::vector<RoundedBox>& others) {
    some.insert(some.end(), others.begin(), others.end());
    return some;
}

// Returns the glass of a sight. It takes the same half sizes as Window, so the same numbers fit
// both.
RoundedBox Pane(float halfWidth, float halfHeight) {
    // The glass lies between 0.003 and 0.005 ahead of the sight's middle, and Dot ends at 0.0017.
    // Seen from behind, the dot is therefore in front of the glass and doesn't cut into it.
    return {{0, SightHeight, 0.004f}, {2 * halfWidth, 2 * halfHeight, 0.002f}, 0.42f};
}

// This and the next two constants are copied into the tables below when those are initialised.
// Variables of one file are initialised from top to bottom, so the constants must stay above the
// tables.
const RoundedBox Dot{{0, SightHeight, 0}, {0.0034f, 0.0034f, 0.0034f}, 1, 2};

// Six guns share this handle; the pistol and the revolver have grips of their own. It lies close
// to the origin, so the positions in the table are roughly distances from the grip. A positive
// first angle swings the lower end backwards, as here, and a negative one swings it forwards, as
// in Magazine.
const RoundedBox Handle{{0, -0.02f, -0.01f}, {0.045f, 0.13f, 0.06f}, 0.4f, 1, 1, {18, 0, 0}};

// The pistol and the revolver share this value for the left hand, so a change affects both.
const core::Vector3 AtHandle(0.005f, -0.035f, -0.235f);

/// Returns a row of rounds, for a belt or the side of a gun.
std::vector<RoundedBox> Rounds(core::Vector3 from, const core::Vector3& step, int count, const core::Vector3& size) {
    std::vector<RoundedBox> rounds;
    // `from` is a copy that walks along the row, and a count of 0 or less gives an empty list. The
    // revolver goes from -0.05 in one step of 0.1 to get a piece on either side. The machine gun
    // joins two rows with different steps, so that its belt first runs outwards and then hangs
    // down.
    for (; count > 0; --count, from += step) {
        rounds.push_back({from, size, 0.6f, 2});
    }
    return rounds;
}

// Positions are in metres, with z towards the muzzle and y up. The first row also stands in for
// unknown names, so its place matters. The kind of a part must be the name of a row in Things,
// which holds its boxes. Mark at most one part per slot as the default, because default parts are
// switched on together when the weapon is built. A slot without a default, such as Laser on the
// assault rifle, starts empty.
const WeaponShape Shapes[] = {
    // An assault rifle with a light-coloured body and a window sight.
    {.name = "Weapon.Spearhead",
     .submeshes = {{FigureMaterial::Steel, WithRail({{{0, 0.075f, 0.06f}, {0.058f, 0.09f, 0.3f}, 0.35f},
                                                     {{0, 0.08f, 0.46f}, {0.032f, 0.032f, 0.2f}, 0.5f},
                                                     {{0, 0.115f, 0.46f}, {0.01f, 0.05f, 0.024f}, 0.4f},
                                                     {{-0.038f, 0.095f, 0.0f}, {0.03f, 0.016f, 0.024f}, 0.5f},
                                                     {{0, 0.08f, -0.13f}, {0.034f, 0.034f, 0.14f}, 0.6f, 2}},
                                                    0.09f)},
                   {FigureMaterial::Light,
                    {{{0, 0.08f, 0.3f}, {0.068f, 0.076f, 0.2f}, 0.4f},
                     {{0, 0.1f, -0.16f}, {0.046f, 0.026f, 0.13f}, 0.5f},
                     {{0, 0.02f, -0.17f}, {0.034f, 0.022f, 0.12f}, 0.5f, 1, 1, {-16, 0, 0}},
                     Handle}},
                   {FigureMaterial::Leather, {{{0, 0.058f, -0.222f}, {0.044f, 0.098f, 0.03f}, 0.5f, 2}}}},
     .parts = {{"Optic", "Sight", {0, 0, 0.09f}, true},
               {"Optic", "HoloOptic", {0, 0, 0.09f}},
               {"Ammunition", "Magazine", {0, 0, 0.13f}, true},
               {"Ammunition", "DrumAmmunition", {0, 0, 0.14f}},
               {"Muzzle", "Tip", {0, 0.08f, 0.54f}, true},
               {"Muzzle", "BrakeMuzzle", {0, 0.08f, 0.54f}},
               {"Laser", "RedLaser", {0.055f, 0.07f, 0.36f}}},
     .barrel = 0.58f,
     .kick = {0.035f, 2.2f, 0.12f}},
    // A pistol with a bright steel slide and a notch sight.
    {.name = "Weapon.FX200",
     .submeshes = {{FigureMaterial::Silver,
                    {{{0, 0.085f, 0.08f}, {0.05f, 0.062f, 0.29f}, 0.35f},
                     {{0, 0.122f, 0.2f}, {0.01f, 0.018f, 0.014f}, 0.4f}}},
                   {FigureMaterial::Steel,
                    {{{0, 0.043f, 0.085f}, {0.044f, 0.03f, 0.24f}, 0.4f},
                     {{0, 0.02f, 0.07f}, {0.014f, 0.012f, 0.07f}, 0.4f},
                     {{0, 0.085f, -0.067f}, {0.026f, 0.034f, 0.01f}, 0.5f},
                     {{-0.028f, 0.05f, 0.0f}, {0.01f, 0.014f, 0.05f}, 0.4f}}},
                   {FigureMaterial::Olive, {{{0, -0.025f, -0.01f}, {0.05f, 0.15f, 0.068f}, 0.4f, 1, 1, {14, 0, 0}}}},
                   {FigureMaterial::Tip, {{{0, 0.085f, 0.228f}, {0.04f, 0.045f, 0.03f}, 0.5f}}}},
     .parts = {{"Optic", "NotchSight", {0, 0, -0.03f}, true},
               {"Ammunition", "HandleMagazine", {0, 0, -0.01f}, true},
               {"Laser", "RedLaser", {0, 0.01f, 0.19f}},
               {"Ammunition", "LongAmmunition", {0, 0, -0.01f}}},
     .barrel = 0.26f,
     .kick = {0.03f, 9, 0.18f},
     .leftHand = AtHandle,
     .flash = 0.7f},
    // A revolver with a thick cylinder, a hammer and a wooden grip.
    {.name = "Weapon.A45",
     .submeshes = {{FigureMaterial::Silver,
                    {{{0, 0.09f, 0.22f}, {0.036f, 0.044f, 0.3f}, 0.5f},
                     {{0, 0.12f, 0.2f}, {0.016f, 0.02f, 0.34f}, 0.3f},
                     {{0, 0.068f, 0.05f}, {0.098f, 0.098f, 0.11f}, 0.6f, 3},
                     {{0, 0.085f, -0.03f}, {0.04f, 0.08f, 0.05f}, 0.5f}}},
                   {FigureMaterial::Steel,
                    With({{{0, 0.055f, 0.22f}, {0.02f, 0.02f, 0.2f}, 0.5f},
                          {{0, 0.125f, -0.062f}, {0.018f, 0.05f, 0.022f}, 0.5f, 1, 1, {-35, 0, 0}},
                          {{0, 0.145f, -0.085f}, {0.03f, 0.012f, 0.03f}, 0.5f, 1, 1, {-20, 0, 0}}},
                         Rounds({-0.05f, 0.068f, 0.05f}, {0.1f, 0, 0}, 2, {0.012f, 0.026f, 0.08f}))},
                   {FigureMaterial::Wood,
                    {{{0, -0.03f, -0.025f}, {0.054f, 0.17f, 0.074f}, 0.6f, 2, 0.85f, {24, 0, 0}}}},
                   {FigureMaterial::Tip, {{{0, 0.09f, 0.37f}, {0.046f, 0.054f, 0.03f}, 0.5f}}}},
     .parts = {{"Optic", "ForkSight", {0, 0, 0.02f}, true},
               {"Optic", "HoloOptic", {0, 0, 0.03f}},
               {"Muzzle", "LongMuzzle", {0, 0.09f, 0.38f}}},
     .barrel = 0.4f,
     .kick = {0.05f, 20, 0.34f},
     .leftHand = AtHandle,
     .flash = 1.1f,
     .loading = WeaponShape::Loading{"Reload Cylinder", "Cartridges", {0, 0.01f, 0.1f}}},
    // A wooden shotgun with two thick tubes, and shells on its side.
    {.name = "Weapon.Strip",
     .submeshes = {{FigureMaterial::Steel,
                    {{{0, 0.095f, 0.38f}, {0.058f, 0.058f, 0.46f}, 0.7f, 2},
                     {{0, 0.04f, 0.34f}, {0.046f, 0.046f, 0.36f}, 0.7f, 2},
                     {{0, 0.075f, 0.05f}, {0.064f, 0.105f, 0.24f}, 0.5f, 2},
                     {{0, 0.13f, 0.34f}, {0.014f, 0.014f, 0.5f}, 0.3f}}},
                   {FigureMaterial::Wood,
                    {{{0, 0.036f, 0.3f}, {0.088f, 0.075f, 0.18f}, 0.6f, 2},
                     {{0, 0.04f, -0.15f}, {0.054f, 0.105f, 0.2f}, 0.6f, 2, 0.9f, {-10, 0, 0}},
                     Handle}},
                   {FigureMaterial::Tip,
                    With({{{0, 0.095f, 0.61f}, {0.074f, 0.074f, 0.04f}, 0.7f, 2}},
                         Rounds({-0.046f, 0.082f, -0.03f}, {0, 0, 0.045f}, 4, {0.03f, 0.075f, 0.032f}))},
                   {FigureMaterial::Brass,
                    Rounds({-0.046f, 0.045f, -0.03f}, {0, 0, 0.045f}, 4, {0.034f, 0.018f, 0.036f})}},
     .parts = {{"Optic", "BeadSight", {0, 0, 0.12f}, true},
               {"Muzzle", "ChokeMuzzle", {0, 0.095f, 0.62f}},
               {"Stock", "PaddedStock", {0, 0.015f, -0.24f}}},
     .barrel = 0.65f,
     .kick = {0.085f, 10, 0.36f},
     .flash = 1.4f,
     .loading = WeaponShape::Loading{"Reload Open", "Shell", {0, 0.03f, 0.09f}}},
    // A long, thin sniper rifle with a bolt, a cheek rest and a scope.
    {.name = "Weapon.Liberator",
     .submeshes = {{FigureMaterial::Steel,
                    {{{0, 0.085f, 0.08f}, {0.05f, 0.07f, 0.34f}, 0.5f, 2},
                     {{0, 0.085f, 0.6f}, {0.028f, 0.028f, 0.72f}, 0.6f},
                     {{0.05f, 0.095f, -0.02f}, {0.07f, 0.014f, 0.014f}, 0.5f, 1, 1, {0, 0, -25}},
                     {{0.085f, 0.08f, -0.02f}, {0.034f, 0.034f, 0.034f}, 1, 2}}},
                   {FigureMaterial::Olive,
                    {{{0, 0.05f, 0.2f}, {0.066f, 0.06f, 0.42f}, 0.5f},
                     {{0, 0.04f, -0.16f}, {0.05f, 0.1f, 0.2f}, 0.4f},
                     {{0, 0.11f, -0.17f}, {0.046f, 0.04f, 0.12f}, 0.6f},
                     Handle}},
                   {FigureMaterial::Tip, {{{0, 0.085f, 0.96f}, {0.046f, 0.046f, 0.1f}, 0.5f}}}},
     .parts = {{"Optic", "SniperOptic", {0, 0, 0.06f}, true},
               {"Optic", "TacticalOptic", {0, 0, 0.06f}},
               {"Ammunition", "ShortMagazine", {0, 0, 0.14f}, true},
               {"Muzzle", "BrakeMuzzle", {0, 0.085f, 1.0f}}},
     .barrel = 1.03f,
     .kick = {0.11f, 8, 0.45f},
     .flash = 1.5f},
    // A short yellow submachine gun with a wire stock and a long magazine.
    {.name = "Weapon.Stinger",
     .submeshes = {{FigureMaterial::Steel,
                    {{{0, 0.08f, 0.26f}, {0.05f, 0.05f, 0.16f}, 0.7f, 2},
                     {{0, 0.126f, 0.06f}, {0.03f, 0.012f, 0.22f}, 0.3f},
                     {{-0.05f, 0.1f, 0.1f}, {0.05f, 0.014f, 0.014f}, 0.5f},
                     {{-0.078f, 0.1f, 0.1f}, {0.02f, 0.028f, 0.028f}, 0.8f, 2},
                     {{-0.026f, 0.1f, -0.14f}, {0.011f, 0.011f, 0.18f}, 0.5f},
                     {{0.026f, 0.1f, -0.14f}, {0.011f, 0.011f, 0.18f}, 0.5f},
                     {{-0.026f, 0.06f, -0.225f}, {0.012f, 0.09f, 0.012f}, 0.5f},
                     {{0.026f, 0.06f, -0.225f}, {0.012f, 0.09f, 0.012f}, 0.5f},
                     {{0, 0.018f, -0.225f}, {0.062f, 0.014f, 0.016f}, 0.5f}}},
                   {FigureMaterial::Yellow,
                    {{{0, 0.075f, 0.06f}, {0.072f, 0.09f, 0.25f}, 0.5f},
                     {{0, 0.02f, 0.24f}, {0.046f, 0.07f, 0.06f}, 0.5f},
                     Handle}},
                   {FigureMaterial::Tip, {{{0, 0.08f, 0.35f}, {0.06f, 0.06f, 0.05f}, 0.6f, 2}}}},
     .parts = {{"Optic", "HoopSight", {0, 0, 0.06f}, true},
               {"Ammunition", "LongMagazine", {0, 0, 0.15f}, true},
               {"Ammunition", "DrumAmmunition", {0, 0, 0.15f}},
               {"Laser", "RedLaser", {0.06f, 0.075f, 0.3f}},
               {"Stock", "PaddedStock", {0, 0.05f, -0.23f}}},
     .barrel = 0.4f,
     .kick = {0.022f, 1.6f, 0.08f},
     .flash = 0.65f},
    // A wide, dark machine gun with a carrying handle. A box on its left feeds the belt.
    {.name = "Weapon.HeavyRain",
     .submeshes = {{FigureMaterial::Steel,
                    {{{0, 0.07f, 0.06f}, {0.095f, 0.1f, 0.36f}, 0.35f},
                     {{0, 0.08f, 0.36f}, {0.07f, 0.07f, 0.24f}, 0.6f, 2},
                     {{0, 0.08f, 0.56f}, {0.04f, 0.04f, 0.3f}, 0.5f},
                     {{0.05f, 0.12f, 0.26f}, {0.014f, 0.07f, 0.014f}, 0.5f, 1, 1, {0, 0, -30}},
                     {{-0.035f, 0.0f, 0.6f}, {0.016f, 0.016f, 0.22f}, 0.4f},
                     {{0.035f, 0.0f, 0.6f}, {0.016f, 0.016f, 0.22f}, 0.4f}}},
                   {FigureMaterial::Olive,
                    {{{0, 0.125f, 0.04f}, {0.085f, 0.022f, 0.24f}, 0.4f},
                     {{0.072f, 0.13f, 0.28f}, {0.026f, 0.026f, 0.14f}, 0.6f, 2},
                     {{0, 0.05f, -0.18f}, {0.065f, 0.12f, 0.14f}, 0.4f},
                     Handle}},
                   {FigureMaterial::Brass,
                    With(Rounds({-0.058f, 0.1f, 0.13f}, {-0.02f, -0.004f, 0}, 2, {0.016f, 0.018f, 0.085f}),
                         Rounds({-0.096f, 0.08f, 0.13f}, {-0.004f, -0.021f, 0}, 3, {0.016f, 0.018f, 0.085f}))},
                   {FigureMaterial::Tip, {{{0, 0.08f, 0.72f}, {0.068f, 0.068f, 0.07f}, 0.5f}}}},
     .parts = {{"Optic", "WebSight", {0, 0, 0.04f}, true},
               {"Ammunition", "BoxMagazine", {0, 0, 0.13f}, true},
               {"Muzzle", "BrakeMuzzle", {0, 0.08f, 0.76f}},
               {"Grip", "FrontGrip", {0, 0.02f, 0.36f}}},
     .barrel = 0.78f,
     .kick = {0.04f, 1.8f, 0.12f},
     .flash = 1.2f},
    // A shoulder-fired rocket launcher, open at the back, with a ladder sight.
    {.name = "Weapon.Cavalier",
     .submeshes = {{FigureMaterial::Steel,
                    {{{0, 0.05f, -0.2f}, {0.15f, 0.15f, 0.08f}, 0.8f, 3},
                     {{0, 0.05f, -0.24f}, {0.115f, 0.115f, 0.03f}, 0.8f, 3, 1, {}, 0.25f},
                     {{0, 0.05f, 0.1f}, {0.136f, 0.136f, 0.03f}, 0.8f, 3},
                     {{0, 0.05f, 0.44f}, {0.165f, 0.165f, 0.08f}, 0.8f, 3}}},
                   {FigureMaterial::Olive, {{{0, 0.05f, 0.12f}, {0.124f, 0.124f, 0.66f}, 0.85f, 3}, Handle}},
                   {FigureMaterial::Yellow,
                    {{{0, 0.05f, -0.12f}, {0.13f, 0.13f, 0.022f}, 0.85f, 3},
                     {{0, 0.05f, 0.34f}, {0.13f, 0.13f, 0.022f}, 0.85f, 3},
                     {{0, -0.06f, 0.25f}, {0.045f, 0.1f, 0.055f}, 0.4f}}},
                   {FigureMaterial::Tip, {{{0, 0.05f, 0.51f}, {0.11f, 0.11f, 0.12f}, 0.95f, 3}}}},
     .parts = {{"Optic", "LadderSight", {0, 0, 0.12f}, true},
               {"Optic", "HoloOptic", {0, 0, 0.12f}},
               {"Grip", "FrontGrip", {0, -0.03f, 0.36f}}},
     .barrel = 0.6f,
     .kick = {0.12f, 7, 0.5f},
     .leftHand = {0, -0.08f, 0},
     .flash = 1.6f,
     .loading = WeaponShape::Loading{"Reload Tube", "Warhead", {0, 0.09f, -0.1f}}},
    {.name = "Weapon.MeleeCombatKnife",
     .submeshes = {{FigureMaterial::Tip, {{{0, 0, -0.01f}, {0.045f, 0.055f, 0.15f}, 0.6f, 2}}},
                   {FigureMaterial::Steel, {{{0, 0, 0.08f}, {0.045f, 0.11f, 0.025f}, 0.5f}}},
                   {FigureMaterial::Light, {{{0, 0.005f, 0.21f}, {0.016f, 0.06f, 0.26f}, 0.6f, 2}}}},
     .parts = {{"Blade", "SerratedBlade", {0, 0.035f, 0.13f}}, {"Talisman", "TasselTalisman", {0, 0, -0.09f}}},
     .edge = 0.3f},
    {.name = "Weapon.MeleeKatana",
     .submeshes = {{FigureMaterial::Leather, {{{0, 0, -0.04f}, {0.045f, 0.055f, 0.28f}, 0.6f, 2}}},
                   {FigureMaterial::Tip, {{{0, 0, 0.09f}, {0.11f, 0.11f, 0.025f}, 0.8f, 2}}},
                   // Both ends of the blade are slanted; one is hidden in the handle.
                   {FigureMaterial::Light, {{{0, 0, 0.374f}, {0.014f, 0.05f, 0.812f}, 0.06f, 1, 0.7f, {0, 0, 180}}}}},
     .parts = {{"Blade", "SerratedBlade", {0, 0.035f, 0.16f}}, {"Talisman", "TasselTalisman", {0, 0, -0.17f}}},
     .edge = 0.65f},
    {.name = "Weapon.MeleeSledgehammer",
     .submeshes = {{FigureMaterial::Leather, {{{0, 0, 0.18f}, {0.045f, 0.045f, 0.72f}, 0.6f, 2}}},
                   {FigureMaterial::Steel, {{{0, 0, 0.52f}, {0.14f, 0.32f, 0.15f}, 0.3f}}},
                   {FigureMaterial::Tip,
                    {{{0, 0, 0.1f}, {0.055f, 0.055f, 0.1f}, 0.6f, 2},
                     {{0, 0.17f, 0.52f}, {0.15f, 0.03f, 0.16f}, 0.3f}}},
                   {FigureMaterial::Light, {{{0, 0, 0.52f}, {0.155f, 0.2f, 0.11f}, 0.3f}}}},
     .parts = {{"Blade", "SpikedBlade", {0, 0.2f, 0.52f}}, {"Talisman", "TasselTalisman", {0, 0, -0.16f}}},
     .edge = 0.52f},
};

/// Everything except complete weapons: objects that are carried, fired or loaded, and the parts of weapons.
const FigureParts::Row Things[] = {
    {"Rocket",
     {{FigureMaterial::Light, {{{0, 0, 0}, {0.1f, 0.1f, 0.42f}, 0.8f, 3}}},
      {FigureMaterial::Tip, {{{0, 0, 0.22f}, {0.11f, 0.11f, 0.16f}, 0.95f, 3}}},
      {FigureMaterial::Steel,
       {{{0, 0, -0.17f}, {0.26f, 0.02f, 0.1f}, 0.4f}, {{0, 0, -0.17f}, {0.02f, 0.26f, 0.1f}, 0.4f}}}}},
    {"Warhead",
     {{FigureMaterial::Light, {{{0, 0, 0}, {0.11f, 0.11f, 0.34f}, 0.8f, 3}}},
      {FigureMaterial::Tip, {{{0, 0, 0.2f}, {0.12f, 0.12f, 0.14f}, 0.95f, 3}}},
      {FigureMaterial::Steel, {{{0, 0, -0.15f}, {0.12f, 0.12f, 0.05f}, 0.5f, 2}}}}},
    {"Cartridges",
     {{FigureMaterial::Steel, {{{0, 0, -0.04f}, {0.075f, 0.075f, 0.03f}, 0.7f, 3}}},
      {FigureMaterial::Tip,
       {{{0, 0.024f, 0}, {0.024f, 0.024f, 0.06f}, 0.6f},
        {{0, -0.024f, 0}, {0.024f, 0.024f, 0.06f}, 0.6f},
        {{0.024f, 0, 0}, {0.024f, 0.024f, 0.06f}, 0.6f},
        {{-0.024f, 0, 0}, {0.024f, 0.024f, 0.06f}, 0.6f}}}}},
    {"Shell",
     {{FigureMaterial::Tip, {{{0, 0, 0.015f}, {0.045f, 0.045f, 0.09f}, 0.7f, 2}}},
      {FigureMaterial::Steel, {{{0, 0, -0.035f}, {0.05f, 0.05f, 0.03f}, 0.7f, 2}}}}},
    {"Consumable.SimpleGrenade",
     {{FigureMaterial::Steel, {{{0, 0, 0}, {0.15f, 0.18f, 0.15f}, 0.95f, 3}}},
      {FigureMaterial::Tip, {{{0, 0, 0}, {0.16f, 0.04f, 0.16f}, 0.9f, 3}, {{0, 0.1f, 0}, {0.05f, 0.05f, 0.05f}, 0.5f}}},
      {FigureMaterial::Light, {{{0.05f, 0.08f, 0}, {0.02f, 0.11f, 0.03f}, 0.4f, 1, 1, {0, 0, 25}}}}}},
    {"Consumable.Battery",
     {{FigureMaterial::Steel, {{{0, 0, 0}, {0.16f, 0.24f, 0.16f}, 0.5f, 2}}},
      {FigureMaterial::Glass, {{{0, 0, 0}, {0.17f, 0.1f, 0.17f}, 0.5f, 2}}},
      {FigureMaterial::Tip,
       {{{-0.04f, 0.135f, 0}, {0.04f, 0.05f, 0.04f}, 0.6f}, {{0.04f, 0.135f, 0}, {0.04f, 0.05f, 0.04f}, 0.6f}}}}},
    {"Armor.Common",
     {{FigureMaterial::Steel,
       {{{0, 0, 0}, {0.46f, 0.4f, 0.24f}, 0.6f, 2},
        {{-0.15f, 0.24f, 0}, {0.09f, 0.16f, 0.2f}, 0.6f},
        {{0.15f, 0.24f, 0}, {0.09f, 0.16f, 0.2f}, 0.6f}}},
      {FigureMaterial::Light, {{{0, 0.02f, 0.1f}, {0.32f, 0.26f, 0.08f}, 0.4f}}}}},
    {"Armor.Rare",
     {{FigureMaterial::Steel,
       {{{0, -0.02f, 0}, {0.5f, 0.5f, 0.28f}, 0.6f, 2},
        {{-0.16f, 0.26f, 0}, {0.12f, 0.16f, 0.24f}, 0.6f},
        {{0.16f, 0.26f, 0}, {0.12f, 0.16f, 0.24f}, 0.6f}}},
      {FigureMaterial::Glass,
       {{{0, 0.08f, 0.13f}, {0.4f, 0.22f, 0.07f}, 0.4f}, {{0, -0.14f, 0.13f}, {0.34f, 0.16f, 0.07f}, 0.4f}}}}},
    {"Armor.Epic",
     {{FigureMaterial::Steel,
       {{{0, -0.02f, 0}, {0.54f, 0.54f, 0.32f}, 0.6f, 2},
        {{-0.31f, 0.2f, 0}, {0.22f, 0.2f, 0.3f}, 0.8f, 3},
        {{0.31f, 0.2f, 0}, {0.22f, 0.2f, 0.3f}, 0.8f, 3},
        {{0, 0.28f, -0.04f}, {0.34f, 0.14f, 0.26f}, 0.7f, 2}}},
      {FigureMaterial::Tip,
       {{{0, 0.09f, 0.15f}, {0.42f, 0.22f, 0.07f}, 0.4f}, {{0, -0.14f, 0.15f}, {0.36f, 0.18f, 0.07f}, 0.4f}}}}},
    {"Sight",
     {{FigureMaterial::Steel, Frame(Window(0.034f, 0.031f, 0.012f), 0.0032f, 0.014f)},
      {FigureMaterial::Glow, {Dot}},
      {FigureMaterial::Pane, {Pane(0.034f, 0.031f)}}}},
    {"NotchSight",
     {{FigureMaterial::Steel,
       Frame({{-0.03f, 0.012f}, {-0.03f, -0.024f}, {0.03f, -0.024f}, {0.03f, 0.012f}}, 0.0045f, 0.011f, false)},
      {FigureMaterial::Glow,
       {Dot,
        {{-0.03f, SightHeight + 0.008f, -0.007f}, {0.005f, 0.005f, 0.004f}, 1, 2},
        {{0.03f, SightHeight + 0.008f, -0.007f}, {0.005f, 0.005f, 0.004f}, 1, 2}}}}},
    {"ForkSight",
     {{FigureMaterial::Silver,
       Frame({{-0.036f, 0.02f}, {-0.014f, -0.024f}, {0.014f, -0.024f}, {0.036f, 0.02f}}, 0.0045f, 0.011f, false)},
      {FigureMaterial::Glow, {Dot}}}},
    {"BeadSight", {{FigureMaterial::Brass, Frame(Around(0.03f, 12), 0.0034f, 0.009f)}, {FigureMaterial::Glow, {Dot}}}},
    {"HoopSight",
     {{FigureMaterial::Steel,
       With(Frame(Around(0.032f, 12), 0.0034f, 0.01f),
            {Bar({-0.046f, SightHeight + 0.016f}, {-0.046f, SightHeight - 0.03f}, 0.004f, 0.01f),
             Bar({0.046f, SightHeight + 0.016f}, {0.046f, SightHeight - 0.03f}, 0.004f, 0.01f),
             Bar({-0.046f, SightHeight - 0.032f}, {0.046f, SightHeight - 0.032f}, 0.004f, 0.01f)})},
      {FigureMaterial::Glow, {Dot}}}},
    {"WebSight",
     {{FigureMaterial::Steel, With(Frame(Around(0.036f, 14), 0.0034f, 0.009f),
                                   {Bar({-0.036f, SightHeight}, {-0.02f, SightHeight}, 0.003f, 0.006f),
                                    Bar({0.036f, SightHeight}, {0.02f, SightHeight}, 0.003f, 0.006f),
                                    Bar({0, SightHeight + 0.036f}, {0, SightHeight + 0.02f}, 0.003f, 0.006f),
                                    Bar({0, SightHeight - 0.036f}, {0, SightHeight - 0.02f}, 0.003f, 0.006f)})},
      {FigureMaterial::Glow, {Dot}}}},
    {"LadderSight",
     {{FigureMaterial::Yellow,
       With(Frame(Window(0.03f, 0.036f, 0.004f), 0.0036f, 0.009f),
            {Bar({-0.03f, SightHeight - 0.014f}, {-0.016f, SightHeight - 0.014f}, 0.003f, 0.006f),
             Bar({0.03f, SightHeight - 0.014f}, {0.016f, SightHeight - 0.014f}, 0.003f, 0.006f),
             Bar({-0.03f, SightHeight + 0.014f}, {-0.02f, SightHeight + 0.014f}, 0.003f, 0.006f),
             Bar({0.03f, SightHeight + 0.014f}, {0.02f, SightHeight + 0.014f}, 0.003f, 0.006f)})},
      {FigureMaterial::Glow, {Dot}}}},
    {"HoloOptic",
     {{FigureMaterial::Steel, With(Frame(Window(0.042f, 0.034f, 0.008f), 0.0036f, 0.034f),
                                   {{{0, SightFoot, 0}, {0.06f, 0.03f, 0.08f}, 0.4f}})},
      {FigureMaterial::Tip, {{{0, SightHeight + 0.038f, 0}, {0.05f, 0.005f, 0.04f}, 0.5f}}},
      {FigureMaterial::Glow, {Dot}},
      {FigureMaterial::Pane, {Pane(0.042f, 0.034f)}}}},
    {"SniperOptic",
     {{FigureMaterial::Steel,
       {{{0, 0.175f, 0}, {0.048f, 0.048f, 0.24f}, 0.7f, 2},
        {{0, 0.175f, 0.13f}, {0.074f, 0.074f, 0.08f}, 0.7f, 2},
        {{0, 0.175f, -0.11f}, {0.06f, 0.06f, 0.05f}, 0.7f, 2},
        {{0, 0.205f, 0.02f}, {0.026f, 0.03f, 0.026f}, 0.6f, 2},
        {{-0.03f, 0.175f, 0.02f}, {0.03f, 0.026f, 0.026f}, 0.6f, 2},
        {{0, 0.135f, 0.06f}, {0.026f, 0.04f, 0.024f}, 0.3f},
        {{0, 0.135f, -0.05f}, {0.026f, 0.04f, 0.024f}, 0.3f}}},
      {FigureMaterial::Glass,
       {{{0, 0.175f, 0.172f}, {0.058f, 0.058f, 0.01f}, 0.8f, 2},
        {{0, 0.175f, -0.134f}, {0.044f, 0.044f, 0.01f}, 0.8f, 2}}}}},
    {"TacticalOptic",
     {{FigureMaterial::Steel,
       With(Frame(Around(0.03f, 16), 0.005f, 0.09f), {{{0, SightFoot, 0}, {0.03f, 0.026f, 0.11f}, 0.4f}})},
      {FigureMaterial::Glow, {Dot}},
      {FigureMaterial::Pane, {Pane(0.027f, 0.027f)}}}},
    {"Magazine", {{FigureMaterial::Steel, {{{0, -0.06f, 0}, {0.05f, 0.19f, 0.08f}, 0.3f, 1, 1, {-12, 0, 0}}}}}},
    {"HandleMagazine", {{FigureMaterial::Steel, {{{0, -0.04f, 0}, {0.036f, 0.14f, 0.05f}, 0.3f, 1, 1, {14, 0, 0}}}}}},
    {"LongMagazine", {{FigureMaterial::Steel, {{{0, -0.09f, 0}, {0.045f, 0.26f, 0.065f}, 0.3f, 1, 1, {-8, 0, 0}}}}}},
    {"ShortMagazine", {{FigureMaterial::Steel, {{{0, -0.03f, 0}, {0.05f, 0.11f, 0.1f}, 0.3f}}}}},
    {"BoxMagazine", {{FigureMaterial::Olive, {{{-0.065f, -0.055f, 0}, {0.12f, 0.15f, 0.15f}, 0.4f}}}}},
    {"DrumAmmunition",
     {{FigureMaterial::Steel,
       {{{0, -0.07f, 0}, {0.1f, 0.19f, 0.19f}, 0.8f, 3}, {{0, 0.01f, 0}, {0.05f, 0.08f, 0.08f}, 0.3f}}},
      {FigureMaterial::Light, {{{0, -0.07f, 0}, {0.12f, 0.08f, 0.08f}, 0.8f, 3}}}}},
    {"LongAmmunition",
     {{FigureMaterial::Steel, {{{0, -0.08f, -0.012f}, {0.036f, 0.22f, 0.05f}, 0.3f, 1, 1, {14, 0, 0}}}},
      {FigureMaterial::Light, {{{0, -0.185f, -0.038f}, {0.05f, 0.03f, 0.065f}, 0.4f, 1, 1, {14, 0, 0}}}}}},
    {"Tip", {{FigureMaterial::Tip, {{{0, 0, 0}, {0.065f, 0.065f, 0.07f}, 0.5f}}}}},
    {"BrakeMuzzle",
     {{FigureMaterial::Steel, {{{0, 0, 0.02f}, {0.1f, 0.07f, 0.1f}, 0.3f}}},
      {FigureMaterial::Tip, {{{0, 0, 0.07f}, {0.075f, 0.075f, 0.03f}, 0.5f}}}}},
    {"LongMuzzle",
     {{FigureMaterial::Steel, {{{0, 0, 0.08f}, {0.05f, 0.055f, 0.18f}, 0.6f, 2}}},
      {FigureMaterial::Tip, {{{0, 0, 0.18f}, {0.062f, 0.066f, 0.04f}, 0.6f, 2}}}}},
    {"ChokeMuzzle",
     {{FigureMaterial::Steel, {{{0, 0, 0.04f}, {0.1f, 0.1f, 0.1f}, 0.7f, 3}}},
      {FigureMaterial::Light,
       {{{0, 0, 0.02f}, {0.11f, 0.11f, 0.025f}, 0.7f, 3}, {{0, 0, 0.06f}, {0.11f, 0.11f, 0.025f}, 0.7f, 3}}}}},
    {"PaddedStock",
     {{FigureMaterial::Leather, {{{0, 0, -0.03f}, {0.095f, 0.18f, 0.07f}, 0.6f, 2}}},
      {FigureMaterial::Tip, {{{0, 0, 0.01f}, {0.1f, 0.185f, 0.02f}, 0.5f}}}}},
    {"FrontGrip",
     {{FigureMaterial::Steel, {{{0, 0, 0}, {0.065f, 0.03f, 0.09f}, 0.4f}}},
      {FigureMaterial::Leather, {{{0, -0.08f, 0}, {0.05f, 0.15f, 0.055f}, 0.7f, 2}}},
      {FigureMaterial::Tip, {{{0, -0.15f, 0}, {0.055f, 0.025f, 0.06f}, 0.6f, 2}}}}},
    {"SerratedBlade",
     {{FigureMaterial::Steel,
       {{{0, 0, 0}, {0.018f, 0.05f, 0.024f}, 0.2f, 1, 1, {35, 0, 0}},
        {{0, 0, 0.045f}, {0.018f, 0.05f, 0.024f}, 0.2f, 1, 1, {35, 0, 0}},
        {{0, 0, 0.09f}, {0.018f, 0.05f, 0.024f}, 0.2f, 1, 1, {35, 0, 0}},
        {{0, 0, 0.135f}, {0.018f, 0.05f, 0.024f}, 0.2f, 1, 1, {35, 0, 0}}}}}},
    {"SpikedBlade",
     {{FigureMaterial::Steel,
       {{{0, 0, 0}, {0.05f, 0.12f, 0.05f}, 0.2f, 1, 0.4f},
        {{0, 0, -0.05f}, {0.04f, 0.09f, 0.04f}, 0.2f, 1, 0.4f},
        {{0, 0, 0.05f}, {0.04f, 0.09f, 0.04f}, 0.2f, 1, 0.4f}}}}},
    {"TasselTalisman",
     {{FigureMaterial::Leather, {{{0, -0.04f, 0}, {0.012f, 0.09f, 0.012f}, 0.5f}}},
      {FigureMaterial::Tip, {{{0, -0.09f, 0}, {0.035f, 0.035f, 0.035f}, 0.9f, 3}}},
      {FigureMaterial::Light, {{{0, -0.14f, 0}, {0.04f, 0.09f, 0.04f}, 0.6f, 2}}}}},
    {"RedLaser",
     {{FigureMaterial::Steel, {{{0, 0, -0.05f}, {0.035f, 0.04f, 0.1f}, 0.4f}}},
      {FigureMaterial::Tip, {{{0, 0, -0.002f}, {0.016f, 0.016f, 0.01f}, 0.8f}}}}},
};

/// Removes all boxes smaller than 4.5 cm, which can't be seen on weapons in other players' hands.
std::vector<FigureParts::Row> WithoutTiny(std::vector<FigureParts::Row> rows) {
    constexpr float Tiny = 0.045f;
    // The rows are a copy, so the caller's list keeps its small boxes for the detailed set.
    for (auto& [kind, submeshes] : rows) {
        for (Submesh& submesh : submeshes) {
            // The longest side decides, so long, thin bars stay. Of BeadSight, the 12 bars of the
            // ring go, as each is about 0.017 long, while the post with its height of 0.056
            // remains.
            std::erase_if(submesh.boxes, [](const RoundedBox& part) { return part.size[part.size.maxAxis()] < Tiny; });
        }
        // A submesh can lose its last box, as the one that holds just Dot does. It is dropped, but
        // the row stays, so its name is known at both levels of detail.
        std::erase_if(submeshes, [](const Submesh& submesh) { return submesh.boxes.empty(); });
    }
    return rows;
}

// Returns the meshes for a level of detail. The first call builds both sets, whichever one is
// asked for, and so takes longer than later ones. The sets live until the program ends, so the
// reference stays valid.
const FigureParts& WeaponParts(Detail detail) {
    // This list must come first, because both sets below are made from it. Local statics are
    // initialised once, even if several threads get here at the same time.
    static const std::vector<FigureParts::Row> rows = [] {
        std::vector<FigureParts::Row> all(std::begin(Things), std::end(Things));
        for (const WeaponShape& shape : Shapes) {
            // With weapons and things in one list, AddMeshes finds either by name. A weapon must
            // not have the name of a thing, because BuildWeapon looks among the things first.
            all.emplace_back(shape.name, shape.submeshes);
        }
        return all;
    }();
    static const FigureParts far(WithoutTiny(rows), Detail::Far);
    static const FigureParts close(WithDetails(rows), Detail::Close);
    return detail == Detail::Close ? close : far;
}

// The prefix keeps a slot's holder apart from other children. BuildWeapon adds a child called
// Muzzle to a gun, while the parts for the slot of that name hang below Slot.Muzzle.
std::string HolderOf(std::string_view slot) {
    return "Slot." + std::string(slot);
}

// Creates the parts in a row, including those not in use, so that FitWeapon doesn't have to build
// anything. The seven parts of the assault rifle end up below four holders, with three of them
// switched on. FitWeapon, FindWeaponPart and RaiseSight depend on this order of weapon, holder and
// part.
void AddParts(SceneObject& weapon, const WeaponShape& shape, const FigureParts& figureParts) {
    for (const WeaponShape::Part& part : shape.parts) {
        const std::string name = HolderOf(part.slot);
        // Parts for the same slot needn't be neighbours in the table: the pistol has its laser
        // between two kinds of ammunition. Searching by name finds the holder made for the earlier
        // one.
        SceneObject* holder = weapon.FindInChildren(name);
        SceneObject& object = (holder ? *holder : weapon.AddChild(name)).AddChild(part.kind);
        // The position belongs to the part and not to its holder, because RaiseSight overwrites
        // the position and scale of the holder.
        object.SetLocalPosition(part.position);
        object.SetActive(part.isDefault);
        figureParts.AddMeshes(object, part.kind, {});
    }
}

} // namespace

// Returns a view of the table itself, in its order. Nothing is copied, and the view stays valid
// while the program runs.
std::span<const WeaponShape> WeaponShapes() {
    return Shapes;
}

const WeaponShape& ShapeOf(std::string_view name) {
    const auto* found = std::ranges::find(Shapes, name, &WeaponShape::name);
    // An unknown or empty name gives the first row instead of an error, and the caller can't tell
    // the difference. HasWeaponPart therefore answers for the assault rifle if it doesn't know the
    // weapon.
    return found == std::end(Shapes) ? Shapes[0] : *found;
}

// Adds meshes and children, but removes nothing. Call it once per object, as a second call would
// add the parts again.
void BuildWeapon(SceneObject& weapon, std::string_view name, Detail detail) {
    const FigureParts& figureParts = WeaponParts(detail);
    // A thing gets its meshes and nothing else: no slots, no muzzle and no ejector. This also
    // builds a single part, such as HoloOptic, on its own.
    if (std::ranges::count(Things, name, &FigureParts::Row::first) > 0) {
        figureParts.AddMeshes(weapon, name, {});
        return;
    }
    const WeaponShape& shape = ShapeOf(name);
    // Takes the name from the row, because the given one may be unknown and have no meshes.
    figureParts.AddMeshes(weapon, shape.name, {});
    AddParts(weapon, shape, figureParts);
    if (shape.barrel > 0) {
        // This point lies just ahead of the gun. The assault rifle's default tip ends at 0.54 +
        // 0.035 = 0.575, and its barrel value is 0.58.
        weapon.AddChild("Muzzle").SetLocalPosition({0, 0.08f, shape.barrel});
        SceneObject& ejector = weapon.AddChild("CaseEjector"); // points to the right and up
        ejector.SetLocalPosition({0.05f, 0.09f, 0.08f});
        // The yaw goes 10 degrees beyond sideways and the negative pitch raises the direction. The
        // result is about (0.81, 0.57, -0.14), so cases also fly slightly backwards.
        ejector.SetLocalRotation(core::QuaternionUtility::RotationYawPitchRollDeg({-35, 100, 0}));
    }
}

// Answers from the table, so no weapon has to be built. FitWeapon, in contrast, looks at the
// children of a built one.
bool HasWeaponPart(std::string_view weapon, std::string_view slot, std::string_view part) {
    return std::ranges::any_of(ShapeOf(weapon).parts, [&](const WeaponShape::Part& row) {
        // An empty part asks whether the slot has a default. For the assault rifle, that is true
        // for Optic and false for Laser, although Laser with RedLaser is true.
        return row.slot == slot && (part.empty() ? row.isDefault : row.kind == part);
    });
}

// Shows one part in a slot and hides the others there. An empty part brings back the default, or
// empties a slot that has none. The weapon is const, but its children are changed nevertheless.
bool FitWeapon(const SceneObject& weapon, std::string_view slot, std::string_view part) {
    const SceneObject* holder = weapon.FindInChildren(HolderOf(slot));
    const bool hasPart = holder && holder->FindInChildren(part);
    if (!hasPart && !part.empty()) {
        // Leaves before anything is switched, so the weapon keeps its current part if the
        // requested one doesn't exist on it.
        return false;
    }
    // A built weapon doesn't record which row it came from, so this searches the rows of all
    // weapons. A part that is the default on one weapon must therefore not be a mere option for
    // the same slot on another, or emptying the slot there would switch it on.
    const auto isDefault = [slot](const SceneObject& object) {
        return std::ranges::any_of(Shapes, [&](const WeaponShape& shape) {
            return std::ranges::any_of(shape.parts, [&](const WeaponShape::Part& row) {
                return row.slot == slot && row.kind == object.Name() && row.isDefault;
            });
        });
    };
    // Without a holder there is nothing to switch. An empty part then still counts as a success.
    for (size_t i = 0; holder && i < holder->Children().size(); ++i) {
        SceneObject& child = *holder->Children()[i];
        child.SetActive(hasPart ? child.Name() == part : isDefault(child));
    }
    return true;
}

// Raises and enlarges the sight by a share of the full amount, where 0 is the pose at rest. The
// values are set afresh rather than added up, so repeated calls don't accumulate. Call it again
// after changing the optic of a raised sight, because the offset depends on the position of the
// active one.
float RaiseSight(const SceneObject& weapon, float share) {
    constexpr float Rise = 0.075f; // metres
    constexpr float Growth = 1.3f;
    SceneObject* holder = weapon.FindInChildren(HolderOf("Optic"));
    const SceneObject* sight = FindWeaponPart(weapon, "Optic");
    if (!holder || !sight) {
        // Without a slot for optics or an active part in it, the holder is left as it is, and 0
        // reports that nothing rose.
        return 0;
    }
    const float grown = Growth * share;
    const float rise = Rise * share;
    holder->SetLocalScale(core::Vector3(1, 1, 1) * (1 + grown));
    // Scaling happens around the holder's origin and would push the sight up and forwards, so the
    // offset takes that back. At full share, the centre goes from 0.175 to 0.175 * 2.3 + 0.075 -
    // 0.175 * 1.3 = 0.25, which is just the rise. A sight at z = 0.09 gets 0.09 * 2.3 - 0.09 * 1.3
    // and stays at 0.09.
    holder->SetLocalPosition({0, rise - SightHeight * grown, -sight->LocalPosition().z() * grown});
    return rise;
}

// Returns the part in use, or null if the weapon lacks the slot or the slot is empty. The holder
// keeps ownership of the part, so don't delete it or keep the pointer for longer than the weapon
// exists.
SceneObject* FindWeaponPart(const SceneObject& weapon, std::string_view slot) {
    if (const SceneObject* holder = weapon.FindInChildren(HolderOf(slot))) {
        for (const auto& part : holder->Children()) {
            // The first active part wins. There is normally no second one, because FitWeapon
            // switches off the others and the table has at most one default per slot.
            if (part->IsSelfActive()) {
                return part.get();
            }
        }
    }
    return nullptr;
}

} // namespace platform
