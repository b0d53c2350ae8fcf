#pragma once

#include "core/text/LocalisedText.h"
#include "match/ABTestConfig.h"

/// Version texts for testers and player support. To distinguish builds of the same version, the build is the commit, or
/// the store's version code if the commit is unknown.
namespace shell::VersionCodeHelper {

/// Returns the game's version, e.g. "1.2.3".
std::string GetVersion();
/// Returns the version and build: "v. 1.2.3 (45)".
std::string GetVersionInfo(const match::ABTestSettings& settings);
/// Returns the version and build in the player's language: "Version 1.2.3 (45)".
core::LocalisedText GetVersionPretty(const match::ABTestSettings& settings);

} // namespace shell::VersionCodeHelper
