#pragma once

namespace app {

/// The commit from which this program is built, as "b7242f97", with "-dirty" where files were changed since; empty for
/// none.
const char* Commit();

} // namespace app
