/*
 * Registers the classes that prepare, send and receive reports in the container.
 */
#include "reports/device/ReportsInstaller.h"

#include "core/installers/Records.h"
#include "reports/GameAnalytics.h"
#include "reports/Metrics.h"
#include "reports/device/DefaultAnalyticsFiller.h"

namespace reports {

void ReportsInstaller::InstallBindings() {
    core::Container& container = Container();
    core::BindRecord<reports::MetricsConfig>(container);
    // Serves as the IMetricsClient of MetricsController; another receiver would be bound here
    // instead.
    container.Bind<reports::FileMetricsClient>();
    container.Bind<reports::MetricsController>();
    container.Bind<DefaultAnalyticsFiller>();
    container.Bind<reports::GameAnalytics>();
    // Just one of the two controllers is bound, depending on the kind of build.
    if (reports::IsDebugBuild()) {
        container.Bind<reports::DebugAnalyticsController>().AndSelf();
    } else {
        container.Bind<reports::AnalyticsController>();
    }
}

} // namespace reports
