#include "match/host/HostInstaller.h"

#include "players/bodies/HitBoxes.h"

namespace match {

void RawHostInstaller::InstallBindings() {
    core::Container& container = Container();
    container.Bind<players::HitBoxesDriver>();
}

} // namespace match
