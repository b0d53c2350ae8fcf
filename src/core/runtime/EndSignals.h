#pragma once

namespace core {

/// From now on Ctrl-C, a closed terminal, the end of a desktop's session and `kill` only ask the program to end, which
/// may have something to keep, and somebody to say farewell to. A second Ctrl-C ends it at once.
void HeedEndSignals();
/// Whether one has come. From any thread.
bool IsAskedToEnd();
/// The last thing that a program does: the shell learns of a Ctrl-C, or its script would go on.
void EndAsAsked();

} // namespace core
