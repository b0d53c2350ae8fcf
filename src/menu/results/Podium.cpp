/*
 * Builds the soldiers shown after a match: the best players on three blocks, or the local player
 * alone on a plinth. Both paths end in AddPlayer, which builds the soldier, selects a pose and
 * puts the weapon in its hand. The name of a pose is joined from the place and the kind of weapon,
 * so each combination must exist in the "Podium" animations.
 */
#include "menu/results/Podium.h"

#include "platform/animation/Animator.h"
#include "platform/animation/Soldier.h"
#include "platform/drawing/MeshBuilder.h"
#include "platform/drawing/Views.h"
#include "platform/ui/Style.h"
#include "shell/resources/LootBoxColors.h"

namespace menu {

using namespace platform;

namespace {

/// Restores a soldier's pose whenever it becomes visible, because animators lose it while hidden.
class Posing final : public Component {
public:
    explicit Posing(std::string pose) : _pose(std::move(pose)) {}

    void OnEnabled() override { Object().Get<Animator>().Play(_pose); }

private:
    std::string _pose;
};

} // namespace

/// Adds a round plinth with a glowing rim.
static void AddPlinth(SceneObject& object) {
    constexpr float Radius = 0.72f;
    constexpr float Height = 0.16f;
    // The mesh is built on the first call and shared by all later plinths.
    static const std::shared_ptr<const Mesh> mesh = [] {
        MeshBuilder it;
        const auto add = [&it](float from, float to, float radius) {
            // Each ring is a height and a radius. The outline starts and ends on the axis, which
            // closes the shape at the bottom and the top, and the steps of 0.02 bevel the upper
            // edge.
            const MeshBuilder::Ring rings[] = {
                {from, 0}, {from, radius}, {to - 0.02f, radius}, {to, radius - 0.02f}, {to, 0}};
            it.AddRevolved({0, 0, 0}, rings, 40);
        };
        it.Paint({0.16f, 0.20f, 0.28f});
        // The top lies at height 0, so a soldier at the object's origin stands on it.
        add(-Height, 0, Radius);
        it.Paint(Style::Accent, 0.55f);
        // The glowing band lies between 0.11 and 0.08 below the top. It sticks out by 0.015, or
        // the plinth would hide it.
        add(-Height + 0.05f, -Height + 0.08f, Radius + 0.015f);
        return it.TakePlain();
    }();
    object.AddChild("Plinth").Add<MeshView>(mesh, Material{});
}

void Podium::Build(SceneObject& podium, const std::vector<meta::BattleFinishPlayerData>& best) const {
    constexpr float Width = 1.7f;
    constexpr float Depth = 1.1f;
    const struct {
        const char* pose;
        float aside; // sideways position, as a multiple of Spacing
        float height;
        meta::ELootBoxType metal;
    } places[] = {{"First", 0, 0.5f, meta::ELootBoxType::Gold},
                  {"Second", 1, 0.32f, meta::ELootBoxType::Silver},
                  {"Third", -1, 0.18f, meta::ELootBoxType::Bronze}};
    for (size_t i = 0; i < std::size(places); ++i) {
        const bool isTied = i < best.size() && best[i].IsTiedForFirst;
        // A player tied for first gets the height, metal and pose of first place, but keeps their
        // own side. A tied second player stands 1.85 metres aside at a height of 0.5.
        const auto& place = places[isTied ? 0 : i];
        SceneObject& step = podium.AddChild(places[i].pose);
        step.SetLocalPosition({places[i].aside * Spacing, place.height, 0});
        const auto addBlock = [&](float height, float below, float wider, const Color& color) {
            SceneObject& block = step.AddChild("Block");
            // The origin of a step is its top, where the player stands, so the blocks hang below
            // it. For first place, the edge is centred at -0.025, and the 0.45 high block under it
            // at -0.275. It ends at -0.5, which is the ground.
            block.SetLocalPosition({0, -below - height / 2, 0});
            block.SetLocalScale({Width + wider, height, Depth + wider});
            block.Add<MeshView>(Meshes::Box(), Material{color});
        };
        constexpr float Edge = 0.05f;
        // The sun shines on this edge, so the colour is darker than the metal itself.
        addBlock(Edge, 0, 0.04f, Style::Lighter(shell::LootBoxColorOf(place.metal), -0.4f));
        addBlock(place.height - Edge, Edge, 0, {0.20f, 0.24f, 0.31f});
        if (i < best.size()) {
            const bool hasLost =
                (i == 0 || isTied) && !best[i].HasWon; // players in first place only celebrate if they have won
            AddPlayer(step, best[i].Profile, best[i].WeaponInstance.get(), hasLost ? places[1].pose : place.pose);
        }
    }
}

void Podium::BuildLocalPlayer(SceneObject& object, match::ERoundResult result) const {
    using enum match::ERoundResult;
    const core::EntityId self = _localPlayer.EntityId();
    // Without a profile nothing is built, not even the plinth.
    if (const players::Profile* profile = _profiles.TryGet(self)) {
        const weapons::Weapon* held = _weapons.TryGet(self);
        AddPlinth(object);
        AddPlayer(object, *profile, held ? held->WeaponInstance.get() : nullptr,
                  result == Win    ? "First"
                  : result == Draw ? "Second"
                                   : "Third");
    }
}

void Podium::AddPlayer(SceneObject& step, const players::Profile& profile, const inventory::WeaponInstance* weapon,
                       const char* pose) const {
    SceneObject& soldier = step.AddChild("Player");
    BuildSoldier(soldier, _colors.GetPlayerColor(profile.EntityId), Detail::Close, profile.Skin.ToText());
    // The animations must be set before Posing is added, because it plays a pose from them by name
    // once it is enabled.
    soldier.Get<Animator>().SetAnimations(AnimationSet::Load("Podium"));
    const char* held = !weapon || inventory::IsMeleeOrFists(weapon)     ? "WithoutGun"
                       : weapon->Type == inventory::EWeaponType::Pistol ? "WithPistol"
                                                                        : "";
    // First place with a pistol gives "FirstWithPistol". Other guns add nothing, which leaves
    // "First".
    soldier.Add<Posing>(std::string(pose) + held);
    // A melee weapon is still shown in the hand, although its pose is the one without a gun. Only
    // fists add no model.
    if (weapon && !inventory::IsFists(weapon)) {
        // The soldier built above must contain an object named "Grip".
        SceneObject& model = soldier.FindInChildren("Grip")->AddChild("Weapon");
        BuildWeapon(model, weapon->ItemId.ToText(), Detail::Close);
        _attachmentViews.ApplyAttachments(model, weapon->Attachments);
    }
}

} // namespace menu
