/*
 * Lets a tester swap the player's progress for a sample record, a state kept earlier or a saved
 * game. The panel has no fields: kept states live in SavedProfiles, and samples and kept states
 * both go through PlayerDataController::Load. Saved games take a separate path through
 * CloudSavesService, with a screen for restoring progress.
 */
#include "core/config/IConfigReader.h"
#include "debugging/SavedProfiles.h"
#include "debugging/panels/Panel.h"
#include "debugging/panels/Panels.h"
#include "shell/saves/CloudSaves.h"

namespace debugging {

namespace {

/// Replaces the player's whole progress with a sample or with saved data. Each change restarts the game.
struct Profiles {
    void operator()(Gui& gui, SavedProfiles& kept, shell::PlayerDataController& player,
                    const core::IConfigReader& records, shell::CloudSavesService& saves,
                    shell::IRestoreProgressScreenPresenter& restoring) const {
        LayOutSamples(gui, player, records);
        gui.Space(10);
        if (gui.Button("Save current state", PanelWidth)) {
            // The same snapshot is both logged and kept, so the log matches the new entry in the
            // list.
            const shell::PlayerData data = player.GetData();
            core::Logger::LogWarning("Player data saved: {0}", data);
            kept.Add(data);
        }
        LayOutKept(gui, kept, player);
        gui.Space(10);
        LayOutSavedGame(gui, saves, restoring);
    }

    static void LayOutSamples(Gui& gui, shell::PlayerDataController& player, const core::IConfigReader& records) {
        const Gui::Group row = gui.Row();
        for (const std::string& name : records.Names(shell::PlayerData::ConfigKindFolder)) {
            if (gui.Button(name)) {
                // The record is read only when its button is pressed; laying out the row needs
                // just the names.
                player.Load(records.GetData<shell::PlayerData>(name));
            }
        }
    }

    static void LayOutKept(Gui& gui, SavedProfiles& kept, shell::PlayerDataController& player) {
        for (size_t i = 0; i < kept.All().size(); ++i) {
            const SavedProfiles::Profile& profile = kept.All()[i];
            const Gui::Group row = gui.Row();
            const std::string text =
                profile.Data ? core::Format("{0} {1}", profile.Data->GetDescription(), profile.Data->DateTime)
                             : "No longer readable";
            // The button comes first in the condition, so an unreadable profile still gets its
            // row, but pressing it loads nothing. "Print" uses the stored text and so works for
            // such a profile too.
            if (gui.Button(text, 222) && profile.Data) {
                player.Load(*profile.Data);
            }
            if (gui.Button("Print")) {
                core::Logger::LogWarning("{0}", profile.Text);
            }
            if (gui.Button("Delete")) {
                // Returns at once because `profile` refers to an entry of the list that is being
                // changed, and the indices after it would shift.
                return kept.Remove(i); // the rest of the list follows in the next frame
            }
        }
    }

    static void LayOutSavedGame(Gui& gui, shell::CloudSavesService& saves,
                                shell::IRestoreProgressScreenPresenter& restoring) {
        if (!saves.IsOffered()) {
            return gui.Label("SavedGames has no folder for saved games.");
        }
        const auto button = [&](const char* caption) { return gui.Button(caption, PanelWidth); };
        // Refers to the presenter itself, not to this method's parameter, so it may also serve as
        // a callback that runs after this method has returned, as long as the presenter exists.
        const auto ask = [&restoring] { restoring.Show({}); };
        if (button("GP Save")) {
            saves.SaveGame();
        }
        if (button("GP Load")) {
            // The callback is empty, so this panel does nothing further when it is called.
            saves.LoadGame([] {});
        }
        if (button("GP Delete")) {
            saves.DeleteGame();
        }
        if (button("Show screen")) {
            ask();
        }
        if (button("Sign out")) {
            saves.SignOut();
        }
        gui.Space(10);
        if (button("Auth")) {
            // Passes the same action as "Show screen", to be run by the service instead of at
            // once.
            saves.Authenticate(ask);
        }
        gui.Space(10);
        gui.Label(core::Format("Is auth: {0}", saves.IsAuthenticated() ? "True" : "False"));
    }
};

} // namespace

void AddProfilePanel(core::Container& menu) {
    // The panel's call operator asks for SavedProfiles, so the container must be able to supply
    // it.
    menu.Bind<SavedProfiles>();
    AddPanel<Profiles>(menu, "PlayerData");
}

} // namespace debugging
