#pragma once

namespace core {

/// Heeds Ctrl-C, a closed terminal, the end of a desktop's session and `kill`: from now on they only ask the program to
/// end, which may have something to keep, and somebody to say farewell to. A second Ctrl-C ends it at once.
void HandleShutdownSignals();
/// Lets all these end the program at once again, as before it heeded them: for who waits where nobody asks it.
void ResetShutdownSignals();
/// Whether somebody has asked the program to end. From any thread.
bool IsShutdownRequested();
/// Ends the program as its last deed: the shell learns of a Ctrl-C, or its script would go on.
void ReraiseShutdownSignal();

} // namespace core
