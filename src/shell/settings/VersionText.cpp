#include "shell/settings/VersionText.h"

#include "core/text/Format.h"

namespace shell {

static constexpr const char* Version = FRACAS_VERSION;

std::string VersionCodeHelper::GetVersion() {
    return Version;
}

std::string VersionCodeHelper::GetVersionInfo(const match::ABTestSettings& settings) {
    return core::Format("v. {0} ({1})", Version, settings.VersionCode);
}

core::Words VersionCodeHelper::GetVersionPretty(const match::ABTestSettings& settings) {
    return {"Windows/Settings.Version", {{"version", core::Plain(Version)}, {"code", settings.VersionCode}}};
}

} // namespace shell
