#include "battle/installers/SharedInstaller.h"

#include "battle/cameras/CamerasInstaller.h"
#include "core/engine/EngineMediatorsInstaller.h"

namespace battle {

void SharedInstaller::InstallBindings() {
    core::Container& container = Container();
    core::RawInstaller::Install<CamerasInstaller>(container); // before all that is shown where the picture shows it
    core::RawInstaller::Install<core::EngineMediatorsInstaller>(container);
    core::RawInstaller::Install<VisionInstaller>(container);
}

} // namespace battle
