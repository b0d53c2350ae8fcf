#pragma once

#include "shell/notifications/NotificationPlan.h"

namespace content {

/// What brings players back to the game.
shell::NotificationConfig Reminders();

} // namespace content
