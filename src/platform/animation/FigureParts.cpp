/*
 * Turns the box models of figures and weapons into shared meshes, and colours them for each
 * figure. The constructor builds one mesh per kind and submesh; AddMeshes then gives a part a view
 * of each, with a material of its own. Views whose colour may change later also get a small
 * component, TeamColored or Paintable. SetTeamColor and PaintWeapon find these components below an
 * object and recolour their views, without touching the shared meshes.
 */
#include "platform/animation/FigureParts.h"

#include "core/config/DataFolder.h"
#include "core/config/Json.h"
#include "platform/drawing/Views.h"

namespace platform {

namespace {

// Only Uniform, Trousers and Gear depend on the team colour. Gear mixes in a little of it: a red
// of 1 gives 0.34, and a red of 0 gives 0.20.
Material MaterialOf(FigureMaterial material, const Color& team) {
    const auto shaded = [&](float light) { return Color{team.r * light, team.g * light, team.b * light}; };
    switch (material) {
    case FigureMaterial::Uniform:
        return {team, Pattern::Plain, 0.12f}; // glows slightly, so that the team colour stays visible in the shade
    case FigureMaterial::Trousers:
        return {shaded(0.72f), Pattern::Plain, 0.06f};
    case FigureMaterial::Gear:
        return {{0.20f + 0.14f * team.r, 0.21f + 0.14f * team.g, 0.24f + 0.14f * team.b}};
    case FigureMaterial::Leather:
        return {{0.24f, 0.19f, 0.17f}};
    case FigureMaterial::Glove:
        return {{0.56f, 0.41f, 0.30f}, Pattern::Plain, 0.06f};
    case FigureMaterial::Light:
        return {{0.93f, 0.86f, 0.70f}};
    case FigureMaterial::Wood:
        return {{0.62f, 0.36f, 0.18f}, Pattern::Plain, 0.05f};
    case FigureMaterial::Olive:
        return {{0.45f, 0.52f, 0.30f}, Pattern::Plain, 0.05f};
    case FigureMaterial::Yellow:
        return {{0.98f, 0.74f, 0.16f}, Pattern::Plain, 0.05f};
    case FigureMaterial::Skin:
        return {{0.98f, 0.78f, 0.62f}, Pattern::Plain, 0.15f};
    case FigureMaterial::TannedSkin:
        return {{0.66f, 0.44f, 0.30f}, Pattern::Plain, 0.15f};
    case FigureMaterial::Hair:
        return {{0.36f, 0.22f, 0.14f}};
    case FigureMaterial::Eyes:
        return {{0.10f, 0.08f, 0.10f}};
    case FigureMaterial::Glint:
        return {{1, 1, 1}, Pattern::Plain, 0.6f};
    case FigureMaterial::Glass:
        return {{0.52f, 0.86f, 0.98f}, Pattern::Plain, 0.25f};
    case FigureMaterial::Steel:
        return {{0.38f, 0.42f, 0.48f}, Pattern::Plain, 0.05f};
    case FigureMaterial::Silver:
        return {{0.72f, 0.76f, 0.82f}, Pattern::Plain, 0.05f};
    case FigureMaterial::Brass:
        return {{0.92f, 0.68f, 0.28f}, Pattern::Plain, 0.1f};
    case FigureMaterial::Tip:
        return {{1.0f, 0.45f, 0.08f}, Pattern::Plain, 0.3f};
    case FigureMaterial::Glow:
        return {{1.0f, 0.16f, 0.10f}, Pattern::Plain, 1};
    case FigureMaterial::Pane:
        return {{0.45f, 0.75f, 1.0f, 0.09f}, Pattern::Film};
    }
    // Reached only for a value that isn't in the enum.
    return {};
}

/// Recolours a mesh that shows the team colour.
class TeamColored final : public Component {
public:
    TeamColored(MeshView& view, FigureMaterial material) : _view(view), _material(material) {}
    // Replaces the whole material, so other changes made to it since are lost.
    void SetTeam(const Color& team) { _view.material = MaterialOf(_material, team); }

private:
    MeshView& _view;
    FigureMaterial _material;
};

/// Applies the colour of a weapon skin to a mesh, or restores its own colour.
class Paintable final : public Component {
public:
    // Remembers the current colour as the one to restore, so it must be created before the mesh is
    // painted.
    explicit Paintable(MeshView& view) : _view(view), _own(view.material.color) {}
    void Paint(const std::optional<Color>& color) { _view.material.color = color.value_or(_own); }

private:
    MeshView& _view;
    const Color _own;
};

/// Whether weapon skins recolour this material.
bool IsPaintable(FigureMaterial material) {
    using enum FigureMaterial;
    return std::ranges::count(std::array{Leather, Light, Wood, Olive, Yellow, Silver}, material) > 0;
}

} // namespace

FigureParts::FigureParts(std::span<const Row> rows, Detail detail) {
    // Thicknesses, in metres. Thicker parts get finer meshes: corners would be visible on a round head, but not on a
    // finger.
    constexpr float Small = 0.05f;
    constexpr float Large = 0.2f;
    for (const auto& [kind, submeshes] : rows) {
        for (const Submesh& submesh : submeshes) {
            // A copy, because the rows are constant and only these meshes need the extra fineness.
            std::vector<RoundedBox> boxes = submesh.boxes;
            for (RoundedBox& box : boxes) {
                // The smallest dimension counts, so a wide but thin plate stays coarse. At
                // Detail::Close, 0.03 adds nothing, 0.1 adds 1 and 0.2 adds 2.
                const float thickness = box.size[box.size.minAxis()];
                if (detail == Detail::Close && thickness >= Small) {
                    box.fineness += thickness < Large ? 1 : 2;
                }
            }
            // The map's keys are views, so the texts of the kinds must outlive this object. A kind
            // without submeshes never gets here and has no entry, so Has returns false for it.
            _meshes[kind].emplace_back(submesh.material, Meshes::Of(boxes));
        }
    }
}

void FigureParts::AddMeshes(SceneObject& part, std::string_view kind, const Color& team) const {
    if (const auto found = _meshes.find(kind); found != _meshes.end()) {
        for (const auto& [material, mesh] : found->second) {
            MeshView& view = part.Add<MeshView>(mesh, MaterialOf(material, team));
            // Relies on the order of FigureMaterial: the materials up to Gear are those that
            // MaterialOf derives from the team colour. No view gets both components, so a change
            // of team doesn't remove a weapon skin.
            if (material <= FigureMaterial::Gear) {
                part.Add<TeamColored>(view, material);
            } else if (IsPaintable(material)) {
                part.Add<Paintable>(view);
            }
        }
    }
}

std::optional<Color> ColorOfPaint(std::string_view paint) {
    using Paints = core::Dictionary<std::string, Color>;
    constexpr const char* File = "Figures/Paints.json";
    // Read once, on first use; later changes to the file have no effect until a restart.
    static const auto paints = core::FromJson<Paints>(core::ReadDataFile(File), File);
    const Color* color = paints.Find(std::string(paint));
    return color ? std::optional(*color) : std::nullopt;
}

bool PaintWeapon(const SceneObject& weapon, std::string_view paint) {
    const std::optional<Color> color = ColorOfPaint(paint);
    // An unknown name fails before anything is changed. An empty name without an entry passes on
    // no colour, which makes each part restore its own.
    if (!color && !paint.empty()) {
        return false;
    }
    for (Paintable* part : weapon.FindAllInChildren<Paintable>()) {
        part->Paint(color);
    }
    return true;
}

// Affects only meshes that were added with a team material, so skins on a weapon that the figure
// holds are kept.
void SetTeamColor(const SceneObject& figure, const Color& team) {
    for (TeamColored* dyed : figure.FindAllInChildren<TeamColored>()) {
        dyed->SetTeam(team);
    }
}

} // namespace platform
