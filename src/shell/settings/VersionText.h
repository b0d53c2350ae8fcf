#pragma once

#include "core/text/LocalisedText.h"
#include "match/ABTestConfig.h"

/// Version texts for testers and player support. They include the commit, or the store's version code if the commit is
/// unknown, to distinguish builds of the same version.
namespace shell::VersionCodeHelper {

/// "1.2.3"
std::string GetVersion();
/// "v. 1.2.3 (45)"
std::string GetVersionInfo(const match::ABTestSettings& settings);
/// "Version 1.2.3 (45)"
core::LocalisedText GetVersionPretty(const match::ABTestSettings& settings);

} // namespace shell::VersionCodeHelper
