#pragma once

#include "platform/animation/Soldier.h"
#include "platform/drawing/RoundedBoxes.h"

#include <map>

namespace platform {

struct Mesh;

enum class FigureMaterial {
    Uniform,
    Trousers,
    Gear,
    Leather,
    Glove,
    Light,
    Wood,
    Olive,
    Yellow,
    Skin,
    TannedSkin,
    Hair,
    Eyes,
    Glint,
    Glass,
    Steel,
    Silver,
    Brass,
    Tip,
    Glow,
    Pane
};

struct Submesh {
    FigureMaterial material;
    std::vector<RoundedBox> boxes;
};

/// Meshes for the parts of figures, by kind. All figures share them.
class FigureParts {
public:
    using Row = std::pair<std::string_view, std::vector<Submesh>>;

    FigureParts(std::span<const Row> rows, Detail detail);

    bool Has(std::string_view kind) const { return _meshes.contains(kind); }
    /// Adds the meshes of this kind to a part. Does nothing for a kind without meshes, which only marks a position.
    void AddMeshes(SceneObject& part, std::string_view kind, const Color& team) const;

private:
    std::map<std::string_view, std::vector<std::pair<FigureMaterial, std::shared_ptr<const Mesh>>>> _meshes;
};

} // namespace platform
