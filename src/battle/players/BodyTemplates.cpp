/*
 * Builds the scene objects for soldiers' bodies and first-person arms, and attaches other objects
 * to them. The constructor registers one factory for each kind of template with the asset catalog;
 * BodyOf and ArmsOf then load the asset of a skin and return the name under which it is found. The
 * points that BuildBody collects are the ones that Attach and GetTransform look up later.
 */
#include "battle/players/BodyTemplates.h"

#include "battle/abilities/VfxTemplates.h"
#include "core/logging/Logger.h"
#include "core/text/EnumName.h"
#include "inventory/ItemsConst.h"
#include "platform/animation/Soldier.h"

namespace battle {

using platform::SceneObject;

void PlayerAttachPointsView::Attach(SceneObject& target, EAttachPointKeys key, bool isPutToZero) {
    SceneObject* point = GetTransform(key);
    if (!point) {
        core::Logger::LogError("Attach point '{0}' not found on body '{1}'!", key, Object().Name());
        return;
    }
    target.SetParent(point, platform::KeepPose::Local);
    // Without this, the target keeps its local offset, which now counts from the attachment point.
    if (isPutToZero) {
        target.SetLocalPosition({});
        target.SetLocalRotation({});
        target.SetLocalScale({1, 1, 1});
    }
}

/// Adds the battery that is held in the left hand while charging armour.
static SceneObject& AddBattery(const SceneObject& figure, platform::Detail detail) {
    constexpr float Size = 0.6f; // relative to a battery on the ground
    SceneObject& battery = figure.FindInChildren("LeftHand")->AddChild(BodyTemplates::Battery);
    platform::BuildWeapon(battery, inventory::ItemsConst::Battery.ToText(), detail);
    battery.SetLocalPosition({0.05f, 0.05f, 0.04f});
    battery.SetLocalScale({Size, Size, Size});
    // Starts hidden. BodyViewActivator hides the one on the body again whenever it switches that
    // body on or off.
    battery.SetActive(false);
    return battery;
}

static void BuildBody(SceneObject& body, const players::SkinId& skin, const core::Vector3& eyes) {
    SceneObject& figure = body.AddChild(BodyTemplates::Figure);
    // Must run before the searches below, because the new figure has no hands, chest or head until
    // then.
    platform::BuildSoldier(figure, {}, platform::Detail::Far, skin.ToText());
    SceneObject& camera = figure.AddChild("Eyes");
    camera.SetLocalPosition(eyes);
    SceneObject& chest = *figure.FindInChildren("Chest");
    // The order must match EAttachPointKeys, because GetTransform uses the key as an index:
    // OwnArms is WeaponFps at 0, and the battery is Battery at 7.
    body.Add<PlayerAttachPointsView>(PlayerAttachPointsView::Points{
        &camera.AddChild("OwnArms"), figure.FindInChildren("Grip"), &camera, &figure.AddChild("Airdrop"),
        figure.FindInChildren("Head"), &chest, &camera.AddChild("Shake"), &AddBattery(figure, platform::Detail::Far)});
    AddJetpackEffects(chest);
    body.Add<PlayerIdView>();
}

BodyTemplates::BodyTemplates(shell::AssetCatalog& catalog, shell::ResourcesProvider& resources,
                             const players::BodySettings& settings)
    : _resources(resources) {
    using platform::Template;
    // The eye position and the skin are copied into the functions, because these run after the
    // constructor's arguments may be gone.
    catalog.Register<Template>("Body", [eyes = settings.CameraOffset](const std::string& skin) -> Template {
        return [=](SceneObject& body) { BuildBody(body, players::SkinId(skin), eyes); };
    });
    catalog.Register<Template>("Arms", [](const std::string&) -> Template {
        return [](SceneObject& arms) {
            platform::BuildArms(arms, {});
            AddBattery(arms, platform::Detail::Close);
        };
    });
}

std::string BodyTemplates::BodyOf(const players::SkinId& skin) const {
    const std::string& name = skin.ToText();
    _resources.LoadAsset(name, "Body/" + name);
    return name;
}

std::string BodyTemplates::ArmsOf(const players::SkinId& skin) const {
    // The prefix keeps the arms apart from the body of the same skin, which uses the plain skin
    // name.
    const std::string name = "Arms." + skin.ToText();
    _resources.LoadAsset(name, "Arms/" + skin.ToText());
    return name;
}

} // namespace battle
