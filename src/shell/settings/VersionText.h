#pragma once

#include "core/text/LocalisedText.h"
#include "match/ABTestConfig.h"

/// Tells builds apart for testers and for who helps players, also when their version is the same: by the commit, or
/// else by the version's number in a store.
namespace shell::VersionCodeHelper {

/// "1.2.3"
std::string GetVersion();
/// "v. 1.2.3 (45)"
std::string GetVersionInfo(const match::ABTestSettings& settings);
/// "Version 1.2.3 (45)"
core::LocalisedText GetVersionPretty(const match::ABTestSettings& settings);

} // namespace shell::VersionCodeHelper
