/*
 * Derives small surface details from the boxes of a model, so that they needn't be modelled by
 * hand. WithDetails runs a new Maker over each row. For each box, Maker adjusts its edges, stores
 * it, and then chooses at most one set of details by the box's size, position and material.
 * Details are stored through Put and not through Add, so they never get details of their own. Put
 * also groups all boxes by material, which can merge submeshes or add a steel one that the model
 * didn't have.
 */
#include "platform/animation/Details.h"

#include "core/math/QuaternionUtility.h"

namespace platform {

namespace {

constexpr float Wear = 0.3f;
constexpr float Raised = 0.003f; // base unit for how far details protrude, in metres
constexpr float Groove = 0.25f;  // brightness, relative to the material's colour
constexpr float Plate = 0.55f;

class Maker {
public:
    explicit Maker(std::span<const Submesh> submeshes) {
        for (const Submesh& submesh : submeshes) {
            for (const RoundedBox& part : submesh.boxes) {
                Add(submesh.material, part);
            }
        }
    }

    std::vector<Submesh> Take() { return std::move(_submeshes); }

private:
    // Takes the part by value: the model stays unchanged, and the references passed to the methods
    // below stay valid while _submeshes grows.
    void Add(FigureMaterial material, RoundedBox part) {
        constexpr float Crisp = 0.6f; // sharpens edges: weapons look less rounded than the toy soldiers
        constexpr float Round = 0.65f;
        // Relies on the order of FigureMaterial: Glow and the materials after it get no wear.
        // Neither do round parts, from 0.65.
        part.wear = material < FigureMaterial::Glow && part.roundness < Round ? Wear : 0;
        // A roundness of 0.5 becomes 0.3, while 0.6 and above stay as they are.
        part.roundness *= part.roundness < 0.6f ? Crisp : 1;
        Put(material, part);
        const core::Vector3& size = part.size;
        const float thickness = std::max(size.x(), size.y());
        // Parts that are shorter than 8 cm in every direction stay plain, as do glass and glowing
        // parts.
        if (material == FigureMaterial::Glass || material >= FigureMaterial::Glow || size[size.maxAxis()] < 0.08f) {
            return;
        }
        // The first matching shape wins, so the order matters. For example, 0.01 x 0.04 x 0.2 is a
        // blade, 0.05 x 0.12 x 0.06 a grip, and 0.04 x 0.04 x 0.3 a bar with rings, since 0.3 is
        // more than 3 * 0.04. A block of 0.06 x 0.1 x 0.25 fails these tests and reaches the last
        // branch.
        if (size.x() < 0.02f) {
            AddBladeGroove(material, part);
        } else if (size.y() > 0.1f && size.y() > 1.5f * size.z() && size.y() > 1.2f * size.x()) {
            // Only parts that are clearly taller than they are wide or long get ridges. This excludes round plates.
            AddGripRidges(material, part);
        } else if (size.z() > 3 * thickness && size.y() < 1.3f * size.x()) {
            AddRings(material, part);
        } else if (size.z() > 0.15f && size.y() > 0.07f) {
            // Position is tested before material, so a steel block at the back of the model
            // becomes a butt and not a receiver.
            part.center.z() < -0.1f             ? AddButt(part)
            : material == FigureMaterial::Steel ? AddReceiver(part)
                                                : AddVents(part);
        }
    }

    void AddBladeGroove(FigureMaterial material, const RoundedBox& blade) {
        const core::Vector3& size = blade.size;
        // One box runs through the whole blade and stands out by half of Raised on both sides, so
        // a single box marks both faces.
        Put(material, blade, {0, 0.1f * size.y(), -0.06f * size.z()},
            {size.x() + Raised, 0.2f * size.y(), 0.7f * size.z()}, Plate);
    }

    void AddGripRidges(FigureMaterial material, const RoundedBox& grip) {
        // Gives six ridges, from -0.34 to 0.26 of the height.
        for (float at = -0.34f; at < 0.3f; at += 0.12f) {
            Put(material, grip, {0, at * grip.size.y(), 0}, {grip.size.x() + Raised, 0.006f, grip.size.z() + Raised},
                Plate);
        }
    }

    void AddRings(FigureMaterial material, const RoundedBox& bar) {
        const core::Vector3& size = bar.size;
        for (const float at : {-0.36f, 0.1f, 0.36f}) {
            // Rings are 5% of the bar's length but at most 3 cm: 2 cm on a bar of 40 cm, and 3 cm
            // on one of a metre.
            const core::Vector3 ring(1.1f * size.x(), 1.1f * size.y(), std::min(0.05f * size.z(), 0.03f));
            Put(size.x() > 0.1f ? FigureMaterial::Steel : material, bar, {0, 0, at * size.z()}, ring, Plate);
        }
    }

