#pragma once

#include "meta/levels/LevelController.h"
#include "meta/levels/UnlockedContent.h"
#include "meta/results/Experience.h"

namespace content {

/// Returns the experience that each level requires, and its rewards.
meta::LevelModelsDatabaseAsset Levels();
meta::LockedContentConfig LockedContent();
/// Returns how much experience each achievement in a match is worth.
meta::SourceExperienceDatabaseAsset Experience();

} // namespace content
