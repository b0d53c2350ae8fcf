/*
 * Registers the metrics record, client and controller, then the analytics services, whose
 * controller depends on the kind of build.
 */
#include "shell/reports/ReportsInstaller.h"

#include "core/installers/Records.h"
#include "shell/reports/DefaultAnalyticsFiller.h"
#include "storage/GameAnalytics.h"
#include "storage/Metrics.h"

namespace shell {

void ReportsInstaller::InstallBindings() {
    core::Container& container = Container();
    core::BindRecord<storage::MetricsConfig>(container);
    container.Bind<storage::FileMetricsClient>();
    container.Bind<storage::MetricsController>();
    container.Bind<DefaultAnalyticsFiller>();
    container.Bind<storage::GameAnalytics>();
    // A plain if, so both controllers must compile in either kind of build, though just one of
    // them is bound.
    if (storage::IsDebugBuild()) {
        container.Bind<storage::DebugAnalyticsController>().AndSelf();
    } else {
        container.Bind<storage::AnalyticsController>();
    }
}

} // namespace shell
