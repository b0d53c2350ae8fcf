/*
 * Builds the posed soldiers that illustrate abilities. A table maps an ability's id to a weapon, a
 * uniform colour and a function that adds effects, and BuildAbilityFigure applies such an entry
 * step by step. The effects are simple glowing shapes, either attached to named parts of the body,
 * so that they follow the pose, or placed around the figure as a whole. They look up parts by name
 * and may cover the weapon too, so they run after the soldier and the weapon have been built.
 */
#include "menu/arsenal/AbilityFigures.h"

#include "core/math/QuaternionUtility.h"
#include "inventory/ItemsConst.h"
#include "platform/animation/Animator.h"
#include "platform/animation/Soldier.h"
#include "platform/animation/Treasure.h"
#include "platform/drawing/MeshBuilder.h"
#include "platform/drawing/Parts.h"
#include "shell/scenery/AbilityAppearance.h"

#include <algorithm>
#include <functional>

namespace menu {

using namespace platform;
using core::Vector3;
using inventory::AbilityId;
using inventory::ItemId;
namespace Items = inventory::ItemsConst;

namespace {

Material Glowing(const Color& color) {
    return {color, Pattern::Plain, 1};
}

void AddBall(SceneObject& parent, const Vector3& position, float radius, const Color& color) {
    AddPart(parent, position, {radius, radius, radius}, Meshes::Sphere(), Glowing(color));
}

/// Draws a translucent layer over every mesh of a figure, including its clothes and weapon.
void ApplyOverlay(SceneObject& figure, const Material& overlay) {
    for (MeshView* view : figure.FindAllInChildren<MeshView>()) {
        view->overlayMaterials.push_back(overlay);
    }
}

/// Adds a star-shaped flash that faces along the z axis.
void AddStar(SceneObject& parent, const Vector3& position, float radius, const Color& color) {
    constexpr int Points = 7;
    MeshBuilder builder;
    builder.Paint(color, 1);
    for (int i = 0; i < Points; ++i) {
        // For a radius of 0.26, even points are 0.26 long and odd ones 0.156.
        const float length = i % 2 == 0 ? radius : 0.6f * radius;
        builder.SetFrame(btTransform(btQuaternion({0, 0, 1}, SIMD_2_PI * static_cast<float>(i) / Points), position));
        const core::Vector2 ray[] = {{-0.28f * radius, 0}, {0, length}, {0.28f * radius, 0}};
        builder.AddExtruded(ray, -0.02f, 0.02f);
    }
    AddPart(parent, {}, {1, 1, 1}, builder.TakePlain(), {});
}

/// Adds speed lines behind a running figure.
void AddSpeedLines(SceneObject& figure) {
    // The lines are placed at negative z, behind the figure, and stretched along z, the direction
    // in which it runs.
    const Vector3 positions[] = {
        {-0.3f, 0.5f, -0.5f}, {0.26f, 0.8f, -0.6f}, {-0.2f, 1.15f, -0.5f}, {0.3f, 1.4f, -0.55f}};
    for (const Vector3& position : positions) {
        AddPart(figure, position, {0.035f, 0.035f, 0.55f}, Meshes::Box(), Glowing({0.75f, 0.92f, 1, 0.8f}));
    }
}

void AddShield(SceneObject& figure) {
    constexpr float ChestHeight = 0.98f;
    SceneObject& shield = figure.AddChild("Shield");
    // The shield hangs on the figure's root and not on its chest, so it stays upright and centred
    // whatever the pose.
    shield.SetLocalPosition({0, ChestHeight, 0});
    shell::AddShield(shield);
}

/// Adds rings around the figure, and lightning from both hands.
void AddDischarge(SceneObject& figure) {
    constexpr Color Lightning{0.45f, 0.85f, 1};
    MeshBuilder builder;
    builder.Paint(Lightning, 1);
    // The larger ring hangs lower: radius 0.55 gives a height of 0.675, and radius 0.8 gives 0.55.
    for (const float radius : {0.55f, 0.8f}) {
        // The profile is a small diamond whose last point repeats the first, which closes the
        // ring's surface.
        const MeshBuilder::Ring ring[] = {
            {-0.02f, radius}, {0, radius + 0.025f}, {0.02f, radius}, {0, radius - 0.025f}, {-0.02f, radius}};
        builder.AddRevolved({0, 0.95f - 0.5f * radius, 0}, ring, 32);
    }
    for (const float side : {-1.0f, 1.0f}) {
        const Vector3 bolt[] = {{0.5f, 1.62f, 0.15f}, {0.66f, 1.5f, 0.2f}, {0.56f, 1.32f, 0.22f}, {0.78f, 1.1f, 0.25f}};
        for (size_t i = 1; i < std::size(bolt); ++i) {
            // Multiplying by the mirror flips only x, so one list of points serves both sides. Its
            // four points give three bars for each hand.
            const Vector3 mirror(side, 1, 1);
            builder.AddBar(bolt[i - 1] * mirror, bolt[i] * mirror, 0.018f, 6);
        }
    }
    AddPart(figure, {}, {1, 1, 1}, builder.TakePlain(), {});
}

void AddExplosion(SceneObject& figure) {
    // The largest ball is in the middle, behind the figure, and three smaller ones overlap it to
    // form an uneven cloud.
    const Vector3 middle(0.1f, 0.75f, -0.75f);
    AddBall(figure, middle, 0.46f, {1, 0.42f, 0.08f});
    AddBall(figure, middle + Vector3(-0.36f, 0.25f, 0.1f), 0.26f, {1, 0.58f, 0.12f});
    AddBall(figure, middle + Vector3(0.34f, 0.3f, 0.12f), 0.3f, {1, 0.5f, 0.1f});
    AddBall(figure, middle + Vector3(0.05f, 0.45f, 0.05f), 0.3f, {1, 0.78f, 0.25f});
}

/// Adds a flash to the muzzle of the figure's weapon, if it has one.
void AddMuzzleFlash(SceneObject& figure) {
    // Melee weapons and bare hands may have no muzzle, so a missing one is simply skipped.
    if (SceneObject* muzzle = figure.FindInChildren("Muzzle")) {
        AddStar(*muzzle, {0, 0, 0.08f}, 0.26f, {1, 0.72f, 0.2f});
        AddBall(*muzzle, {0, 0, 0.08f}, 0.08f, {1, 0.95f, 0.7f});
    }
}

void AddHealth(SceneObject& figure) {
    constexpr Color Health{0.3f, 0.95f, 0.45f};
    const Vector3 position(0, 0.24f, 0.24f);
    // The search result is used without a check, so the soldier must have a part named "Chest".
    // The same holds for the other named body parts used by the effects.
    SceneObject& chest = *figure.FindInChildren("Chest");
    AddPart(chest, position, {0.09f, 0.27f, 0.05f}, Meshes::Box(), Glowing(Health));
    // The second bar crosses the first to form a plus sign. It is 0.002 deeper, so that the front
    // faces do not lie in the same plane.
    AddPart(chest, position, {0.27f, 0.09f, 0.052f}, Meshes::Box(), Glowing(Health));
}

void AddCrown(SceneObject& figure) {
    // The crown is a child of the head, so it tilts with it in the pose. Its own object carries
    // the offset and scale for the whole model.
    SceneObject& crown = figure.FindInChildren("Head")->AddChild("Crown");
    crown.SetLocalPosition({0, 0.42f, -0.02f});
    crown.SetLocalScale({0.72f, 0.72f, 0.72f});
    BuildTreasure(crown, Treasure::Crown);
}

/// Adds the loot that enemies drop.
void AddLoot(SceneObject& figure) {
    SceneObject& loot = figure.AddChild("Loot");
    // The loot belongs to the figure's root at height 0, so it stays on the ground beside the feet
    // while the body moves.
    loot.SetLocalPosition({-0.5f, 0, 0.3f});
    loot.SetLocalScale({0.7f, 0.7f, 0.7f});
    BuildTreasure(loot, Treasure::Coins);
}

void AddEnergy(SceneObject& figure) {
    const Vector3 position(0, 0.24f, 0.36f);
    SceneObject& chest = *figure.FindInChildren("Chest");
    AddBall(chest, position, 0.1f, {0.86f, 0.72f, 1});
    // The translucent outer ball surrounds the smaller one and gives it a halo.
    AddBall(chest, position, 0.16f, {0.72f, 0.5f, 1, 0.4f});
}

/// The weapon, effects and uniform of a figure that demonstrates an ability. Abilities without an entry get a rifle.
struct Look {
    const char* ability = "";
    // Leaving this out of an entry means a rifle, while an explicit `{}` means bare hands.
    ItemId weapon = Items::Spearhead; // null for bare hands
    std::function<void(SceneObject&)> adorn;
    // An entry that sets no colour keeps the player's own; "Passive.Shadow" is the one that
    // changes it.
    Color uniform = OwnUniform;
};

const std::vector<Look>& Looks() {
    // The table is built on the first call and then shared. As a local static it does not depend
    // on the order in which global objects of other source files are initialised.
    static const std::vector<Look> All{
        {"Sprint", {}, AddSpeedLines},
        {"Hunt", Items::Spearhead, [](SceneObject& figure) { shell::AddHuntEyes(*figure.FindInChildren("Head")); }},
        {"Shield", Items::Spearhead, AddShield},
        {"Discharge", {}, AddDischarge},
        {"Berserk", Items::Spearhead, [](SceneObject& figure) { ApplyOverlay(figure, shell::BerserkCoat); }},
        {"Passive.Aerodynamics", Items::Spearhead, AddExplosion},
        {"Passive.Agility", {}, AddSpeedLines},
        {"Passive.Assault", Items::Spearhead, AddLoot},
        {"Passive.Blaster", Items::Fx200, AddMuzzleFlash},
        {"Passive.Consistency", Items::Liberator, AddSpeedLines},
        {"Passive.Durability", {}, AddHealth},
        {"Passive.Elite", Items::Spearhead, AddCrown},
        {"Passive.IronGrip", Items::HeavyRain, {}},
        {"Passive.Rage", Items::Katana,
         [](SceneObject& figure) {
             ApplyOverlay(figure, {{1, 0.05f, 0.02f, 0.3f}});
         }},
        {"Passive.Scrapper",
         {},
         [](SceneObject& figure) {
             AddStar(*figure.FindInChildren("RightHand"), {0, 0, 0.1f}, 0.3f, {1, 0.9f, 0.5f});
         }},
        {"Passive.Shadow",
         Items::CombatKnife,
         [](SceneObject& figure) {
             ApplyOverlay(figure, {{0.05f, 0.06f, 0.14f, 0.35f}});
         },
         {0.16f, 0.19f, 0.32f}},
        {"Passive.Sharpshooter", Items::Liberator, {}},
        {"Passive.Specialization", {}, AddEnergy},
    };
    return All;
}

} // namespace

// The ability's text serves both as the key in the table and as the name of the animation, so a
// new ability needs a pose with the same name even if it has no entry here.
void BuildAbilityFigure(SceneObject& figure, const AbilityId& ability, std::string_view skin) {
    const auto found = std::ranges::find(Looks(), ability.ToText(), &Look::ability);
    // An ability without an entry gets a default Look: a rifle, the player's uniform and no
    // effect.
    const Look look = found == Looks().end() ? Look() : *found;
    BuildSoldier(figure, look.uniform, Detail::Close, skin);
    if (!look.weapon.IsNull()) {
        BuildWeapon(figure.FindInChildren("Grip")->AddChild("Weapon"), look.weapon.ToText(), Detail::Close);
    }
    // An empty function must not be called, since std::function would throw. Entries such as
    // "Passive.IronGrip" rely on this check.
    if (look.adorn) {
        look.adorn(figure);
    }
    auto& animator = figure.Get<Animator>();
    animator.SetAnimations(AnimationSet::Load("Abilities"));
    animator.Play(ability.ToText());
    animator.Advance(0); // applies the pose, so that the figure can be measured at once
}

} // namespace menu
