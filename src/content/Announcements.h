#pragma once

#include "battle/announcements/Announcements.h"

namespace content {

battle::AnnouncementDefinitionDatabase Announcements();

} // namespace content
