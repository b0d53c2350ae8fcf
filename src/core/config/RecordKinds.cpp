/*
 * Keeps the registry in a function-local static, so that registrations during static
 * initialisation find it already constructed.
 */
#include "core/config/RecordKinds.h"

namespace core {

std::vector<RecordKind>& RecordKinds() {
    static std::vector<RecordKind> kinds;
    return kinds;
}

} // namespace core
