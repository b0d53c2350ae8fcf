#pragma once

#include "shell/scenery/props/Props.h"

#include <algorithm>
#include <cmath>
#include <span>

namespace shell {

using core::Vector2;
using core::Vector3;
using platform::MeshBuilder;
using platform::Pattern;
using Ring = MeshBuilder::Ring;

constexpr Color Dark{0.20f, 0.22f, 0.25f};
constexpr Color Steel{0.50f, 0.54f, 0.57f};
constexpr Color White{0.92f, 0.91f, 0.87f};
constexpr Color Wood{0.60f, 0.47f, 0.35f};
constexpr Color Leaf{0.42f, 0.54f, 0.34f};
constexpr Color Glow{1, 0.92f, 0.74f};
constexpr Color Sunset{1, 0.78f, 0.45f};
constexpr Color Pane{0.26f, 0.36f, 0.44f};

/// Props that stand on the ground and fill their whole bounding box, like crates.
std::span<const PropKind> StandingKinds();
/// Signs, lamps and other flat or hanging props, mostly on walls, ceilings and floors.
std::span<const PropKind> HangingKinds();
/// Large props, mostly for the background outside the playable area.
std::span<const PropKind> FarKinds();
/// Small details on walls and floors, such as repairs, pipes and drains.
std::span<const PropKind> WearKinds();

Color Shaded(const Color& color, float share);
/// Returns a pseudo-random value from 0 to 1. The same number always gives the same value.
float Chance(int number);
/// Returns how many objects of roughly this width fit into a length.
int CountIn(float length, float width);

/// Divides a box into cells of roughly the size `cellSize`. Calls `add` for each cell with its bottom centre, its size
/// and its index.
template <class F>
void Fill(const Vector3& size, const Vector3& cellSize, const F& add) {
    const int n[] = {CountIn(size.x(), cellSize.x()), CountIn(size.y(), cellSize.y()), CountIn(size.z(), cellSize.z())};
    const Vector3 cell(size.x() / n[0], size.y() / n[1], size.z() / n[2]);
    int number = 0;
    for (int y = 0; y < n[1]; ++y) {
        for (int x = 0; x < n[0]; ++x) {
            for (int z = 0; z < n[2]; ++z) {
                add(Vector3((x + 0.5f) * cell.x() - size.x() / 2, y * cell.y(), (z + 0.5f) * cell.z() - size.z() / 2),
                    cell, number++);
            }
        }
    }
}

/// Adds posts along the four vertical edges of a box that stands on the ground.
void AddPosts(MeshBuilder& mesh, const Vector3& size, float width);
/// Adds a horizontal frame around a box at this height.
void AddFrame(MeshBuilder& mesh, const Vector3& size, float height, float width);
/// Adds the stencil named in `spec` to both long sides. `share` is its height, relative to the prop's.
void AddLongSideStencils(MeshBuilder& mesh, const PropSpec& spec, float share);

} // namespace shell
