#include "menu/arsenal/ArsenalInstaller.h"

namespace menu {

void ArsenalInstaller::InstallBindings() {}

} // namespace menu
