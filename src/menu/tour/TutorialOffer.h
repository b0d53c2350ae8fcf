#pragma once

#include "game/modes/GameModeEvents.h"
#include "menu/online/MatchLauncher.h"
#include "meta/Hints.h"
#include "meta/Stored.h"
#include "storage/Statistics.h"

namespace menu {

/// Offers the tutorial to players who skipped it to join an online match. It asks once, after their return to the main
/// window.
class TutorialOffer final : public core::Implements<core::IUpdatable> {
public:
    TutorialOffer(meta::Stored<meta::PlayerTutorialData>& tutorial, const storage::IStatistics& statistics,
                  const MatchLauncher& matches, shell::WindowsController& windows, game::IGameModeSwitcher& switcher)
        : _tutorial(tutorial), _statistics(statistics), _matches(matches), _windows(windows), _switcher(switcher) {}

    /// Whether the offer is due. While it is, the main window shows neither new content nor the daily reward.
    bool IsDue() const {
        return _tutorial.Get().IsPutOff && !_matches.IsDue() && storage::GetPlayerRounds(_statistics) > 0;
    }
    void Update(float deltaTime) override;

private:
    meta::Stored<meta::PlayerTutorialData>& _tutorial;
    const storage::IStatistics& _statistics;
    const MatchLauncher& _matches;
    shell::WindowsController& _windows;
    game::IGameModeSwitcher& _switcher;
};

} // namespace menu
