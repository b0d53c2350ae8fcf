/*
 * Ends at once with exit code 0, without starting anything.
 */
#include "core/logging/Logger.h"

int main() {
    return 0;
}
