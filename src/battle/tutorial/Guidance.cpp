#include "battle/tutorial/Guidance.h"

namespace battle {

void GuidanceInstaller::InstallBindings() {}

} // namespace battle
