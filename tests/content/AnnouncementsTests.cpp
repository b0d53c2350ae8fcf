/*
 * Checks the table of announcements: each row needs a text and an icon that exist, and for each
 * sampled share of damage exactly one assist row must apply.
 */
#include "content/Announcements.h"
#include "core/text/Languages.h"
#include "platform/drawing/flat/Icons.h"

#include <gtest/gtest.h>

#include <algorithm>

namespace content {

TEST(Announcements, HaveTextAndAnIcon) {
    for (const battle::AnnouncementDefinition& row : Announcements().Definitions) {
        const std::string key = "Windows/" + row.TranslationKey;
        // A text that equals its own key counts as untranslated.
        EXPECT_NE(core::LocalisedText(key).ToText(), key);
        EXPECT_NE(platform::Icon::Find(row.IconSprite), nullptr) << row.TranslationKey;
    }
}

TEST(Announcements, CoverEveryAssistExactlyOnce) {
    // Both ends of a row's range are inclusive, so two rows that share the bound 0.5 would count
    // twice there. The sample 0.4995 finds a gap, such as one between 0.499 and 0.5.
    for (const float share : {0.0f, 0.4995f, 0.5f, 1.0f}) {
        EXPECT_EQ(std::ranges::count_if(Announcements().Definitions,
                                        [=](const battle::AnnouncementDefinition& row) {
                                            return row.ControllerKind ==
                                                       battle::EAnnouncementControllerKind::PlayerAssists &&
                                                   row.FromAssistsDamagePercent <= share &&
                                                   share <= row.ToAssistsDamagePercent;
                                        }),
                  1)
            << share;
    }
}

} // namespace content
