#include "gallery/LoadingPage.h"

#include "battle/players/animation/AnimatorViews.h"
#include "battle/weapons/WeaponModels.h"
#include "gallery/Yard.h"
#include "platform/animation/Soldier.h"
#include "platform/ui/Build.h"

namespace gallery {

using namespace platform;

namespace {

struct Gun {
    const char* weapon;
    int layer; // of its motions
    float seconds;
};

constexpr Gun Guns[] = {{"Weapon.Spearhead", 1, 2.2f}, {"Weapon.FX200", 2, 1.4f},     {"Weapon.A45", 2, 1.8f},
                        {"Weapon.Strip", 3, 0.5f},     {"Weapon.HeavyRain", 1, 4.8f}, {"Weapon.Cavalier", 1, 3.2f}};

core::Routine Load(battle::HandsAnimatorView& hands, float seconds) {
    constexpr float Shells = 1.8f; // where they go in one by one
    for (;;) {
        co_await core::Seconds(0.5f);
        hands.StartReload(1);
        co_await core::Seconds(seconds < 1 ? seconds + Shells : seconds);
        hands.StopReload(1);
        co_await core::Seconds(0.5f);
    }
}

/// Keeps what plays the arms as long as these are there.
struct Loader final : Component {
    std::unique_ptr<battle::HandsAnimatorView> hands;
};

void AddArms(Host& host, Camera& camera, const battle::WeaponTemplates& weapons, const Gun& gun) {
    SceneObject& arms = camera.Object().AddChild("Arms");
    BuildArms(arms, {0.16f, 0.46f, 0.93f});
    arms.Add<battle::FPSCharacterIK>();
    SceneObject& weapon = host.Templates().Create(
        weapons.NameOf(inventory::ItemId(gun.weapon), weapons::EArmsType::Fps), *arms.FindBelow("Grip"));
    arms.Get<battle::FPSCharacterIK>().WeaponIKInfo = weapon.Get<battle::PlayerWeaponView>().IKInfo();
    Loader& loader = arms.Add<Loader>();
    loader.hands = std::make_unique<battle::HandsAnimatorView>(arms);
    loader.hands->SetCurrentWeapon(weapon, gun.seconds);
    loader.hands->SetLayer(gun.layer);
    host.Scheduler().Start(arms.ActiveLifetime(), Load(*loader.hands, gun.seconds));
}

} // namespace

void BuildLoading(Host& host) {
    constexpr Vector2 FilmSize{400, 300};
    constexpr float Apart = 60; // metres: no film shows another's arms
    AddYard(host.Tree());
    const battle::WeaponTemplates weapons(host);
    Stack& rows = AddStack(AddCanvas(host.Tree(), host.Interface()), Placement::Middle({3 * FilmSize.x + 40, 0}),
                           Direction::Down, 16);
    Stack* row = nullptr;
    for (size_t i = 0; i < std::size(Guns); ++i) {
        SceneObject& eye = host.Tree().Add("Eye");
        eye.SetPosition({Apart * static_cast<float>(i + 1), 1.6f, 0});
        Camera& camera = eye.Add<Camera>();
        camera.fieldOfView = 60;
        camera.target = std::make_shared<Texture>(
            Texture{static_cast<int>(FilmSize.x), static_cast<int>(FilmSize.y), Texture::Kind::Camera});
        AddArms(host, camera, weapons, Guns[i]);
        if (i % 3 == 0) {
            row = &AddStack(rows, Placement::Top(FilmSize.y), Direction::Right, 16);
        }
        AddImage(*row, Placement::Middle(FilmSize), Sprite::Of(camera.target), Color{});
    }
}

} // namespace gallery
