#include "platform/animation/Weapons.h"

#include "core/math/QuaternionUtility.h"
#include "platform/animation/Details.h"

#include <algorithm>

namespace platform {

namespace {

/// All guns are aimed along the same line, so that one pose serves them.
constexpr float SightHeight = 0.196f;

/// With a rail that carries the sight.
std::vector<Pebble> WithRail(std::vector<Pebble> gun, float ahead, float foot = 0.133f) {
    gun.push_back({{0, foot, ahead - 0.02f}, {0.056f, 0.02f + 2 * (0.133f - foot), 0.1f}, 0.4f});
    return gun;
}

/// What one looks through, around a middle at that height. Its corners are cut off.
std::vector<Pebble> Frame(float height, float halfWidth, float halfHeight, float length) {
    constexpr float Thickness = 0.006f;
    constexpr float Corner = 0.018f;
    std::vector<Pebble> bars;
    for (const float side : {-1.0f, 1.0f}) {
        bars.push_back({{side * halfWidth, height, 0}, {Thickness, 2 * (halfHeight - Corner), length}, 0.4f});
        bars.push_back({{0, height + side * halfHeight, 0}, {2 * (halfWidth - Corner), Thickness, length}, 0.4f});
        for (const float end : {-1.0f, 1.0f}) {
            const core::Vector3 middle(side * (halfWidth - Corner / 2), height + end * (halfHeight - Corner / 2), 0);
            bars.push_back({middle, {Thickness, 1.6f * Corner, length}, 0.4f, 1, 1, {0, 0, 45 * side * end}});
        }
    }
    // What carries it, with a wheel to set it by.
    bars.push_back({{0, height - halfHeight - 0.008f, 0}, {1.3f * halfWidth, 0.016f, 1.5f * length}, 0.4f});
    bars.push_back({{0.8f * halfWidth, height - halfHeight - 0.006f, 0}, {0.014f, 0.018f, 0.018f}, 0.8f, 2});
    return bars;
}

Pebble Pane(float height, float halfWidth, float halfHeight) {
    return {{0, height, 0.004f}, {2 * halfWidth, 2 * halfHeight, 0.002f}, 0.42f};
}

Pebble Dot(float height) {
    return {{0, height, 0}, {0.006f, 0.006f, 0.006f}, 1, 2};
}

/// Optics are higher than the sights that they replace; cameras know by how much.
constexpr float HoloHeight = SightHeight + 0.016f;
constexpr float TacticalHeight = SightHeight + 0.024f;

const Pebble Handle{{0, -0.02f, -0.01f}, {0.055f, 0.13f, 0.065f}, 0.4f, 1, 1, {18, 0, 0}};

const core::Vector3 AtHandle(0.005f, -0.035f, -0.235f);

const WeaponShape Shapes[] = {
    {.name = "Weapon.Spearhead",
     .looks = {{Cloth::Steel, WithRail({{{0, 0.07f, 0.08f}, {0.075f, 0.12f, 0.36f}, 0.35f},
                                        {{0, 0.08f, 0.40f}, {0.045f, 0.045f, 0.26f}, 0.5f}},
                                       0.09f)},
               {Cloth::Light,
                {{{0, 0.07f, 0.29f}, {0.08f, 0.085f, 0.2f}, 0.4f},
                 {{0, 0.045f, -0.19f}, {0.065f, 0.13f, 0.22f}, 0.4f},
                 Handle}}},
     .parts = {{"Optic", "Sight", {0, 0, 0.09f}, true},
               {"Optic", "HoloOptic", {0, 0, 0.09f}},
               {"Ammunition", "Magazine", {0, 0, 0.13f}, true},
               {"Ammunition", "DrumAmmunition", {0, 0, 0.14f}},
               {"Muzzle", "Tip", {0, 0.08f, 0.54f}, true},
               {"Muzzle", "BrakeMuzzle", {0, 0.08f, 0.54f}},
               {"Laser", "RedLaser", {0.055f, 0.07f, 0.43f}}},
     .barrel = 0.58f,
     .kick = {0.035f, 2.2f, 0.12f}},
    {.name = "Weapon.FX200",
     .looks = {{Cloth::Steel, WithRail({{{0, 0.075f, 0.08f}, {0.06f, 0.085f, 0.28f}, 0.35f},
                                        {{0, 0.025f, 0.07f}, {0.045f, 0.04f, 0.11f}, 0.4f}},
                                       0.0f, 0.125f)},
               {Cloth::Light, {{{0, -0.025f, -0.01f}, {0.058f, 0.16f, 0.075f}, 0.4f, 1, 1, {14, 0, 0}}}},
               {Cloth::Tip, {{{0, 0.08f, 0.225f}, {0.05f, 0.05f, 0.04f}, 0.5f}}}},
     .parts = {{"Optic", "Sight", {0, 0, 0}, true},
               {"Ammunition", "HandleMagazine", {0, 0, -0.01f}, true},
               {"Laser", "RedLaser", {0, 0.005f, 0.19f}},
               {"Ammunition", "LongAmmunition", {0, 0, -0.01f}}},
     .barrel = 0.26f,
     .kick = {0.03f, 9, 0.18f},
     .leftHand = AtHandle,
     .flash = 0.7f},
    {.name = "Weapon.A45",
     .looks = {{Cloth::Steel, WithRail({{{0, 0.085f, 0.2f}, {0.05f, 0.06f, 0.3f}, 0.4f},
                                        {{0, 0.045f, 0.21f}, {0.03f, 0.03f, 0.24f}, 0.5f},
                                        {{0, 0.075f, 0.05f}, {0.105f, 0.105f, 0.12f}, 0.6f, 2},
                                        {{0, 0.1f, -0.03f}, {0.035f, 0.06f, 0.06f}, 0.5f}},
                                       0.03f, 0.13f)},
               {Cloth::Leather, {{{0, -0.03f, -0.025f}, {0.06f, 0.17f, 0.08f}, 0.6f, 2, 0.85f, {24, 0, 0}}}},
               {Cloth::Tip, {{{0, 0.085f, 0.36f}, {0.06f, 0.07f, 0.04f}, 0.5f}}}},
     .parts = {{"Optic", "Sight", {0, 0, 0.03f}, true},
               {"Optic", "HoloOptic", {0, 0, 0.03f}},
               {"Muzzle", "LongMuzzle", {0, 0.085f, 0.38f}}},
     .barrel = 0.4f,
     .kick = {0.05f, 20, 0.34f},
     .leftHand = AtHandle,
     .flash = 1.1f,
     .loading = WeaponShape::Loading{"Reload Cylinder", "Cartridges", {0, 0.01f, 0.1f}}},
    {.name = "Weapon.Strip",
     .looks = {{Cloth::Steel, WithRail({{{0, 0.095f, 0.4f}, {0.065f, 0.065f, 0.42f}, 0.6f, 2},
                                        {{0, 0.035f, 0.36f}, {0.05f, 0.05f, 0.34f}, 0.6f, 2}},
                                       0.05f)},
               {Cloth::Leather,
                {{{0, 0.07f, 0.06f}, {0.085f, 0.12f, 0.28f}, 0.4f},
                 {{0, 0.035f, 0.29f}, {0.095f, 0.085f, 0.2f}, 0.6f, 2},
                 {{0, 0.025f, -0.2f}, {0.07f, 0.14f, 0.28f}, 0.6f, 2, 0.9f, {-10, 0, 0}},
                 Handle}},
               {Cloth::Tip, {{{0, 0.095f, 0.61f}, {0.085f, 0.085f, 0.05f}, 0.6f, 2}}}},
     .parts = {{"Optic", "Sight", {0, 0, 0.05f}, true},
               {"Muzzle", "ChokeMuzzle", {0, 0.095f, 0.62f}},
               {"Stock", "PaddedStock", {0, 0.0f, -0.34f}}},
     .barrel = 0.65f,
     .kick = {0.085f, 10, 0.36f},
     .flash = 1.4f,
     .loading = WeaponShape::Loading{"Reload Open", "Shell", {0, 0.03f, 0.09f}}},
    {.name = "Weapon.Liberator",
     .looks = {{Cloth::Steel,
                {{{0, 0.07f, 0.08f}, {0.07f, 0.11f, 0.4f}, 0.35f}, {{0, 0.08f, 0.6f}, {0.036f, 0.036f, 0.66f}, 0.6f}}},
               {Cloth::Light,
                {{{0, 0.06f, 0.3f}, {0.075f, 0.075f, 0.26f}, 0.5f},
                 {{0, 0.04f, -0.23f}, {0.06f, 0.14f, 0.28f}, 0.4f},
                 {{0, 0.115f, -0.2f}, {0.055f, 0.04f, 0.14f}, 0.6f},
                 Handle}},
               {Cloth::Tip, {{{0, 0.08f, 0.96f}, {0.062f, 0.062f, 0.1f}, 0.5f}}}},
     .parts = {{"Optic", "SniperOptic", {0, 0, 0.06f}, true},
               {"Optic", "TacticalOptic", {0, 0, 0.06f}},
               {"Ammunition", "ShortMagazine", {0, 0, 0.14f}, true},
               {"Muzzle", "BrakeMuzzle", {0, 0.08f, 1.0f}}},
     .barrel = 1.03f,
     .kick = {0.11f, 8, 0.45f},
     .flash = 1.5f},
    {.name = "Weapon.Stinger",
     .looks = {{Cloth::Steel, WithRail({{{0, 0.07f, 0.08f}, {0.085f, 0.12f, 0.3f}, 0.5f},
                                        {{0, 0.075f, 0.27f}, {0.06f, 0.06f, 0.12f}, 0.6f, 2},
                                        {{0, 0.095f, -0.15f}, {0.02f, 0.02f, 0.2f}, 0.4f},
                                        {{0, 0.04f, -0.24f}, {0.03f, 0.13f, 0.02f}, 0.4f}},
                                       0.06f)},
               {Cloth::Light, {{{0, 0.015f, 0.25f}, {0.06f, 0.09f, 0.07f}, 0.5f}, Handle}},
               {Cloth::Tip, {{{0, 0.075f, 0.35f}, {0.075f, 0.075f, 0.06f}, 0.6f, 2}}}},
     .parts = {{"Optic", "Sight", {0, 0, 0.06f}, true},
               {"Ammunition", "LongMagazine", {0, 0, 0.15f}, true},
               {"Ammunition", "DrumAmmunition", {0, 0, 0.15f}},
               {"Laser", "RedLaser", {0.06f, 0.075f, 0.3f}},
               {"Stock", "PaddedStock", {0, 0.04f, -0.25f}}},
     .barrel = 0.4f,
     .kick = {0.022f, 1.6f, 0.08f},
     .flash = 0.65f},
    {.name = "Weapon.HeavyRain",
     .looks = {{Cloth::Steel, WithRail({{{0, 0.07f, 0.34f}, {0.1f, 0.1f, 0.22f}, 0.4f},
                                        {{0, 0.08f, 0.5f}, {0.05f, 0.05f, 0.4f}, 0.5f},
                                        {{-0.035f, 0.0f, 0.6f}, {0.018f, 0.018f, 0.22f}, 0.4f},
                                        {{0.035f, 0.0f, 0.6f}, {0.018f, 0.018f, 0.22f}, 0.4f}},
                                       0.08f)},
               {Cloth::Light,
                {{{0, 0.065f, 0.08f}, {0.1f, 0.13f, 0.42f}, 0.3f},
                 {{0, 0.035f, -0.23f}, {0.075f, 0.15f, 0.24f}, 0.4f},
                 Handle}},
               {Cloth::Tip, {{{0, 0.08f, 0.72f}, {0.08f, 0.08f, 0.08f}, 0.5f}}}},
     .parts = {{"Optic", "Sight", {0, 0, 0.08f}, true},
               {"Ammunition", "BoxMagazine", {0, 0, 0.15f}, true},
               {"Muzzle", "BrakeMuzzle", {0, 0.08f, 0.76f}},
               {"Grip", "FrontGrip", {0, 0.02f, 0.36f}}},
     .barrel = 0.78f,
     .kick = {0.04f, 1.8f, 0.12f},
     .flash = 1.2f},
    {.name = "Weapon.Cavalier",
     .looks = {{Cloth::Steel, WithRail({{{0, 0.05f, -0.36f}, {0.2f, 0.2f, 0.1f}, 0.8f, 3},
                                        {{0, 0.05f, 0.46f}, {0.21f, 0.21f, 0.14f}, 0.8f, 3}},
                                       0.12f, 0.14f)},
               {Cloth::Light,
                {{{0, 0.05f, 0.04f}, {0.16f, 0.16f, 0.8f}, 0.85f, 3},
                 Handle,
                 {{0, -0.06f, 0.25f}, {0.05f, 0.1f, 0.06f}, 0.4f}}},
               {Cloth::Tip, {{{0, 0.05f, 0.53f}, {0.13f, 0.13f, 0.1f}, 0.9f, 3}}}},
     .parts = {{"Optic", "Sight", {0, 0, 0.12f}, true},
               {"Optic", "HoloOptic", {0, 0, 0.12f}},
               {"Grip", "FrontGrip", {0, -0.03f, 0.36f}}},
     .barrel = 0.6f,
     .kick = {0.12f, 7, 0.5f},
     .leftHand = {0, -0.08f, 0},
     .flash = 1.6f,
     .loading = WeaponShape::Loading{"Reload Tube", "Warhead", {0, 0.09f, -0.1f}}},
    {.name = "Weapon.MeleeCombatKnife",
     .looks = {{Cloth::Tip, {{{0, 0, -0.01f}, {0.045f, 0.055f, 0.15f}, 0.6f, 2}}},
               {Cloth::Steel, {{{0, 0, 0.08f}, {0.045f, 0.11f, 0.025f}, 0.5f}}},
               {Cloth::Light, {{{0, 0.005f, 0.21f}, {0.016f, 0.06f, 0.26f}, 0.6f, 2}}}},
     .parts = {{"Blade", "SerratedBlade", {0, 0.035f, 0.13f}}, {"Talisman", "TasselTalisman", {0, 0, -0.09f}}},
     .edge = 0.3f},
    {.name = "Weapon.MeleeKatana",
     .looks = {{Cloth::Leather, {{{0, 0, -0.05f}, {0.045f, 0.055f, 0.26f}, 0.6f, 2}}},
               {Cloth::Tip, {{{0, 0, 0.09f}, {0.11f, 0.11f, 0.025f}, 0.8f, 2}}},
               {Cloth::Light,
                {{{0, 0.005f, 0.36f}, {0.014f, 0.055f, 0.54f}, 0.5f, 1},
                 {{0, 0.018f, 0.68f}, {0.013f, 0.045f, 0.2f}, 0.8f, 2, 1, {-7, 0, 0}}}}},
     .parts = {{"Blade", "SerratedBlade", {0, 0.035f, 0.16f}}, {"Talisman", "TasselTalisman", {0, 0, -0.17f}}},
     .edge = 0.65f},
    {.name = "Weapon.MeleeSledgehammer",
     .looks = {{Cloth::Leather, {{{0, 0, 0.18f}, {0.045f, 0.045f, 0.72f}, 0.6f, 2}}},
               {Cloth::Steel, {{{0, 0, 0.52f}, {0.14f, 0.32f, 0.15f}, 0.3f}}},
               {Cloth::Tip,
                {{{0, 0, 0.1f}, {0.055f, 0.055f, 0.1f}, 0.6f, 2}, {{0, 0.17f, 0.52f}, {0.15f, 0.03f, 0.16f}, 0.3f}}},
               {Cloth::Light, {{{0, 0, 0.52f}, {0.155f, 0.2f, 0.11f}, 0.3f}}}},
     .parts = {{"Blade", "SpikedBlade", {0, 0.2f, 0.52f}}, {"Talisman", "TasselTalisman", {0, 0, -0.16f}}},
     .edge = 0.52f},
};

/// What else is carried, flies or is loaded, and the parts of weapons.
const Wardrobe::Row Things[] = {
    {"Rocket",
     {{Cloth::Light, {{{0, 0, 0}, {0.1f, 0.1f, 0.42f}, 0.8f, 3}}},
      {Cloth::Tip, {{{0, 0, 0.22f}, {0.11f, 0.11f, 0.16f}, 0.95f, 3}}},
      {Cloth::Steel, {{{0, 0, -0.17f}, {0.26f, 0.02f, 0.1f}, 0.4f}, {{0, 0, -0.17f}, {0.02f, 0.26f, 0.1f}, 0.4f}}}}},
    {"Warhead",
     {{Cloth::Light, {{{0, 0, 0}, {0.11f, 0.11f, 0.34f}, 0.8f, 3}}},
      {Cloth::Tip, {{{0, 0, 0.2f}, {0.12f, 0.12f, 0.14f}, 0.95f, 3}}},
      {Cloth::Steel, {{{0, 0, -0.15f}, {0.12f, 0.12f, 0.05f}, 0.5f, 2}}}}},
    {"Cartridges",
     {{Cloth::Steel, {{{0, 0, -0.04f}, {0.075f, 0.075f, 0.03f}, 0.7f, 3}}},
      {Cloth::Tip,
       {{{0, 0.024f, 0}, {0.024f, 0.024f, 0.06f}, 0.6f},
        {{0, -0.024f, 0}, {0.024f, 0.024f, 0.06f}, 0.6f},
        {{0.024f, 0, 0}, {0.024f, 0.024f, 0.06f}, 0.6f},
        {{-0.024f, 0, 0}, {0.024f, 0.024f, 0.06f}, 0.6f}}}}},
    {"Shell",
     {{Cloth::Tip, {{{0, 0, 0.015f}, {0.045f, 0.045f, 0.09f}, 0.7f, 2}}},
      {Cloth::Steel, {{{0, 0, -0.035f}, {0.05f, 0.05f, 0.03f}, 0.7f, 2}}}}},
    {"Consumable.SimpleGrenade",
     {{Cloth::Steel, {{{0, 0, 0}, {0.15f, 0.18f, 0.15f}, 0.95f, 3}}},
      {Cloth::Tip, {{{0, 0, 0}, {0.16f, 0.04f, 0.16f}, 0.9f, 3}, {{0, 0.1f, 0}, {0.05f, 0.05f, 0.05f}, 0.5f}}},
      {Cloth::Light, {{{0.05f, 0.08f, 0}, {0.02f, 0.11f, 0.03f}, 0.4f, 1, 1, {0, 0, 25}}}}}},
    {"Consumable.Battery",
     {{Cloth::Steel, {{{0, 0, 0}, {0.16f, 0.24f, 0.16f}, 0.5f, 2}}},
      {Cloth::Glass, {{{0, 0, 0}, {0.17f, 0.1f, 0.17f}, 0.5f, 2}}},
      {Cloth::Tip,
       {{{-0.04f, 0.135f, 0}, {0.04f, 0.05f, 0.04f}, 0.6f}, {{0.04f, 0.135f, 0}, {0.04f, 0.05f, 0.04f}, 0.6f}}}}},
    {"Armor.Common",
     {{Cloth::Steel,
       {{{0, 0, 0}, {0.46f, 0.4f, 0.24f}, 0.6f, 2},
        {{-0.15f, 0.24f, 0}, {0.09f, 0.16f, 0.2f}, 0.6f},
        {{0.15f, 0.24f, 0}, {0.09f, 0.16f, 0.2f}, 0.6f}}},
      {Cloth::Light, {{{0, 0.02f, 0.1f}, {0.32f, 0.26f, 0.08f}, 0.4f}}}}},
    {"Armor.Rare",
     {{Cloth::Steel,
       {{{0, -0.02f, 0}, {0.5f, 0.5f, 0.28f}, 0.6f, 2},
        {{-0.16f, 0.26f, 0}, {0.12f, 0.16f, 0.24f}, 0.6f},
        {{0.16f, 0.26f, 0}, {0.12f, 0.16f, 0.24f}, 0.6f}}},
      {Cloth::Glass,
       {{{0, 0.08f, 0.13f}, {0.4f, 0.22f, 0.07f}, 0.4f}, {{0, -0.14f, 0.13f}, {0.34f, 0.16f, 0.07f}, 0.4f}}}}},
    {"Armor.Epic",
     {{Cloth::Steel,
       {{{0, -0.02f, 0}, {0.54f, 0.54f, 0.32f}, 0.6f, 2},
        {{-0.31f, 0.2f, 0}, {0.22f, 0.2f, 0.3f}, 0.8f, 3},
        {{0.31f, 0.2f, 0}, {0.22f, 0.2f, 0.3f}, 0.8f, 3},
        {{0, 0.28f, -0.04f}, {0.34f, 0.14f, 0.26f}, 0.7f, 2}}},
      {Cloth::Tip,
       {{{0, 0.09f, 0.15f}, {0.42f, 0.22f, 0.07f}, 0.4f}, {{0, -0.14f, 0.15f}, {0.36f, 0.18f, 0.07f}, 0.4f}}}}},
    {"Sight",
     {{Cloth::Steel, Frame(SightHeight, 0.046f, 0.042f, 0.03f)},
      {Cloth::Glow, {Dot(SightHeight)}},
      {Cloth::Pane, {Pane(SightHeight, 0.046f, 0.042f)}}}},
    {"HoloOptic",
     {{Cloth::Steel, Frame(HoloHeight, 0.052f, 0.046f, 0.07f)},
      {Cloth::Tip, {{{0, HoloHeight + 0.051f, 0}, {0.07f, 0.008f, 0.04f}, 0.5f}}},
      {Cloth::Glow, {Dot(HoloHeight)}},
      {Cloth::Pane, {Pane(HoloHeight, 0.052f, 0.046f)}}}},
    {"SniperOptic",
     {{Cloth::Steel,
       {{{0, 0.175f, 0}, {0.06f, 0.06f, 0.26f}, 0.7f, 2},
        {{0, 0.175f, 0.13f}, {0.085f, 0.085f, 0.09f}, 0.7f, 2},
        {{0, 0.135f, 0}, {0.03f, 0.04f, 0.1f}, 0.3f}}},
      {Cloth::Glass, {{{0, 0.175f, 0.18f}, {0.065f, 0.065f, 0.01f}, 0.8f, 2}}}}},
    {"TacticalOptic",
     {{Cloth::Steel, Frame(TacticalHeight, 0.056f, 0.05f, 0.12f)},
      {Cloth::Light, {{{0, 0.145f, 0}, {0.05f, 0.05f, 0.14f}, 0.4f}}},
      {Cloth::Glow, {Dot(TacticalHeight)}},
      {Cloth::Pane, {Pane(TacticalHeight, 0.056f, 0.05f)}}}},
    {"Magazine", {{Cloth::Steel, {{{0, -0.06f, 0}, {0.05f, 0.19f, 0.08f}, 0.3f, 1, 1, {-12, 0, 0}}}}}},
    {"HandleMagazine", {{Cloth::Steel, {{{0, -0.04f, 0}, {0.036f, 0.14f, 0.05f}, 0.3f, 1, 1, {14, 0, 0}}}}}},
    {"LongMagazine", {{Cloth::Steel, {{{0, -0.09f, 0}, {0.045f, 0.26f, 0.065f}, 0.3f, 1, 1, {-8, 0, 0}}}}}},
    {"ShortMagazine", {{Cloth::Steel, {{{0, -0.03f, 0}, {0.05f, 0.11f, 0.1f}, 0.3f}}}}},
    {"BoxMagazine", {{Cloth::Leather, {{{-0.03f, -0.085f, 0}, {0.15f, 0.18f, 0.17f}, 0.4f}}}}},
    {"DrumAmmunition",
     {{Cloth::Steel, {{{0, -0.07f, 0}, {0.1f, 0.19f, 0.19f}, 0.8f, 3}, {{0, 0.01f, 0}, {0.05f, 0.08f, 0.08f}, 0.3f}}},
      {Cloth::Light, {{{0, -0.07f, 0}, {0.12f, 0.08f, 0.08f}, 0.8f, 3}}}}},
    {"LongAmmunition",
     {{Cloth::Steel, {{{0, -0.08f, -0.012f}, {0.036f, 0.22f, 0.05f}, 0.3f, 1, 1, {14, 0, 0}}}},
      {Cloth::Light, {{{0, -0.185f, -0.038f}, {0.05f, 0.03f, 0.065f}, 0.4f, 1, 1, {14, 0, 0}}}}}},
    {"Tip", {{Cloth::Tip, {{{0, 0, 0}, {0.065f, 0.065f, 0.07f}, 0.5f}}}}},
    {"BrakeMuzzle",
     {{Cloth::Steel, {{{0, 0, 0.02f}, {0.1f, 0.07f, 0.1f}, 0.3f}}},
      {Cloth::Tip, {{{0, 0, 0.07f}, {0.075f, 0.075f, 0.03f}, 0.5f}}}}},
    {"LongMuzzle",
     {{Cloth::Steel, {{{0, 0, 0.08f}, {0.05f, 0.055f, 0.18f}, 0.6f, 2}}},
      {Cloth::Tip, {{{0, 0, 0.18f}, {0.062f, 0.066f, 0.04f}, 0.6f, 2}}}}},
    {"ChokeMuzzle",
     {{Cloth::Steel, {{{0, 0, 0.04f}, {0.1f, 0.1f, 0.1f}, 0.7f, 3}}},
      {Cloth::Light,
       {{{0, 0, 0.02f}, {0.11f, 0.11f, 0.025f}, 0.7f, 3}, {{0, 0, 0.06f}, {0.11f, 0.11f, 0.025f}, 0.7f, 3}}}}},
    {"PaddedStock",
     {{Cloth::Leather, {{{0, 0, -0.03f}, {0.095f, 0.18f, 0.07f}, 0.6f, 2}}},
      {Cloth::Tip, {{{0, 0, 0.01f}, {0.1f, 0.185f, 0.02f}, 0.5f}}}}},
    {"FrontGrip",
     {{Cloth::Steel, {{{0, 0, 0}, {0.065f, 0.03f, 0.09f}, 0.4f}}},
      {Cloth::Leather, {{{0, -0.08f, 0}, {0.05f, 0.15f, 0.055f}, 0.7f, 2}}},
      {Cloth::Tip, {{{0, -0.15f, 0}, {0.055f, 0.025f, 0.06f}, 0.6f, 2}}}}},
    {"SerratedBlade",
     {{Cloth::Steel,
       {{{0, 0, 0}, {0.018f, 0.05f, 0.024f}, 0.2f, 1, 1, {35, 0, 0}},
        {{0, 0, 0.045f}, {0.018f, 0.05f, 0.024f}, 0.2f, 1, 1, {35, 0, 0}},
        {{0, 0, 0.09f}, {0.018f, 0.05f, 0.024f}, 0.2f, 1, 1, {35, 0, 0}},
        {{0, 0, 0.135f}, {0.018f, 0.05f, 0.024f}, 0.2f, 1, 1, {35, 0, 0}}}}}},
    {"SpikedBlade",
     {{Cloth::Steel,
       {{{0, 0, 0}, {0.05f, 0.12f, 0.05f}, 0.2f, 1, 0.4f},
        {{0, 0, -0.05f}, {0.04f, 0.09f, 0.04f}, 0.2f, 1, 0.4f},
        {{0, 0, 0.05f}, {0.04f, 0.09f, 0.04f}, 0.2f, 1, 0.4f}}}}},
    {"TasselTalisman",
     {{Cloth::Leather, {{{0, -0.04f, 0}, {0.012f, 0.09f, 0.012f}, 0.5f}}},
      {Cloth::Tip, {{{0, -0.09f, 0}, {0.035f, 0.035f, 0.035f}, 0.9f, 3}}},
      {Cloth::Light, {{{0, -0.14f, 0}, {0.04f, 0.09f, 0.04f}, 0.6f, 2}}}}},
    {"RedLaser",
     {{Cloth::Steel, {{{0, 0, -0.05f}, {0.035f, 0.04f, 0.1f}, 0.4f}}},
      {Cloth::Tip, {{{0, 0, -0.002f}, {0.016f, 0.016f, 0.01f}, 0.8f}}}}},
};

const Wardrobe& WeaponWardrobe(Detail detail) {
    static const std::vector<Wardrobe::Row> rows = [] {
        std::vector<Wardrobe::Row> all(std::begin(Things), std::end(Things));
        for (const WeaponShape& shape : Shapes) {
            all.emplace_back(shape.name, shape.looks);
        }
        return all;
    }();
    static const Wardrobe far(rows, Detail::Far);
    static const Wardrobe close(WithDetails(rows), Detail::Close);
    return detail == Detail::Close ? close : far;
}

std::string HolderOf(std::string_view slot) {
    return "Slot." + std::string(slot);
}

void AddParts(SceneObject& weapon, const WeaponShape& shape, const Wardrobe& wardrobe) {
    for (const WeaponShape::Part& part : shape.parts) {
        const std::string name = HolderOf(part.slot);
        SceneObject* holder = weapon.FindBelow(name);
        SceneObject& object = (holder ? *holder : weapon.AddChild(name)).AddChild(part.look);
        object.SetLocalPosition(part.place);
        object.SetActive(part.isUsual);
        wardrobe.Dress(object, part.look, {});
    }
}

} // namespace

std::span<const WeaponShape> WeaponShapes() {
    return Shapes;
}

const WeaponShape& ShapeOf(std::string_view name) {
    const auto* found = std::ranges::find(Shapes, name, &WeaponShape::name);
    return found == std::end(Shapes) ? Shapes[0] : *found;
}

void BuildWeapon(SceneObject& weapon, std::string_view name, Detail detail) {
    const Wardrobe& wardrobe = WeaponWardrobe(detail);
    if (std::ranges::count(Things, name, &Wardrobe::Row::first) > 0) {
        wardrobe.Dress(weapon, name, {});
        return;
    }
    const WeaponShape& shape = ShapeOf(name);
    wardrobe.Dress(weapon, shape.name, {});
    AddParts(weapon, shape, wardrobe);
    if (shape.barrel > 0) {
        weapon.AddChild("Muzzle").SetLocalPosition({0, 0.08f, shape.barrel});
        SceneObject& ejector = weapon.AddChild("CaseEjector"); // to the right, and up
        ejector.SetLocalPosition({0.05f, 0.09f, 0.08f});
        ejector.SetLocalRotation(core::QuaternionUtility::RotationYawPitchRollDeg({-35, 100, 0}));
    }
}

bool HasWeaponPart(std::string_view weapon, std::string_view slot, std::string_view part) {
    return std::ranges::any_of(ShapeOf(weapon).parts, [&](const WeaponShape::Part& row) {
        return row.slot == slot && (part.empty() ? row.isUsual : row.look == part);
    });
}

bool FitWeapon(const SceneObject& weapon, std::string_view slot, std::string_view part) {
    const SceneObject* holder = weapon.FindBelow(HolderOf(slot));
    const bool hasPart = holder && holder->FindBelow(part);
    if (!hasPart && !part.empty()) {
        return false;
    }
    const auto isUsual = [slot](const SceneObject& object) {
        return std::ranges::any_of(Shapes, [&](const WeaponShape& shape) {
            return std::ranges::any_of(shape.parts, [&](const WeaponShape::Part& row) {
                return row.slot == slot && row.look == object.Name() && row.isUsual; //
            });
        });
    };
    for (size_t i = 0; holder && i < holder->Children().size(); ++i) {
        SceneObject& child = *holder->Children()[i];
        child.SetActive(hasPart ? child.Name() == part : isUsual(child));
    }
    return true;
}

SceneObject* FindWeaponPart(const SceneObject& weapon, std::string_view slot) {
    if (const SceneObject* holder = weapon.FindBelow(HolderOf(slot))) {
        for (const auto& part : holder->Children()) {
            if (part->IsSelfActive()) {
                return part.get();
            }
        }
    }
    return nullptr;
}

} // namespace platform
