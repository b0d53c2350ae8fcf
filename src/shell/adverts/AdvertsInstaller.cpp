/*
 * Registers the services for web documents and for the promotional video, including the provider
 * that offers it for a reward.
 */
#include "shell/adverts/AdvertsInstaller.h"

#include "core/installers/Records.h"
#include "shell/adverts/RewardedAdvertiseProvider.h"

namespace shell {

void AdvertsInstaller::InstallBindings() {
    core::Container& container = Container();
    core::BindRecord<ExternalDataConfig>(container);
    container.Bind<WebDataLoader>();
    container.Bind<ExternalStringStorage>();
    container.Bind<ExternalTextureStorage>();
    container.Bind<ExternalDataProvider>();
    container.Bind<ExternalConfigProvider>();
    core::BindRecord<PromotionalVideoConfig>(container);
    // View() isn't part of IBuiltinVideoAd, so its callers need the class itself besides the
    // interface.
    container.Bind<BuiltinVideoAdController>().AndSelf();
    container.Bind<RewardedAdvertiseProvider>();
}

} // namespace shell
