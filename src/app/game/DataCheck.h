#pragma once

namespace app {

/// An error that tells all that is wrong in what designers have written. What the game can do without is only logged.
void CheckData();

} // namespace app
