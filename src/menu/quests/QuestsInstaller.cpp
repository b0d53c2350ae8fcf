#include "menu/quests/QuestsInstaller.h"

namespace menu {

void QuestsInstaller::InstallBindings() {}

} // namespace menu
