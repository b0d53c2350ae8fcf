#include "match/host/HostInstaller.h"

#include "match/WeaponHandling.h"
#include "players/bodies/HitBoxes.h"

namespace match {

void RawHostInstaller::InstallBindings() {
    core::Container& container = Container();
    container.Bind<players::HitBoxesDriver>();
    container.Bind<WeaponHandling>();
}

} // namespace match
