#pragma once

#include "meta/levels/LevelController.h"
#include "meta/levels/UnlockedContent.h"
#include "meta/results/Experience.h"

namespace content {

/// What each level takes and gives.
meta::LevelModelsDatabaseAsset Levels();
meta::LockedContentConfig LockedContent();
/// What deeds in a match are worth.
meta::SourceExperienceDatabaseAsset Experience();

} // namespace content
