/*
 * Walks the tester through two steps, choosing a map and then adjusting the match, with _isChosen
 * telling which one is drawn. Rules and switches are edited directly in the settings objects,
 * while weapons, ammo, mode and scene are held here until the start button hands them over. Saving
 * is a separate action that copies the edited rules into the stored settings.
 */
#include "bots/AiSettings.h"
#include "debugging/NextLoadout.h"
#include "debugging/cheats/Cheats.h"
#include "debugging/panels/MapList.h"
#include "debugging/panels/Panel.h"
#include "debugging/panels/Panels.h"
#include "game/modes/GameModeEvents.h"
#include "game/online/ReplaysSettings.h"
#include "game/scenes/SceneInfo.h"
#include "inventory/ItemTables.h"
#include "match/GameModeHelper.h"
#include "match/GameSettings.h"
#include "match/MatchRules.h"
#include "shell/scenes/SceneSwitch.h"

// The panel that starts a match on a chosen map.

namespace debugging {

namespace {

using game::EGameMode;
using game::EGameSubMode;
using game::EScene;

/// Returns the rules for matches of this mode, or null for the menu. Changes to them last until the game ends or
/// restarts, unless they are saved.
match::CommonSettings* RulesOf(EGameMode mode, EGameSubMode subMode, match::GameModesConfig& modes,
                               match::TutorialSettings& tutorial) {
    // The tutorial's rules are in a settings object of their own, so it has to be handled before
    // the lookup by mode.
    if (mode == EGameMode::Tutorial) {
        return &tutorial.CommonSettings;
    }
    // A mode that the helper doesn't know gives null, and the panel then leaves out the rules and
    // the save button.
    return match::GameModeHelper::Find(mode) ? modes.GetGameSubModeSettings(mode, subMode) : nullptr;
}

/// Asks for the map first, then for the settings of the match.
class Maps {
public:
    void operator()(Gui& gui, const game::IGameModeInfoDatabase& maps, game::IGameModeSettingsStorage& choice,
                    shell::IMatchStarter& matches, match::GameModesConfig& modes, match::TutorialSettings& tutorial,
                    const inventory::IWeaponItemsDatabase& weapons, NextLoadout& loadout,
                    PlayerCheatsDataSettingsProvider& cheats, bots::AiSettings& bots,
                    game::ReplaysSettings& recordings) {
        // Nothing is drawn once the match has been requested, so it can't be started twice. The
        // flag isn't reset by this class.
        if (_hasStarted) {
            return;
        }
        if (!_isChosen) {
            if (const auto chosen = LayOutMaps(gui, maps)) {
                _mode = chosen->GameMode;
                _scene = chosen->Scene;
                _isChosen = true;
            }
            // Also taken in the draw in which a map is picked, so the settings first appear in the
            // next one.
            return;
        }
        LayOutWeapons(gui, weapons);
        // Must come before RulesOf, because it replaces a sub-mode left over from another mode,
        // and both the rules and saving are looked up by sub-mode.
        LayOutSubModes(gui);
        LayOutSwitches(gui, cheats, bots, recordings);
        if (match::CommonSettings* rules = RulesOf(_mode, _subMode, modes, tutorial)) {
            LayOutRules(gui, *rules);
            if (gui.Button("Save")) {
                // The result stays on display until the button is pressed again; a successful save
                // clears it.
                _refusal = Save(*rules);
            }
            LayOutError(gui, _refusal);
        }
        gui.Space(10);
        if (gui.Button("Start Match!", PanelWidth)) {
            _hasStarted = true;
            // The loadout and the mode are stored before the switch is requested, so they are in
            // place when the new match is set up.
            loadout = {_firstWeapon, _secondWeapon, _ammo};
            choice.SetGameMode(_mode, _subMode, -1);
            matches.SwitchTo({.GameMode = _mode, .GameSubMode = _subMode, .Scene = _scene});
        }
        if (gui.Button("Back to map list", PanelWidth)) {
            // Weapons, ammo and sub-mode are kept, so they carry over to the next map that is
            // chosen.
            _isChosen = false;
        }
    }

private:
    void LayOutWeapons(Gui& gui, const inventory::IWeaponItemsDatabase& weapons) {
        // Half the panel less 8 for each of the two columns: a panel of 400 would give 192 each
        // and leave 16 over.
        constexpr float Width = PanelWidth / 2 - 8;
        constexpr const char* NoChoice = "-by game mode-";
        {
            const Gui::Group list = gui.Scroll(PanelWidth, 150);
            const Gui::Group row = gui.Row();
            // Goes through the items twice, first for the column of other weapons and then for the
            // melee column.
            for (const bool isMelee : {false, true}) {
                const Gui::Group column = gui.Column(Width);
                for (const inventory::WeaponItem& weapon : weapons.GetItems()) {
                    if ((weapon.Type == inventory::EWeaponType::Melee) == isMelee &&
                        gui.Button(ShortName(weapon.ParentId), Width)) {
                        // The previous pick moves to second place and the one before it is
                        // dropped. Picking A, B and C in turn leaves C first and B second.
                        _secondWeapon = std::exchange(_firstWeapon, weapon.ParentId);
                    }
                }
            }
        }
        // Testing the first weapon is enough, because a pick fills it before the second one.
        const bool hasChoice = !_firstWeapon.IsNull();
        gui.Cells({{hasChoice ? ShortName(_firstWeapon) : NoChoice, Width},
                   {hasChoice ? ShortName(_secondWeapon) : NoChoice, Width}});
        const Gui::Group row = gui.Row();
        gui.Label("Ammo:", 80);
        if (hasChoice) {
            gui.Number(_ammo, 100, 0);
        } else {
            gui.Label(NoChoice);
        }
    }

