#include "content/Announcements.h"
#include "core/text/Languages.h"
#include "platform/drawing/flat/Icons.h"

#include <gtest/gtest.h>

namespace content {

TEST(Announcements, HaveWordsAndAnIcon) {
    for (const battle::AnnouncementDefinition& row : Announcements().Definitions) {
        const std::string key = "Windows/" + row.TranslationKey;
        EXPECT_NE(core::Words(key).ToText(), key);
        EXPECT_NE(platform::Icon::Find(row.IconSprite), nullptr) << row.TranslationKey;
    }
}

} // namespace content
