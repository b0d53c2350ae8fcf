#include "menu/shop/ShopInstaller.h"

namespace menu {

void ShopInstaller::InstallBindings() {}

} // namespace menu
