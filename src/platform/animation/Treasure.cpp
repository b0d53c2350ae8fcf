/*
 * Models small rewards from revolved, extruded and block shapes and hangs the finished mesh on a
 * scene object. A kind is modelled at its first use: a builder function sets a frame and a paint,
 * adds shapes to one MeshBuilder, and the result is kept in a map. Later objects of the same kind
 * share that mesh. Paint and frame stay in force until they are set again, so the order of calls
 * within a builder function matters.
 */
#include "platform/animation/Treasure.h"

#include "core/Errors.h"
#include "platform/drawing/MeshBuilder.h"
#include "platform/drawing/Views.h"

#include <map>

namespace platform {

namespace {

using Ring = MeshBuilder::Ring;
using core::Vector3;

constexpr Color Golden{0.98f, 0.66f, 0.13f};

btTransform At(const Vector3& position, const btQuaternion& turn = btQuaternion::getIdentity()) {
    return btTransform(turn, position);
}
btQuaternion Around(const Vector3& axis, float degrees) {
    return btQuaternion(axis, degrees * SIMD_RADS_PER_DEG);
}

/// Adds a flat disc with rounded edges. It has no hole if `hole` is 0.
void AddDisc(MeshBuilder& it, float radius, float hole, float thickness) {
    const float half = thickness / 2;
    const float edge = thickness / 4;
    std::vector<Ring> rings{
        {-half, radius - edge}, {edge - half, radius}, {half - edge, radius}, {half, radius - edge}, {half, hole}};
    if (hole > 0) {
        // The inner wall leads back through the hole. For the raised ring on a coin, it runs from
        // 0.051 to -0.051 at radius 0.17.
        rings.push_back({-half, hole});
    }
    rings.push_back({-half, radius - edge});
    it.AddRevolved({0, 0, 0}, rings, 20);
}

void AddCoin(MeshBuilder& it, const btTransform& frame) {
    constexpr float Thickness = 0.09f;
    it.SetFrame(frame);
    it.Paint(Golden, 0.16f);
    AddDisc(it, 0.3f, 0, Thickness);
    it.Paint({0.80f, 0.42f, 0.05f}, 0.1f);
    // Thicker than the coin, so that the ring stands out by 0.006 on either face. At equal
    // thickness, both surfaces would lie in one plane and flicker.
    AddDisc(it, 0.21f, 0.17f, Thickness + 0.012f);
    it.Paint(Golden, 0.3f);
    AddDisc(it, 0.08f, 0, Thickness + 0.02f);
}

void AddCoins(MeshBuilder& it) {
    const Vector3 up(0, 1, 0);
    const struct {
        float x, z;
        int count;
    } piles[] = {{-0.36f, -0.1f, 4}, {0.3f, -0.22f, 2}};
    for (const auto& pile : piles) {
        for (int i = 0; i < pile.count; ++i) {
            const auto number = static_cast<float>(i);
            const float slip = 0.03f * (i % 2 == 0 ? 1.0f : -1.0f);
            // Coins are 0.09 thick and 0.095 apart. The lowest one is centred at half its
            // thickness, so the pile stands on height 0.
            AddCoin(it, At({pile.x + slip, 0.045f + 0.095f * number, pile.z}, Around(up, 40 * number)));
        }
    }
    AddCoin(it, At({0.2f, 0.29f, 0.2f}, Around({1, 0, 0}, 72))); // leans against the piles, with its face visible
}

void AddKey(MeshBuilder& it, const Color& metal) {
    constexpr float Bow = -0.34f; // position of the middle of the bow, the key's handle
    it.Paint(metal, 0.2f);
    it.SetFrame(At({0, 0, Bow}, Around({0, 0, 1}, -90)));
    AddDisc(it, 0.21f, 0.1f, 0.11f);
    it.SetFrame(At({0, 0, -0.08f}, Around({1, 0, 0}, 90)));
    AddDisc(it, 0.09f, 0, 0.07f);
    it.SetFrame(At({0, 0, 0}));
    // The bar starts at -0.18, between the edge of the bow's hole at -0.24 and its rim at -0.13.
    // It is joined to the bow, but doesn't show in the hole.
    it.AddBar({0, 0, Bow + 0.16f}, {0, 0, 0.52f}, 0.05f, 12);
    it.AddBlock({0, -0.11f, 0.46f}, {0.07f, 0.17f, 0.09f}, 0.015f);
    it.AddBlock({0, -0.09f, 0.3f}, {0.07f, 0.13f, 0.09f}, 0.015f);
}

void AddCrown(MeshBuilder& it) {
    constexpr int Points = 7;
    constexpr float Radius = 0.36f;
    it.Paint(Golden, 0.2f);
    it.SetFrame(At({0, 0.08f, 0}));
    AddDisc(it, Radius + 0.03f, Radius - 0.05f, 0.16f);
    for (int i = 0; i < Points; ++i) {
        const btQuaternion turn = Around({0, 1, 0}, 360.0f * static_cast<float>(i) / Points);
        it.SetFrame(At({0, 0.1f, 0}, turn));
        it.Paint(Golden, 0.2f);
        const core::Vector2 point[] = {{-0.16f, 0}, {0.16f, 0}, {0, 0.36f}};
        // The bases are 0.32 wide, and seven points at radius 0.36 have about 0.323 each. Another
        // number of points needs another width.
        it.AddExtruded(point, Radius - 0.04f, Radius);
        it.Paint({0.90f, 0.16f, 0.22f}, 0.4f);
        const Ring stone[] = {{-0.06f, 0}, {-0.035f, 0.05f}, {0.035f, 0.05f}, {0.06f, 0}};
        it.AddRevolved({0, 0.38f, Radius - 0.02f}, stone, 8);
    }
}

std::shared_ptr<const Mesh> Make(Treasure kind) {
    MeshBuilder it;
    switch (kind) {
    case Treasure::Coins:
        AddCoins(it);
        return it.TakePlain();
    case Treasure::BronzeKey:
        AddKey(it, {0.78f, 0.40f, 0.20f});
        return it.TakePlain();
    case Treasure::SilverKey:
        AddKey(it, {0.78f, 0.83f, 0.90f});
        return it.TakePlain();
    case Treasure::GoldKey:
        AddKey(it, Golden);
        return it.TakePlain();
    case Treasure::Crown:
        AddCrown(it);
        return it.TakePlain();
    }
    throw core::ArgumentOutOfRangeError("Unknown kind of treasure.", "kind");
}

} // namespace

void BuildTreasure(SceneObject& object, Treasure kind) {
    static std::map<Treasure, std::shared_ptr<const Mesh>> made;
    // For a new kind, this lookup stores an empty pointer. If Make throws, the entry stays empty
    // and the next call tries again.
    std::shared_ptr<const Mesh>& mesh = made[kind];
    if (!mesh) {
        mesh = Make(kind);
    }
    object.Add<MeshView>(mesh, Material{});
}

} // namespace platform
