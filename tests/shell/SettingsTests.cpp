/*
 * Checks the player's settings and profile across several runs of the game. A Device owns the
 * store, and each Device::Run builds a new container on it, so whatever a later run sees must have
 * gone through that store. Most tests change values in one run and read them in the next; the
 * others call the settings types directly, without a container.
 */
#include "core/config/ConsoleConfigReader.h"
#include "core/config/DataFolder.h"
#include "shell/settings/SettingsInstaller.h"
#include "shell/settings/SettingsStores.h"
#include "storage/DataServices.h"

#include <gmock/gmock.h>

namespace shell {

namespace {

/// A device that keeps its stored data between several runs of the game.
struct Device {
    struct Run {
        // Only a reference is kept, so the device must outlive its runs, and runs that exist at
        // the same time share one store.
        explicit Run(Device& device) : store(device.store) {}

        // Binds what the services need, installs and builds them, and then initializes them. It is
        // called just once, by the initializer of `settings`.
        core::Container& Start() {
            container.BindInstance(store);
            container.BindInstance(host);
            container.BindInstance(reader);
            core::RawInstaller::Install<SettingsInstaller>(container);
            container.Build();
            for (core::IInitializable& initializable : container.All<core::IInitializable>()) {
                initializable.Initialize();
            }
            return container;
        }

        storage::MemoryDataService& store;
        core::ConsoleConfigReader reader{core::DataPath("Configs")};
        platform::Host host;
        core::Container container;
        // Members are initialized in the order of their declaration. Start() uses the store, the
        // reader, the host and the container, so this line must stay below them, and above the
        // camera and the profile, which need the finished container.
        GameSettingsData& settings = Start().Get<IGameSettingsProvider>().Data();
        ICameraSettings& camera = container.Get<ICameraSettings>();
        ILocalPlayerProfileStorage& profile = container.Get<ILocalPlayerProfileStorage>();
    };

