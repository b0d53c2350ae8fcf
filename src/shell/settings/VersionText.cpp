/*
 * Builds the version texts from the compiled-in version. Both longer texts take the build from
 * CodeOf, so they agree on it.
 */
#include "shell/settings/VersionText.h"

#include "core/config/ProgramCommit.h"
#include "core/text/Format.h"

namespace shell {

static constexpr const char* Version = FRACAS_VERSION;

static const std::string& CodeOf(const match::ABTestSettings& settings) {
    return core::ProgramCommit().empty() ? settings.VersionCode : core::ProgramCommit();
}

std::string VersionCodeHelper::GetVersion() {
    return Version;
}

std::string VersionCodeHelper::GetVersionInfo(const match::ABTestSettings& settings) {
    return core::Format("v. {0} ({1})", Version, CodeOf(settings));
}

core::LocalisedText VersionCodeHelper::GetVersionPretty(const match::ABTestSettings& settings) {
    // Returns a text key with named values, not a finished string; the words around the values
    // come from the translation.
    return {"Windows/Settings.Version", {{"version", core::Plain(Version)}, {"code", CodeOf(settings)}}};
}

} // namespace shell
