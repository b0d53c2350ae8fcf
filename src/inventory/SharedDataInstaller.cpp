#include "inventory/SharedDataInstaller.h"

#include "core/config/IConfigReader.h"
#include "inventory/PassiveAbilities.h"
#include "players/character/CharacterModelDatabase.h"

namespace inventory {

namespace {

/// A record of the default category, read when it is first asked for.
template <class T>
void BindRecord(core::Container& container) {
    container.BindMade<T>([](core::Container& c) {
        return std::make_unique<T>(c.Get<core::IConfigReader>().template GetData<T>(T::ConfigName));
    });
}

} // namespace

void RawSharedDataInstaller::InstallBindings() {
    BindRecord<SharedData>(Container());
    Container().Bind<PassiveAbilityItemsDatabase>();
    Container().BindMade<players::AuraParametersProvider>([](core::Container& c) -> players::AuraParametersProvider& {
        return c.Get<SharedData>().AuraParametersProvider;
    });
    Container().Bind<players::AurasParametersDatabase>();

    BindRecord<players::CharacterModelDatabaseAssets>(Container());
    Container().Bind<players::CharacterModelDatabase>();
}

} // namespace inventory
