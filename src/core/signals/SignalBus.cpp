/*
 * Throws the errors of the signal bus templates, which pass in the signal's type name. These
 * functions must not return: Declared dereferences its pointer right after the null check, so
 * returning would let it use null.
 */
#include "core/signals/SignalBus.h"

#include "core/Errors.h"
#include "core/text/Format.h"

namespace core::detail {

void ThrowUndeclaredSignal(const std::string& signal) {
    throw InvalidOperationError(Format("Fired undeclared signal '{0}'!", signal));
}

void ThrowSubscribedTwice(const std::string& signal) {
    throw InvalidOperationError(Format("The same callback was subscribed twice to the signal '{0}'.", signal));
}

void ThrowNotSubscribed(const std::string& signal) {
    throw InvalidOperationError(Format("Called unsubscribe for signal '{0}' but could not find corresponding "
                                       "subscribe. If this is intentional, call TryUnsubscribe instead.",
                                       signal));
}

} // namespace core::detail
