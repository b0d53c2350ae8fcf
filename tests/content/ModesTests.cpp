#include "battle/announcements/Announcements.h"
#include "battle/modes/ModeInstaller.h"
#include "content/Announcements.h"
#include "content/Bots.h"
#include "content/GameModes.h"
#include "content/Looks.h"
#include "content/maps/Maps.h"
#include "core/text/Languages.h"
#include "match/GameModeHelper.h"

#include <gtest/gtest.h>

namespace content {

TEST(Modes, HaveTheirRowsInAllTables) {
    match::GameModesConfig settings = GameModes();
    const auto models = BotModels();
    const auto icons = Icons();
    const auto announcements = Announcements();
    const core::Languages& words = core::Languages::Shared();
    for (const match::OfferedMode& mode : match::GameModeHelper::GetActualModes()) {
        const std::string name = core::ToText(mode.Mode);
        const std::string subMode = "GameSubMode." + core::ToText(mode.SubMode);
        SCOPED_TRACE(name);
        EXPECT_TRUE(settings.GetGameSubModeSettings(mode.Mode, mode.SubMode))
            << "lacks settings in content/GameModes.cpp";
        EXPECT_TRUE(std::ranges::any_of(Maps(), [&](const Map& map) {
            return std::ranges::any_of(map.Scenes, [&](const auto& scene) { return scene.first == mode.Mode; });
        })) << "is played nowhere in content/maps/Maps.cpp";
        EXPECT_EQ(std::ranges::count(models.ModeSettings, mode.Mode, &bots::AiGameModeSettings::Id), 1)
            << "has no bots in content/Bots.cpp";
        EXPECT_EQ(std::ranges::count(icons.Icons, subMode, &shell::IconsListAssets::Row::Id), 1)
            << "lacks an icon in content/Looks.cpp";
        for (const std::string& key : {"GameMode." + name, "GameMode." + name + ".Goal", subMode}) {
            EXPECT_TRUE(words.Has(key)) << key << " is missing in data/Languages";
        }
        core::Container match;
        match.BindInstance(std::make_unique<players::MatchInfo>(players::MatchInfo{.GameMode = mode.Mode}));
        EXPECT_NO_THROW(core::RawInstaller::Install<battle::ModeInstaller>(match))
            << "lacks a row in battle/modes/ModeInstaller.cpp";
        EXPECT_TRUE(!mode.IsThere ||
                    std::ranges::any_of(announcements.Definitions,
                                        [&](const battle::AnnouncementDefinition& row) {
                                            return row.ControllerKind ==
                                                       battle::EAnnouncementControllerKind::GameStart &&
                                                   !row.IsForVariants && row.IsFor({.GameMode = mode.Mode});
                                        }))
            << "says nothing at its start: content/Announcements.cpp";
    }
}

} // namespace content
