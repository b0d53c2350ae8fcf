/*
 * Registers the camera settings, the cameras and the controllers that react to match events with
 * the container. A second installer does the same for the services that work out what the local
 * player's camera sees. The container passes the registered objects to each other's constructors.
 */
#include "battle/cameras/CamerasInstaller.h"

#include "battle/cameras/CameraSwitchController.h"
#include "battle/cameras/DeathCameras.h"
#include "battle/cameras/LocalPlayerCameras.h"
#include "battle/cameras/PostProcessing.h"
#include "battle/cameras/Shakers.h"
#include "battle/players/CameraVision.h"
#include "core/installers/Records.h"

namespace battle {

// The order matters: listeners are called in binding order.
void CamerasInstaller::InstallBindings() {
    core::Container& container = Container();
    // These records reach the controllers below as constructor arguments;
    // `RespawnCameraController`, for example, takes `DeathCameraSettings`.
    core::BindRecord<CameraLenses>(container);
    core::BindRecord<CameraBlendConfig>(container);
    core::BindRecord<AimCameraConfig>(container);
    core::BindRecord<ShakeCameraItemsDatabaseAssets>(container);
    core::BindRecord<PostProcessingSettings>(container);
    core::BindRecord<DeathCameraSettings>(container);

    container.Bind<MainCamera>().AndSelf().Eager();
    container.Bind<CamerasDatabase>();
    container.Bind<CameraSwitchController>();
    container.Bind<RespawnCameraController>();
    // `AndSelf` makes the concrete class available too: `RespawnCameraController` asks for this
    // class, not for an interface.
    container.Bind<KillCameraController>().AndSelf();
    container.Bind<RigCameraBlendController>();
    // Camera ids must be unique, because `CamerasDatabase` throws on a duplicate. Switching to an
    // id that isn't in that database logs an error and keeps the active camera.
    container.Bind<FpsCameraController>().AndSelf();
    container.Bind<TpsCameraController>().AndSelf();
    container.Bind<SniperCameraController>().AndSelf();
    container.Bind<AimCameraController>().AndSelf();
    container.Bind<TacticalAimCameraController>().AndSelf();
    container.Bind<AirdropCameraController>().AndSelf();
    container.Bind<CameraSignalBus>();
    // Eager, because it subscribes in its constructor; if it were created later, it would miss the
    // switches before that.
    container.Bind<CameraChangedSignalHandler>().Eager();
    container.Bind<RigShakeCameraController>().AndSelf();
    container.Bind<PostProcessingController>();

    container.Bind<CameraLinker>();
    container.Bind<PlayerShootCameraShake>();
    container.Bind<StepCameraShake>();
    container.Bind<ExplosionShakeCameraHandler>();
    container.Bind<WeaponAimingHandler>();
    // Bound after `RespawnCameraController`, so at the local player's death the third-person
    // camera is already active and this class's own switch to it changes nothing.
    container.Bind<LocalPlayerCameraSwitcher>();
    container.Bind<LocalPlayerCameraRotationController>().AndSelf();
    container.Bind<NearbyPlayerFader>();
}

void VisionInstaller::InstallBindings() {
    core::Container& container = Container();
    core::BindRecord<UiSettings>(container);
    container.Bind<LocalPlayerCameraVisionController>();
    container.Bind<LocalPlayerCameraVisionHelper>();
    container.Bind<LocalPlayerCameraVisibilityProvider>();
    container.Bind<PlayerCameraVisibilityChangedHandler>().Eager();
}

} // namespace battle