    storage::MemoryDataService store;
};

} // namespace

TEST(GameSettings, StartWithDefaultsForTheDevice) {
    EXPECT_EQ(GameSettingsProvider::DefaultQualitySettings(1536), 0);
    // The larger device starts at level 2 and the smaller one above at 0.
    EXPECT_EQ(GameSettingsProvider::DefaultQualitySettings(2048), 2);

    Device device;
    Device::Run run(device);
    EXPECT_EQ(run.settings.FpsRate, 60);
    EXPECT_EQ(run.settings.SensitivitySettings, (SensitivitySettingsData{1, 0.45f, 0.16f}));
    EXPECT_TRUE(run.settings.Notifications && run.settings.ControlsSettings.AimingAssist());
    EXPECT_EQ(run.settings.ControlsSettings.FireButtonsKind(), EFireButtonsKind::Right);
    EXPECT_EQ(run.camera.DefaultCamera(), "FPS");
}

TEST(GameSettings, AreRestoredExceptForUnsupportedValues) {
    Device device;
    // Each row has a stored quality and the one expected in the next run: 7 is lowered to 3, -1 is
    // raised to 0, and 1 is kept.
    const struct { int quality, next; } rows[] = {{7, 3}, {-1, 0}, {1, 1}};
    for (const auto& row : rows) {
        {
            Device::Run run(device);
            run.settings.QualitySettings = row.quality;
            run.settings.FpsRate = 30;
            run.settings.RenderScale = 0.5f;
            run.settings.TeammateOutlines = true;
            run.settings.MotionBlur = true;
            run.settings.ControlsSettings.MovementStickSize = 80;
            // Manual isn't kept for this setting: the next run must show Auto again. Motion blur,
            // switched on above, likewise comes back off.
            run.settings.ControlsSettings.QuickMeleeAttackKind = EQuickMeleeAttackKind::Manual;
            run.settings.ControlsSettings.KeysQuickMeleeAttackKind = EQuickMeleeAttackKind::Auto;
            run.settings.ControlsSettings.SetShootingKind(weapons::EWeaponFireMode::Manual);
            run.settings.SensitivitySettings.HipsSensitivity = 1.7f;
            run.camera.SetDefaultCamera("TPS");
            // Ends the run after all changes; the block then destroys it, so the next one can only
            // know the stored values.
            run.container.End();
        }
        Device::Run run(device);
        EXPECT_EQ(run.settings.QualitySettings, row.next);
        // The restored values must also have reached the host's graphics, not just the settings
        // object.
        EXPECT_EQ(run.host.Graphics().quality, row.next);
        EXPECT_EQ(run.host.Graphics().framesPerSecond, 30);
        EXPECT_EQ(run.host.Graphics().worldScale, 0.5f);
        EXPECT_TRUE(run.settings.TeammateOutlines);
        EXPECT_FALSE(run.settings.MotionBlur);
        // The stored size of 80 isn't accepted and comes back as 50.
        EXPECT_EQ(run.settings.ControlsSettings.MovementStickSize, 50);
        EXPECT_EQ(run.settings.ControlsSettings.QuickMeleeAttackKind, EQuickMeleeAttackKind::Auto);
        EXPECT_EQ(run.settings.ControlsSettings.KeysQuickMeleeAttackKind, EQuickMeleeAttackKind::Auto);
        EXPECT_EQ(run.settings.ControlsSettings.ShootingKind(), weapons::EWeaponFireMode::Manual);
        EXPECT_EQ(run.settings.SensitivitySettings.HipsSensitivity, 1.7f);
        EXPECT_EQ(run.camera.DefaultCamera(), "TPS");
    }
}

TEST(GameSettings, ReportRealChangesButNotChangesToCopies) {
    ControlsSettingsData controls;
    std::vector<bool> changes;
    core::Lifetime lifetime;
    controls.AimingAssistChanged.Subscribe(lifetime, [&](bool isOn) { changes.push_back(isOn); });
    // Aiming assist is already on by default, so this changes nothing and must not raise the
    // event.
    controls.SetAimingAssist(true);
    ControlsSettingsData copy = controls;
    // The copy has its own value and no subscribers: the list stays empty and `controls` is still
    // on, which makes the next call on it a real change.
    copy.SetAimingAssist(false);
    EXPECT_THAT(changes, testing::ElementsAre());
    controls.SetAimingAssist(false);
    EXPECT_THAT(changes, testing::ElementsAre(false));
}

TEST(LocalPlayerProfile, KeepsItsGeneratedNameAndTheChosenSkin) {
    Device device;
    // This run ends with the statement. The test never saves the generated name itself, so the
    // profile must have stored it for the next run.
    const std::string name = Device::Run(device).profile.PlayerNickname();
    // The first digit is never zero, so the number lies between 1000 and 9999.
    EXPECT_THAT(name, testing::MatchesRegex("Player[1-9][0-9][0-9][0-9]"));

    Device::Run run(device);
    EXPECT_EQ(run.profile.PlayerNickname(), name);
    std::string skin;
    core::Lifetime lifetime;
    run.profile.OnChangeSkin.Subscribe(lifetime, [&](const std::string& changed) {
        // Starts another run on the same store while the event is being handled. It can know the
        // new skin only if that was written first.
        EXPECT_EQ(Device::Run(device).profile.SkinName(), changed) << "the skin is stored before the event is raised";
        skin = changed;
    });
    run.profile.SetSkinName("Other");
    // Also shows that the handler was called; otherwise the check inside it would have been
    // skipped unnoticed.
    EXPECT_EQ(skin, "Other");
}

TEST(LocalPlayerProfile, BelongsToATesterOnlyWithTheReservedName) {
    // Upper and lower case don't matter, but the whole name has to match: the extra letter in
    // "checkers" is enough to be refused.
    EXPECT_TRUE(TesterSettings{.Nickname = "Checker"}.IsTester("checker"));
    EXPECT_FALSE(TesterSettings{.Nickname = "Checker"}.IsTester("checkers"));
    EXPECT_FALSE(TesterSettings().IsTester(""));
}

} // namespace shell
