#include "battle/cameras/CamerasInstaller.h"

#include "battle/cameras/CameraSwitchController.h"
#include "battle/cameras/DeathCameras.h"
#include "battle/cameras/LocalPlayerCameras.h"
#include "battle/cameras/PostProcessing.h"
#include "battle/players/CameraVision.h"
#include "core/config/IConfigReader.h"

namespace battle {

/// Of the folder "Cameras", whose files are written by hand.
template <class T>
static void BindRecord(core::Container& container) {
    container.BindMade<T>([](core::Container& c) {
        return std::make_unique<T>(c.Get<core::IConfigReader>().GetData<T>(T::ConfigName, "Cameras"));
    });
}

// The order is behaviour: it is the order of every list of listeners.
void CamerasInstaller::InstallBindings() {
    core::Container& container = Container();
    BindRecord<CameraLenses>(container);
    BindRecord<CameraBlendConfig>(container);
    BindRecord<AimCameraConfig>(container);
    BindRecord<ShakeCameraItemsDatabaseAssets>(container);
    BindRecord<PostProcessingSettings>(container);
    container.Bind<DeathCameraSettings>();

    container.Bind<MainCamera>().AndSelf().AtOnce();
    container.Bind<CamerasDatabase>();
    container.Bind<CameraSwitchController>();
    container.Bind<RespawnCameraController>();
    container.Bind<KillCameraController>().AndSelf();
    container.Bind<RigCameraBlendController>();
    container.Bind<FpsCameraController>().AndSelf();
    container.Bind<TpsCameraController>().AndSelf();
    container.Bind<SniperCameraController>().AndSelf();
    container.Bind<AimCameraController>().AndSelf();
    container.Bind<TacticalAimCameraController>().AndSelf();
    container.Bind<AirdropCameraController>().AndSelf();
    container.Bind<CameraSignalBus>();
    container.Bind<CameraChangedSignalHandler>().AtOnce();
    container.Bind<RigShakeCameraController>().AndSelf();
    container.Bind<PostProcessingController>();

    container.Bind<CameraLinker>();
    container.Bind<PlayerShootCameraShake>();
    container.Bind<WeaponAimingHandler>();
    container.Bind<LocalPlayerCameraSwitcher>();
    container.Bind<LocalPlayerCameraRotationController>();
}

void VisionInstaller::InstallBindings() {
    core::Container& container = Container();
    container.Bind<UiSettings>();
    container.Bind<LocalPlayerCameraVisionController>();
    container.Bind<LocalPlayerCameraVisionHelper>();
    container.Bind<LocalPlayerCameraVisibilityProvider>();
    container.Bind<PlayerCameraVisibilityChangedHandler>().AtOnce();
}

} // namespace battle
