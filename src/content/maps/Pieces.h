#pragma once

#include "physics/scene/PhysSceneInfo.h"

#include <boost/describe.hpp>
#include <string>
#include <vector>

namespace content {

/// What a piece is to a player. Its name becomes the tag of the piece's transform, by which a view tells pieces apart.
enum class Surface { Floor, Wall, Cover, Ramp, Stairs, Bridge, Water, Barrier, Beam, Glass, Lamp };
BOOST_DESCRIBE_ENUM(Surface, Floor, Wall, Cover, Ramp, Stairs, Bridge, Water, Barrier, Beam, Glass, Lamp)

/// A box of a map.
struct Piece {
    std::string Name;
    Surface Kind = Surface::Floor;
    core::Vector3 Center;
    core::Vector3 Size;
    float PitchDeg = 0; // negative rises towards +z
};

struct Span {
    float from;
    float to;
};

/// How high doorways are.
inline constexpr float Door = 2.5f;

/// The pieces of a map, each given by its lowest and highest corner, in metres.
class PieceList {
public:
    void Add(Surface kind, const std::string& name, const core::Vector3& from, const core::Vector3& to);
    /// A wall with doorways. The axis is the one it runs along: 0 for x, 2 for z.
    void Wall(const std::string& name, int axis, float place, Span run, Span height, std::initializer_list<Span> doors);
    /// A slope along z from the height of its low end to that of its high end, closed below.
    void Ramp(const std::string& name, const core::Vector3& low, const core::Vector3& high);
    /// Solid steps along z that a body can climb.
    void Stairs(const std::string& name, const core::Vector3& low, const core::Vector3& high);

    const std::vector<Piece>& Pieces() const { return _pieces; }
    /// Adds pieces with the owner's name before their own.
    void Append(const std::string& owner, const std::vector<Piece>& pieces);
    /// The pieces turned half round the map's centre, for the other team.
    std::vector<Piece> Turned() const;

private:
    std::vector<Piece> _pieces;
};

/// The text of a physics scene with one transform and one collider for each piece.
std::string ToWalls(const std::vector<Piece>& pieces);
/// The boxes of a scene that are pieces of a map.
std::vector<Piece> ToPieces(const physics::PhysSceneInfo& scene);

} // namespace content
