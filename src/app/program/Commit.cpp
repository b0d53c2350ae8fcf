/*
 * Wraps the FRACAS_COMMIT macro, so that callers don't need its header.
 */
#include "app/program/Commit.h"

#include <FracasCommit.h>

const char* app::Commit() {
    return FRACAS_COMMIT;
}
