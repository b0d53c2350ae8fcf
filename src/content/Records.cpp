#include "content/Records.h"

#include "content/Arena.h"
#include "content/Layers.h"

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

core::SceneInfoDatabaseAssets SceneInfos() {
    using core::EScene;
    core::SceneInfoDatabaseAssets assets;
    // The modes that play the arena know it by scene numbers of their own.
    for (const EScene scene : {EScene::GunfightDay, EScene::DeathmatchDay, EScene::Domination01, EScene::Tutorial01,
                               EScene::SoloDeathmatchDay}) {
        assets.SceneInfos.push_back({scene, Arena::WaterLevel, 0, Arena::HighestHeight});
        assets.SceneLoadingInfos.push_back({scene, "Battle", Arena::Name});
    }
    return assets;
}

match::GameSettings GameSettings() {
    match::GameSettings settings;
    // Lifts a body of the common weight with twice its weight pulling down.
    settings._playerRigidbodySettings.JetpackPower = 50;
    settings._gliding.FallingVerticalLookRatio = core::CustomCurve::EaseInOut(0, 0, 1, 1);
    return settings;
}

} // namespace content