    /// Adds a plate with screws, slits behind it, and a line in the colour of the weapon's skin.
    void AddReceiver(const RoundedBox& block) {
        const core::Vector3& size = block.size;
        // Stands out by 3 mm on each side. The screws are wider still, so they aren't buried in
        // the plate.
        const float across = size.x() + 2 * Raised;
        Put(FigureMaterial::Steel, block, {0, -0.08f * size.y(), 0.1f * size.z()},
            {across, 0.42f * size.y(), 0.46f * size.z()}, Plate);
        Put(FigureMaterial::Light, block, {0, 0.22f * size.y(), 0.1f * size.z()}, {across, 0.008f, 0.5f * size.z()}, 1);
        for (const float at : {-0.1f, 0.3f}) {
            AddScrew(block, {0, -0.08f * size.y(), at * size.z()});
        }
        // Gives four slits, the last at -0.24. The plate's rear edge is at -0.13, so they don't
        // touch it.
        for (float at = -0.42f; at < -0.2f; at += 0.06f) {
            Put(FigureMaterial::Steel, block, {0, 0.05f * size.y(), at * size.z()}, {across, 0.5f * size.y(), 0.008f},
                Groove);
        }
        for (const float side : {-0.3f, 0.3f}) {
            // Centred on the top face, so only half of its height is visible.
            Put(FigureMaterial::Steel, block, {side * size.x(), 0.5f * size.y(), 0}, {0.005f, Raised, 0.8f * size.z()},
                Groove);
        }
    }

    void AddVents(const RoundedBox& guard) {
        const core::Vector3& size = guard.size;
        for (const float at : {-0.28f, 0.0f, 0.28f}) {
            const float length = 0.18f * size.z();
            Put(FigureMaterial::Steel, guard, {0, 0.12f * size.y(), at * size.z()}, {size.x() + Raised, 0.014f, length},
                Plate);
            Put(FigureMaterial::Steel, guard, {0, 0.5f * size.y(), at * size.z()}, {0.3f * size.x(), Raised, length},
                Plate);
        }
        Put(FigureMaterial::Steel, guard, {0, -0.25f * size.y(), 0}, {size.x() + Raised, 0.006f, 0.86f * size.z()},
            Plate);
    }

    /// Adds a butt pad, metal plates and a screw.
    void AddButt(const RoundedBox& stock) {
        const core::Vector3& size = stock.size;
        Put(FigureMaterial::Leather, stock, {0, 0, -0.48f * size.z()}, {1.06f * size.x(), 1.03f * size.y(), 0.03f}, 1,
            0.4f);
        for (const float side : {-0.25f, 0.25f}) {
            Put(FigureMaterial::Steel, stock, {side * size.x(), 0.5f * size.y(), 0}, {0.006f, Raised, 0.7f * size.z()},
                Plate);
        }
        Put(FigureMaterial::Steel, stock, {0, 0.05f * size.y(), 0.05f * size.z()},
            {size.x() + Raised, 0.3f * size.y(), 0.5f * size.z()}, Plate);
        AddScrew(stock, {0, 0.05f * size.y(), 0.2f * size.z()});
    }

    void AddScrew(const RoundedBox& part, const core::Vector3& at) {
        const float across = part.size.x() + 4 * Raised;
        Put(FigureMaterial::Steel, part, at, {across, 0.016f, 0.016f}, 1, 0.9f);
        // The slot is a dark bar, slightly wider than the screw's head, so that it shows on both
        // ends.
        Put(FigureMaterial::Steel, part, at, {across + Raised, 0.003f, 0.012f}, Groove);
    }

    // Places a detail relative to the middle of a part. The offset is turned with the part, so
    // that details stay in place on tilted parts. Very round parts, above 0.7, pass on their own
    // roundness and override the argument, which keeps rings on a round barrel round.
    void Put(FigureMaterial material, const RoundedBox& on, const core::Vector3& offset, const core::Vector3& size,
             float shade, float roundness = 0.25f) {
        const core::Quaternion turn = core::QuaternionUtility::RotationYawPitchRollDeg(on.turn);
        Put(material, {on.center + core::QuaternionUtility::Rotate(turn, offset), size,
                       on.roundness > 0.7f ? on.roundness : roundness, 1, 1, on.turn, shade});
    }

    // Keeps one submesh per material, in the order in which the materials first appear.
    void Put(FigureMaterial material, const RoundedBox& part) {
        auto submesh = std::ranges::find(_submeshes, material, &Submesh::material);
        if (submesh == _submeshes.end()) {
            submesh = _submeshes.insert(submesh, {material, {}});
        }
        submesh->boxes.push_back(part);
    }

    std::vector<Submesh> _submeshes;
};

} // namespace

std::vector<FigureParts::Row> WithDetails(std::span<const FigureParts::Row> rows) {
    std::vector<FigureParts::Row> detailed;
    for (const auto& [kind, submeshes] : rows) {
        // The kind is only a view, so its text must outlive the returned rows.
        detailed.emplace_back(kind, Maker(submeshes).Take());
    }
    return detailed;
}

} // namespace platform
