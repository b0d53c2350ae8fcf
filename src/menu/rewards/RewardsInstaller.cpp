#include "menu/rewards/RewardsInstaller.h"

namespace menu {

void RewardsInstaller::InstallBindings() {}

} // namespace menu
