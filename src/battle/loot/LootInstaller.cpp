/*
 * Binds the classes that display loot, together with the UI controls and the settings record they
 * use; only the templates are marked as eager.
 */
#include "battle/loot/LootInstaller.h"

#include "battle/loot/LootHighlights.h"
#include "battle/loot/LootViews.h"
#include "core/installers/Records.h"

namespace battle {

void LootInstaller::InstallBindings() {
    core::Container& container = Container();
    container.Bind<UiControls>();
    container.Bind<LootTemplates>().Eager();
    container.Bind<LootViews>();
    core::BindRecord<LootClientSettings>(container);
    container.Bind<LootHighlights>();
    container.Bind<PlayerItemPickHandler>();
}

} // namespace battle
