#pragma once

#include "platform/animation/FigureParts.h"

#include <span>

// Everything that soldiers hold and carry. Most shapes are named after an item.

namespace platform {

/// The appearance of a weapon, and how the arms handle it.
struct WeaponShape {
    struct Part {
        std::string_view slot; // "Optic", "Muzzle", ...
        std::string_view kind;
        core::Vector3 position;
        bool isDefault = false; // shown until another part replaces it
    };
    struct Kick {
        float back = 0;  // metres
        float climb = 0; // degrees
        float seconds = 0;
    };
    /// The reload animation of a gun without a magazine.
    struct Loading {
        const char* motion;
        const char* round;  // name of the object in the left hand
        core::Vector3 held; // position of the round relative to the hand
    };

    std::string_view name; // the item's name
    std::vector<Submesh> submeshes;
    std::vector<Part> parts = {};
    float barrel = 0; // metres from the handle to the muzzle; 0 for melee weapons
    Kick kick = {};
    core::Vector3 leftHand = {}; // offset of the left hand from where it holds a rifle
    float flash = 1;             // scale of the muzzle flash
    std::optional<Loading> loading = {};
    float edge = 0; // metres from the hand to the part of the blade that leaves a trail
};

std::span<const WeaponShape> WeaponShapes();
/// Returns the shape of a weapon. Weapons without a shape of their own get the first one, a rifle.
const WeaponShape& ShapeOf(std::string_view weapon);

/// Raises and enlarges a gun's sight for aiming; `share` goes from 0 to 1. Returns the rise of the sight in metres; the
/// gun has to be held lower by the same distance.
float RaiseSight(const SceneObject& weapon, float share);

} // namespace platform
