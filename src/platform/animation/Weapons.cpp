#include "platform/animation/Wardrobe.h"

#include <algorithm>

namespace platform {

namespace {

/// All guns are aimed along the same line, so that one pose serves them.
constexpr float SightHeight = 0.166f;

/// With a frame that one looks through.
std::vector<Pebble> WithSight(std::vector<Pebble> gun, float ahead, float foot = 0.133f) {
    gun.insert(gun.end(), {{{0, foot, ahead - 0.02f}, {0.056f, 0.02f + 2 * (0.133f - foot), 0.1f}, 0.4f},
                           {{-0.028f, 0.164f, ahead}, {0.009f, 0.066f, 0.03f}, 0.4f},
                           {{0.028f, 0.164f, ahead}, {0.009f, 0.066f, 0.03f}, 0.4f},
                           {{0, 0.195f, ahead}, {0.064f, 0.009f, 0.03f}, 0.4f}});
    return gun;
}

Pebble Dot(float ahead) {
    return {{0, SightHeight, ahead}, {0.005f, 0.005f, 0.005f}, 1};
}

const Pebble Handle{{0, -0.02f, -0.01f}, {0.055f, 0.13f, 0.065f}, 0.4f, 1, 1, {18, 0, 0}};

const Wardrobe::Row Looks[] = {
    {"Rifle",
     {{Cloth::Steel, WithSight({{{0, 0.07f, 0.08f}, {0.075f, 0.12f, 0.36f}, 0.35f},
                                {{0, 0.08f, 0.40f}, {0.045f, 0.045f, 0.26f}, 0.5f},
                                {{0, -0.06f, 0.13f}, {0.05f, 0.19f, 0.08f}, 0.3f, 1, 1, {-12, 0, 0}}},
                               0.09f)},
      {Cloth::Light,
       {{{0, 0.07f, 0.29f}, {0.08f, 0.085f, 0.2f}, 0.4f}, {{0, 0.045f, -0.19f}, {0.065f, 0.13f, 0.22f}, 0.4f}, Handle}},
      {Cloth::Tip, {{{0, 0.08f, 0.54f}, {0.065f, 0.065f, 0.07f}, 0.5f}, Dot(0.09f)}}}},
    {"Pistol",
     {{Cloth::Steel, WithSight({{{0, 0.075f, 0.08f}, {0.06f, 0.085f, 0.28f}, 0.35f},
                                {{0, 0.025f, 0.07f}, {0.045f, 0.04f, 0.11f}, 0.4f}},
                               0.0f, 0.125f)},
      {Cloth::Light, {{{0, -0.025f, -0.01f}, {0.058f, 0.16f, 0.075f}, 0.4f, 1, 1, {14, 0, 0}}}},
      {Cloth::Tip, {{{0, 0.08f, 0.225f}, {0.05f, 0.05f, 0.04f}, 0.5f}, Dot(0)}}}},
    {"Revolver",
     {{Cloth::Steel, WithSight({{{0, 0.085f, 0.2f}, {0.05f, 0.06f, 0.3f}, 0.4f},
                                {{0, 0.045f, 0.21f}, {0.03f, 0.03f, 0.24f}, 0.5f},
                                {{0, 0.075f, 0.05f}, {0.105f, 0.105f, 0.12f}, 0.6f, 2},
                                {{0, 0.1f, -0.03f}, {0.035f, 0.06f, 0.06f}, 0.5f}},
                               0.03f, 0.13f)},
      {Cloth::Leather, {{{0, -0.03f, -0.025f}, {0.06f, 0.17f, 0.08f}, 0.6f, 2, 0.85f, {24, 0, 0}}}},
      {Cloth::Tip, {{{0, 0.085f, 0.36f}, {0.06f, 0.07f, 0.04f}, 0.5f}, Dot(0.03f)}}}},
    {"Shotgun",
     {{Cloth::Steel, WithSight({{{0, 0.07f, 0.06f}, {0.085f, 0.12f, 0.28f}, 0.4f},
                                {{0, 0.095f, 0.4f}, {0.065f, 0.065f, 0.42f}, 0.6f, 2},
                                {{0, 0.035f, 0.36f}, {0.05f, 0.05f, 0.34f}, 0.6f, 2}},
                               0.05f)},
      {Cloth::Leather,
       {{{0, 0.035f, 0.29f}, {0.095f, 0.085f, 0.2f}, 0.6f, 2},
        {{0, 0.025f, -0.2f}, {0.07f, 0.14f, 0.28f}, 0.6f, 2, 0.9f, {-10, 0, 0}},
        Handle}},
      {Cloth::Tip, {{{0, 0.095f, 0.61f}, {0.085f, 0.085f, 0.05f}, 0.6f, 2}, Dot(0.05f)}}}},
    {"SniperRifle",
     {{Cloth::Steel,
       {{{0, 0.07f, 0.08f}, {0.07f, 0.11f, 0.4f}, 0.35f},
        {{0, 0.08f, 0.6f}, {0.036f, 0.036f, 0.66f}, 0.6f},
        {{0, 0.175f, 0.06f}, {0.06f, 0.06f, 0.26f}, 0.7f, 2},
        {{0, 0.175f, 0.19f}, {0.085f, 0.085f, 0.09f}, 0.7f, 2},
        {{0, 0.135f, 0.06f}, {0.03f, 0.04f, 0.1f}, 0.3f},
        {{0, -0.03f, 0.14f}, {0.05f, 0.11f, 0.1f}, 0.3f}}},
      {Cloth::Light,
       {{{0, 0.06f, 0.3f}, {0.075f, 0.075f, 0.26f}, 0.5f},
        {{0, 0.04f, -0.23f}, {0.06f, 0.14f, 0.28f}, 0.4f},
        {{0, 0.115f, -0.2f}, {0.055f, 0.04f, 0.14f}, 0.6f},
        Handle}},
      {Cloth::Glass, {{{0, 0.175f, 0.24f}, {0.065f, 0.065f, 0.01f}, 0.8f, 2}}},
      {Cloth::Tip, {{{0, 0.08f, 0.96f}, {0.062f, 0.062f, 0.1f}, 0.5f}}}}},
    {"SubmachineGun",
     {{Cloth::Steel, WithSight({{{0, 0.07f, 0.08f}, {0.085f, 0.12f, 0.3f}, 0.5f},
                                {{0, 0.075f, 0.27f}, {0.06f, 0.06f, 0.12f}, 0.6f, 2},
                                {{0, -0.09f, 0.15f}, {0.045f, 0.26f, 0.065f}, 0.3f, 1, 1, {-8, 0, 0}},
                                {{0, 0.095f, -0.15f}, {0.02f, 0.02f, 0.2f}, 0.4f},
                                {{0, 0.04f, -0.24f}, {0.03f, 0.13f, 0.02f}, 0.4f}},
                               0.06f)},
      {Cloth::Light, {{{0, 0.015f, 0.25f}, {0.06f, 0.09f, 0.07f}, 0.5f}, Handle}},
      {Cloth::Tip, {{{0, 0.075f, 0.35f}, {0.075f, 0.075f, 0.06f}, 0.6f, 2}, Dot(0.06f)}}}},
    {"MachineGun",
     {{Cloth::Steel, WithSight({{{0, 0.065f, 0.08f}, {0.1f, 0.13f, 0.42f}, 0.3f},
                                {{0, 0.08f, 0.5f}, {0.05f, 0.05f, 0.4f}, 0.5f},
                                {{-0.035f, 0.0f, 0.6f}, {0.018f, 0.018f, 0.22f}, 0.4f},
                                {{0.035f, 0.0f, 0.6f}, {0.018f, 0.018f, 0.22f}, 0.4f}},
                               0.08f)},
      {Cloth::Leather, {{{-0.03f, -0.085f, 0.15f}, {0.15f, 0.18f, 0.17f}, 0.4f}}},
      {Cloth::Light,
       {{{0, 0.07f, 0.34f}, {0.1f, 0.1f, 0.22f}, 0.4f}, {{0, 0.035f, -0.23f}, {0.075f, 0.15f, 0.24f}, 0.4f}, Handle}},
      {Cloth::Tip, {{{0, 0.08f, 0.72f}, {0.08f, 0.08f, 0.08f}, 0.5f}, Dot(0.08f)}}}},
    {"RocketLauncher",
     {{Cloth::Steel, WithSight({{{0, 0.05f, -0.36f}, {0.2f, 0.2f, 0.1f}, 0.8f, 3},
                                {{0, 0.05f, 0.46f}, {0.21f, 0.21f, 0.14f}, 0.8f, 3}},
                               0.12f, 0.14f)},
      {Cloth::Light,
       {{{0, 0.05f, 0.04f}, {0.16f, 0.16f, 0.8f}, 0.85f, 3}, Handle, {{0, -0.06f, 0.25f}, {0.05f, 0.1f, 0.06f}, 0.4f}}},
      {Cloth::Tip, {{{0, 0.05f, 0.53f}, {0.13f, 0.13f, 0.1f}, 0.9f, 3}, Dot(0.12f)}}}},
    {"Knife",
     {{Cloth::Tip, {{{0, 0, -0.01f}, {0.045f, 0.055f, 0.15f}, 0.6f, 2}}},
      {Cloth::Steel, {{{0, 0, 0.08f}, {0.045f, 0.11f, 0.025f}, 0.5f}}},
      {Cloth::Light, {{{0, 0.005f, 0.21f}, {0.016f, 0.06f, 0.26f}, 0.6f, 2}}}}},
    {"Sword",
     {{Cloth::Leather, {{{0, 0, -0.05f}, {0.045f, 0.055f, 0.26f}, 0.6f, 2}}},
      {Cloth::Tip, {{{0, 0, 0.09f}, {0.11f, 0.11f, 0.025f}, 0.8f, 2}}},
      {Cloth::Light,
       {{{0, 0.005f, 0.36f}, {0.014f, 0.055f, 0.54f}, 0.5f, 1},
        {{0, 0.018f, 0.68f}, {0.013f, 0.045f, 0.2f}, 0.8f, 2, 1, {-7, 0, 0}}}}}},
    {"Hammer",
     {{Cloth::Leather, {{{0, 0, 0.18f}, {0.045f, 0.045f, 0.72f}, 0.6f, 2}}},
      {Cloth::Steel, {{{0, 0, 0.52f}, {0.14f, 0.32f, 0.15f}, 0.3f}}},
      {Cloth::Tip,
       {{{0, 0, 0.1f}, {0.055f, 0.055f, 0.1f}, 0.6f, 2}, {{0, 0.17f, 0.52f}, {0.15f, 0.03f, 0.16f}, 0.3f}}}}},
};

constexpr std::pair<std::string_view, float> BarrelLengths[] = {
    {"Rifle", 0.58f},       {"Pistol", 0.26f},       {"Revolver", 0.4f},    {"Shotgun", 0.65f},
    {"SniperRifle", 1.03f}, {"SubmachineGun", 0.4f}, {"MachineGun", 0.78f}, {"RocketLauncher", 0.6f}};

const Wardrobe& WardrobeFor(Detail detail) {
    static const Wardrobe far(Looks, Detail::Far);
    static const Wardrobe close(Looks, Detail::Close);
    return detail == Detail::Close ? close : far;
}

} // namespace

void BuildWeapon(SceneObject& weapon, std::string_view kind, Detail detail) {
    const Wardrobe& wardrobe = WardrobeFor(detail);
    if (!wardrobe.Has(kind)) {
        throw core::KeyNotFoundError("There is no weapon of the kind " + std::string(kind));
    }
    wardrobe.Dress(weapon, kind, {});
    const auto barrel = std::ranges::find(BarrelLengths, kind, [](const auto& row) { return row.first; });
    if (barrel != std::end(BarrelLengths)) {
        weapon.AddChild("Muzzle").SetLocalPosition({0, 0.08f, barrel->second});
        weapon.AddChild("CaseEjector").SetLocalPosition({0.05f, 0.09f, 0.08f});
    }
}

} // namespace platform
