/*
 * Walks the modes that the menu offers and checks that the content needed to play and describe
 * them exists: a row in Modes(), a map with a scene for the mode, settings for its submodes, and
 * texts. Text keys are collected while the submodes are checked and looked up together at the end.
 */
#include "content/GameModes.h"
#include "content/maps/Maps.h"
#include "core/text/Languages.h"
#include "match/GameModeHelper.h"

#include <gtest/gtest.h>

namespace content {

TEST(Modes, HaveSettingsMapsAndTextsIfTheMenuOffersThem) {
    match::GameModesConfig settings = GameModes();
    const core::Languages& words = core::Languages::Shared();
    for (const match::PlayableMode& mode : match::GameModeHelper::GetOfferedModes()) {
        const std::string name = core::ToText(mode.Mode);
        SCOPED_TRACE(name);
        const auto row = std::ranges::find(Modes(), mode.Mode, &Mode::mode);
        // This must be fatal, because the next check dereferences row. It ends the whole test, so
        // later modes stay unchecked in that run.
        ASSERT_NE(row, Modes().end()) << "lacks a row in Modes of content/GameModes.cpp";
        EXPECT_TRUE(!mode.IsAvailable || !row->starts.empty())
            << "lacks an announcement for its start: content/GameModes.cpp";
        EXPECT_TRUE(std::ranges::any_of(Maps(), [&](const Map& map) {
            return std::ranges::any_of(map.Scenes, [&](const auto& scene) { return scene.first == mode.Mode; });
        })) << "has no map in content/maps/Maps.cpp";
        // A mode X with a submode Y needs GameMode.X, GameMode.X.Goal and GameSubMode.Y, and also
        // GameSubMode.Y.Description if IsVariant accepts the pair.
        std::vector<std::string> keys{"GameMode." + name, "GameMode." + name + ".Goal"};
        for (const game::EGameSubMode variant : mode.SubModes) {
            EXPECT_TRUE(settings.GetGameSubModeSettings(mode.Mode, variant))
                << core::ToText(variant) << " lacks settings in content/GameModes.cpp";
            keys.push_back("GameSubMode." + core::ToText(variant));
            if (match::GameModeHelper::IsVariant(mode.Mode, variant)) {
                keys.push_back("GameSubMode." + core::ToText(variant) + ".Description");
            }
        }
        for (const std::string& key : keys) {
            EXPECT_TRUE(words.Has(key)) << key << " is missing from data/Languages";
        }
    }
}

} // namespace content
