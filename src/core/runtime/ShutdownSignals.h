#pragma once

namespace core {

/// Handles Ctrl-C, a closed terminal, the end of the desktop session and `kill`. From now on, they only request a
/// shutdown, so that the program can save and disconnect first. A second Ctrl-C ends it at once.
void HandleShutdownSignals();
/// Lets these signals end the program at once again, for code that waits without checking for a shutdown request.
void ResetShutdownSignals();
/// Whether a signal has requested a shutdown. Thread-safe.
bool IsShutdownRequested();
/// Call this last: after a Ctrl-C, ends the program through the signal, so that the shell also stops the calling
/// script.
void ReraiseShutdownSignal();

} // namespace core
