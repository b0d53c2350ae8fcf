#include "physics/PhysInstaller.h"

#include "core/config/IConfigReader.h"
#include "core/math/LayerMaskApi.h"
#include "physics/PhysCreator.h"
#include "physics/PhysEngine.h"
#include "physics/scene/PhysSceneHelper.h"

namespace physics {

void RawPhysInitializationInstaller::InstallBindings() {
    core::Container& container = Container();
    const auto& reader = container.Get<core::IConfigReader>();

    auto settings = std::make_unique<RawPhysSettings>(reader.GetData<RawPhysSettings>());
    settings->Initialize();
    container.BindInstance(std::move(settings));
    core::LayerMaskApi::Initialize(reader);

    container.Bind<core::EntitiesContext>();
    container.Bind<TransformDatabase>();
    container.Bind<PhysEngine>().AndSelf().Eager();
    container
        .BindFactory<PhysWorldBullet>(
            [](core::Container& c) -> PhysWorldBullet& { return c.Get<PhysEngine>().World(); })
        .As<IPhysWorld>(); // not as IDisposable, because PhysEngine disposes it
    container.BindFactory<IPhysAPI>([](core::Container& c) -> IPhysAPI& { return c.Get<IPhysWorld>().PhysAPI(); })
        .OnlySelf();
    container.Bind<PhysSpawner>();
    container.Bind<PhysSceneHelper>().Eager();
    container.Bind<PhysCreator>();
}

} // namespace physics
