/*
 * Checks that the translator stores the chosen language and that every name gathered from the
 * Configs folder has a key in the English language file. The configuration test collects
 * LocalisedText values from several databases and hands them to Unknown, which returns the keys
 * that are absent. Speaker supplies the settings that a Translator works on and sets the language
 * back to English when it is destroyed.
 */
#include "core/config/ConsoleConfigReader.h"
#include "core/config/DataFolder.h"
#include "core/text/Languages.h"
#include "game/scenes/SceneInfo.h"
#include "inventory/SharedData.h"
#include "inventory/items/ItemDatabases.h"
#include "shell/language/Translator.h"
#include "shell/language/TranslatorExtensions.h"

#include <gtest/gtest.h>

namespace shell {

using namespace TranslatorExtensions;

namespace {

// The translator receives the enclosing object as its settings provider, so settings must stay
// declared before it: it is then constructed earlier and destroyed later. The destructor body runs
// before the members are destroyed, so the translator can still be used there.
struct Speaker : core::Implements<IGameSettingsProvider> {
    ~Speaker() override { translator.SetLanguage("English"); }

    GameSettingsData& Data() override { return settings; }
    void Save() override {}

    GameSettingsData settings;
    Translator translator{*this, nullptr};
};

/// Returns the keys of all texts that are missing from the English language file.
std::vector<std::string> Unknown(const std::vector<core::LocalisedText>& all) {
    const auto known = core::Languages::Shared().KeysOf("English");
    std::vector<std::string> unknown;
    for (const core::LocalisedText& words : all) {
        // The binary search needs the known keys in ascending order. In an unsorted list, keys
        // that exist could be reported as missing.
        if (!std::ranges::binary_search(known, words.Key())) {
            unknown.emplace_back(words.Key());
        }
    }
    return unknown;
}

} // namespace

TEST(Translator, StoresTheChosenLanguage) {
    Speaker speaker;
    int changes = 0;
    // Destroyed before the counter and the speaker. The speaker's destructor switches from German
    // to English once more, when the counter is already gone, so the subscription must have ended
    // by then.
    core::Lifetime lifetime;
    speaker.translator.OnLanguageChange.Subscribe(lifetime, [&] { ++changes; });
    speaker.settings.SystemLanguage = "Klingon";
    speaker.translator.Initialize();
    speaker.translator.SetLanguage("English");
    EXPECT_EQ(speaker.settings.SystemLanguage, "Klingon")
        << "English was in use already, so the setting stays unchanged";
    speaker.translator.SetLanguage("German");
    // Only the switch to German counts. Initialize with an unknown language and the repeated
    // choice of English must not raise the event.
    EXPECT_EQ(changes, 1);
    EXPECT_EQ(speaker.settings.SystemLanguage, "German");
    speaker.translator.Initialize();
    EXPECT_EQ(speaker.translator.CurrentLanguage(), "German");
}

TEST(Translator, HasNamesForEverythingInMatches) {
    const core::ConsoleConfigReader reader(core::DataPath("Configs"));
    std::vector<core::LocalisedText> names;
    const auto items = reader.GetData<inventory::InventoryDatabase>(inventory::InventoryDatabase::DefaultName);
    for (const inventory::Item& item : items.Items) {
        if (item.Type != inventory::EItemType::Ammunition) { // players never see the names of ammunition types
            names.push_back(GetWeapon(item.Id));
        }
    }
    for (const inventory::AttachmentItem& attachment : items.Attachments) {
        names.push_back(GetAttachment(attachment));
        names.push_back(GetAttachmentType(attachment.Type));
        names.push_back(GetRarity(attachment.Rarity));
        // Several attachments can add the same key. Duplicates do no harm, as Unknown looks up
        // each entry by itself.
        for (const players::ECharacterParameter parameter : attachment.Parameters) {
            names.push_back(GetCharacterParameter(parameter));
        }
    }
    const auto shared = reader.GetData<inventory::SharedData>();
    for (const inventory::AbilityItem& ability : shared.AbilityItemProvider.Items) {
        names.push_back(GetAbility(ability.AbilityId));
    }
    for (const inventory::PassiveAbilityItem& ability : shared.PassiveAbilityItemProvider.Items) {
        names.push_back(GetAbility(ability.AbilityId));
        names.push_back(GetPassiveAbilityDescription(ability.AbilityId));
    }
    const auto scenes = reader.GetData<game::SceneInfoDatabaseAssets>();
    for (const game::SceneLoadingInfo& info : scenes.SceneLoadingInfos) {
        // The menu and the tutorial never show a map name.
        if (info.Scene != game::EScene::Menu2D && info.Scene != game::EScene::Tutorial01) {
            names.push_back(GetMapName(info.SceneWithMap));
        }
    }
    // Comparing with an empty vector makes a failure print the missing keys.
    EXPECT_EQ(Unknown(names), std::vector<std::string>());
}

TEST(Translator, DerivesAttachmentNamesFromTheirTemplates) {
    using inventory::AttachmentId;
    using inventory::AttachmentItem;
    using enum inventory::EAttachmentType;
    // A default attachment gets its name without having a template. Underscores become dots, so
    // Optic_Red_2 gives Attachments/Optic.Red.2. With neither a template nor the default flag, the
    // key is the bare marker Empty! without the usual prefix.
    const std::pair<AttachmentItem, const char*> rows[] = {
        {{.Type = Optic, .IsDefault = true}, "Attachments/Default"},
        {{.AttachmentId = AttachmentId("Strip.Skin.Ember"), .Template = "Ember", .Type = Skin},
         "Attachments/Skin.Ember"},
        {{.Template = "Optic_Red_2", .Type = Optic}, "Attachments/Optic.Red.2"},
        {{.Type = Optic}, "Empty!"}};
    for (const auto& [item, key] : rows) {
        EXPECT_EQ(GetAttachment(item).Key(), key);
    }
}

} // namespace shell
