#pragma once

#include "shell/notifications/NotificationPlan.h"

namespace content {

/// Returns the notifications that bring players back to the game.
shell::NotificationConfig Reminders();

} // namespace content
