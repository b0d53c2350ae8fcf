#pragma once

namespace app {

/// Returns the commit that this program was built from, e.g. "b7242f97", with "-dirty" appended if files had been
/// changed. Returns an empty string if the program wasn't built from a checkout.
const char* Commit();

} // namespace app
