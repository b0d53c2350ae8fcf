#include "content/Records.h"

#include "content/GameModes.h"
#include "content/maps/Layers.h"
#include "content/maps/Maps.h"
#include "inventory/ItemsConst.h"

#include <algorithm>

namespace content {

core::LayerMasksSettings LayerMasks() {
    return core::LayerMasksSettings::Of({{Layer::Default, "Default"},
                                         {Layer::IgnoreRaycast, "Ignore Raycast"},
                                         {Layer::Player, "Player"},
                                         {Layer::Obstacle, "Obstacle"},
                                         {Layer::InvisibleObstacle, "Invisible Obstacle"},
                                         {Layer::BodyHitboxes, "Body Hitboxes"},
                                         {Layer::Interactable, "Interactable"},
                                         {Layer::ServerColliders, "ServerColliders"}});
}

game::SceneInfoDatabaseAssets SceneInfos() {
    game::SceneInfoDatabaseAssets assets;
    for (const Map& map : Maps()) {
        for (const auto& [mode, scene] : map.Scenes) {
            assets.SceneInfos.push_back({scene, map.WaterLevel, 0, map.HighestHeight});
            assets.SceneLoadingInfos.push_back({scene, "Battle", map.Name});
            auto info = std::ranges::find(assets.GameModeInfo, mode, &game::GameModeInfo::GameMode);
            if (info == assets.GameModeInfo.end()) {
                info = assets.GameModeInfo.insert(info, {.GameMode = mode});
            }
            info->Scenes.push_back(scene);
        }
    }
    assets.SceneLoadingInfos.push_back({game::EScene::Menu2D, "Menu", "Showroom"});
    assets.GameModeInfo.push_back({.GameMode = game::EGameMode::Menu2D, .Scenes = {game::EScene::Menu2D}});
    return assets;
}

match::GameSettings GameSettings() {
    match::GameSettings settings;
    // Enough to lift players off the ground, although they fall with twice the normal gravity.
    settings._playerRigidbodySettings.JetpackPower = 50;
    // Players only run faster than MaxAirSpeed thanks to abilities and perks.
    settings._playerRigidbodySettings.MaxPlaneSpeed = 11;
    // A squared speed. Players stop soon after releasing the keys, instead of sliding as if on ice.
    settings._playerRigidbodySettings.SlidingStopSpeed = 9;
    // The probe for the ground is slightly thinner than the body. Otherwise it would mistake a wall that the player
    // touches for ground.
    settings._playerRigidbodySettings.ShellOffset = 0.1f;
    settings._armsSettings.Sheating = 0.35f;
    settings._armsSettings.PauseBeforeInspecting = 40;
    settings._weaponsSettings.RocketLauncherBulletTemplate = "Bullet.Rocket";
    // Every shot strays by the full angle, so with a higher limit, well-aimed shots would miss.
    settings._weaponsSettings.RecoilLimit = 3;
    settings._weaponsSettings.AccuracyAimingModifier = 0.5f;
    settings._recoilSettings.RecoilReturnPower = 5; // returns the view more slowly than automatic guns raise it
    settings._gliding.FallingSpeed = 14;
    settings._gliding.PreventFallingRatio = 0.25f;
    settings._gliding.GlideSpeed = 3; // so that players who don't steer land close to where they jumped
    settings._gliding.GlideAcceleration = 9;
    settings._gliding.GlideDeceleration = 3;
    settings._gliding.RotateAngle = 300; // together with the damping, this lets players turn as fast as on foot
    settings._gliding.HorizontalDamping = 0.95f;
    settings._gliding.FallingVerticalLookRatio = core::CustomCurve::EaseInOut(0, 0, 1, 1);
    settings._networkSettings.LocalPlayerPrediction = true; // so that players' own movement doesn't wait for the server
    // The game makes one attempt fewer than this, at least five seconds apart, before it asks the player whether to
    // reconnect. It therefore recovers from outages of up to 50 seconds without asking.
    settings._networkSettings.ReconnectAttempts = 12;
    settings._gameModesConfig = GameModes();
    settings._startingSceneSettings = {game::EGameMode::Menu2D, game::EScene::Menu2D};
    settings._gunfightBombsSetting = {
        .BombCount = 3, .ItemId = inventory::ItemsConst::BombExplosive, .Template = "Bomb"};
    return settings;
}

players::CharacterModelDatabaseAssets CharacterModels() {
    players::CharacterModelDatabaseAssets assets;
    players::CharacterModel& model = assets.Characters.emplace_back();
    model.HealthMaximum = 100;
    model.AsideMovementSpeed = 55; // faster than backwards, so that dodging pays off
    model.HealthRegeneration = 1;  // points per second, even in a fight; the Recuperation perk only heals after a pause
    model.StaminaMaximum = 100;
    model.StaminaRegeneration = 10;
    return assets;
}

} // namespace content
