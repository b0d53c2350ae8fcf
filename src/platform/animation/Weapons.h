#pragma once

#include "platform/animation/FigureParts.h"

#include <span>

// What soldiers hold and carry. Most of it has the name of an item.

namespace platform {

/// How a weapon looks, and what hands feel of it.
struct WeaponShape {
    struct Part {
        std::string_view slot; // "Optic", "Muzzle", ...
        std::string_view look;
        core::Vector3 place;
        bool isUsual = false; // seen until another part takes its place
    };
    struct Kick {
        float back = 0;  // metres
        float climb = 0; // degrees
        float seconds = 0;
    };
    /// How a gun without a magazine is loaded.
    struct Loading {
        const char* motion;
        const char* round;  // what the left hand brings
        core::Vector3 held; // from the hand
    };

    std::string_view name; // the item's
    std::vector<Look> looks;
    std::vector<Part> parts = {};
    float barrel = 0; // metres from the handle to the muzzle; 0 for a blade
    Kick kick = {};
    core::Vector3 leftHand = {}; // from where it holds a rifle
    float flash = 1;             // how large, measured by the effect
    std::optional<Loading> loading = {};
    float edge = 0; // metres from the hand to where a blade leaves its trail
};

std::span<const WeaponShape> WeaponShapes();
/// A weapon without a shape of its own looks like the first, a rifle.
const WeaponShape& ShapeOf(std::string_view weapon);

/// Raises the sight for who aims, from 0 to 1: a gun's sight rises and grows, and all else of it belongs lower. Returns
/// by how many metres.
float RaiseSight(const SceneObject& weapon, float share);

} // namespace platform
