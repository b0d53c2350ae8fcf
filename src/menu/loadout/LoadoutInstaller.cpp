#include "menu/loadout/LoadoutInstaller.h"

namespace menu {

void LoadoutInstaller::InstallBindings() {}

} // namespace menu