    void LayOutSubModes(Gui& gui) {
        const std::span<const EGameSubMode> subModes = match::GameModeHelper::GetSubModes(_mode);
        if (subModes.empty()) {
            return;
        }
        // The sub-mode may still be the initial value or come from a map of another mode. One that
        // this mode doesn't offer is replaced by the first that it does.
        if (std::ranges::count(subModes, _subMode) == 0) {
            _subMode = subModes.front();
        }
        gui.Value("Mode:", core::Format("{0} - {1}", _mode, _subMode), 80);
        // With a single sub-mode there is nothing to choose, so its name is shown without buttons.
        if (subModes.size() > 1) {
            const Gui::Group row = gui.Row();
            for (const EGameSubMode subMode : subModes) {
                if (gui.Button(core::ToText(subMode))) {
                    _subMode = subMode;
                }
            }
        }
    }

    static void LayOutSwitches(Gui& gui, PlayerCheatsDataSettingsProvider& cheats, bots::AiSettings& bots,
                               game::ReplaysSettings& recordings) {
        bool& isInvulnerable = cheats.GetData().IsInvulnerable;
        if (std::exchange(isInvulnerable, gui.Toggle("God Mode", isInvulnerable)) != isInvulnerable) {
            cheats.Save();
        }
        // This setting and the next are changed in memory; nothing here saves them.
        bots.AiEnabled = gui.Toggle("AI Enabled", bots.AiEnabled);
        recordings.RecordingEnabled = gui.Toggle("Start Recording", recordings.RecordingEnabled);
    }

    static void LayOutRules(Gui& gui, match::CommonSettings& rules) {
        // Works on its own copy of the value and returns the result, which lets the caller decide
        // whether to store it.
        const auto number = [&](const char* caption, int32_t value) {
            const Gui::Group row = gui.Row();
            gui.Label(caption, 80);
            gui.Number(value, 100);
            return value;
        };
        rules.PlayersTeamSettings.TeamSize = number("Team Size:", rules.PlayersTeamSettings.TeamSize);
        const auto seconds = static_cast<int32_t>(rules.MatchDuration);
        // The field shows whole seconds, so the duration is written back only after an edit.
        // Otherwise merely drawing the panel would turn 90.5 into 90.
        if (const int32_t wanted = number("Timer:", seconds); wanted != seconds) {
            rules.MatchDuration = static_cast<float>(wanted);
        }
    }

    /// Returns why the rules can't be saved, or an empty string.
    std::string Save(const match::CommonSettings& rules) const {
        // Copies just the two values that can be edited here, so other changes made to the rules
        // in memory aren't saved along with them.
        const auto take = [&](match::CommonSettings& stored) {
            stored.PlayersTeamSettings.TeamSize = rules.PlayersTeamSettings.TeamSize;
            stored.MatchDuration = rules.MatchDuration;
        };
        if (_mode == EGameMode::Tutorial) {
            return SaveRecord<match::TutorialSettings>([&](auto& lesson) { take(lesson.CommonSettings); });
        }
        // The dereference relies on these rules existing. The save button is offered only if
        // RulesOf found some for the same mode and sub-mode.
        return SaveRecord<match::GameSettings>(
            [&](auto& game) { take(*game._gameModesConfig.GetGameSubModeSettings(_mode, _subMode)); });
    }

    bool _hasStarted = false;
    bool _isChosen = false; // whether a map has been chosen
    // This and the scene mean nothing until _isChosen is set.
    EGameMode _mode{};
    EScene _scene{};
    // Checked against the mode on each draw by LayOutSubModes, since it outlives a change of map.
    EGameSubMode _subMode{};
    inventory::ItemId _firstWeapon; // the weapon that the tester picked last; _secondWeapon is the one picked before it
    inventory::ItemId _secondWeapon;
    int32_t _ammo = 200;
    std::string _refusal; // why the rules couldn't be saved
};

} // namespace

void AddMapsPanel(core::Container& scene) {
    AddPanel<Maps>(scene, "Maps", EDebugPanelType::Hot);
}

} // namespace debugging
