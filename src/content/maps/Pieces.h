#pragma once

#include "physics/scene/PhysSceneInfo.h"

#include <string>
#include <vector>

namespace content {

using physics::Surface;

/// A box that is part of a map.
struct Piece {
    std::string Name;
    Surface Kind = Surface::Floor;
    core::Vector3 Center;
    core::Vector3 Size;
    float PitchDeg = 0; // if negative, the piece rises towards +z
};

struct Span {
    float from;
    float to;
};

/// The height of doorways, in metres.
inline constexpr float Door = 2.5f;

/// A list of map pieces. Each is defined by its lowest and highest corners, in metres.
class PieceList {
public:
    void Add(Surface kind, const std::string& name, const core::Vector3& from, const core::Vector3& to);
    /// Adds a wall with doorways. The wall runs along `axis` (0 for x, 2 for z); `place` is its position on the other
    /// one.
    void Wall(const std::string& name, int axis, float place, Span run, Span height, std::initializer_list<Span> doors);
    /// Adds a slope along z from its low end to its high end, with walls below.
    void Ramp(const std::string& name, const core::Vector3& low, const core::Vector3& high);
    /// Adds solid steps along z that players can climb.
    void Stairs(const std::string& name, const core::Vector3& low, const core::Vector3& high);

    const std::vector<Piece>& Pieces() const { return _pieces; }
    /// Adds pieces, and puts the owner's name in front of theirs.
    void Append(const std::string& owner, const std::vector<Piece>& pieces);
    /// Returns the pieces rotated by 180 degrees about the map's centre, for the other team.
    std::vector<Piece> Rotated() const;

private:
    std::vector<Piece> _pieces;
};

/// Returns the text of a physics scene with one transform and one collider for each piece.
std::string ToWalls(const std::vector<Piece>& pieces);
/// Returns the pieces in a scene: all boxes whose tag is the name of a Surface.
std::vector<Piece> ToPieces(const physics::PhysSceneInfo& scene);

} // namespace content
