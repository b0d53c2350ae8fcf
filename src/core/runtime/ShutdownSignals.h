#pragma once

namespace core {

/// Makes Ctrl-C, a closed terminal, the end of the desktop session and `kill` only request a shutdown, so that the
/// program can save and disconnect first. A second Ctrl-C ends it at once.
void HandleShutdownSignals();
/// Undoes HandleShutdownSignals, so that signals end the program immediately again. For code that can't check for a
/// shutdown request while it waits.
void ResetShutdownSignals();
/// Whether a signal has requested a shutdown. Thread-safe.
bool IsShutdownRequested();
/// Call this last: after a Ctrl-C, ends the program through the signal, so that the shell also stops the calling
/// script.
void ReraiseShutdownSignal();

} // namespace core
