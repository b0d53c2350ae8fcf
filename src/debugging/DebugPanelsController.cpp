/*
 * Runs the debug bar, its panels and the gizmos once per frame. Update handles the F3 key, updates
 * panels, draws gizmos and then lets the screen call LayOut, where button presses change which
 * panels are open or on the bar. The open panels fill two slots from the left: `_second` is only
 * set while `_first` is set, and Open, CloseFirst and CloseSecond keep it so. The bar's contents
 * are loaded in the constructor and stored whenever the tester changes them to something not
 * empty.
 */
#include "debugging/DebugPanelsController.h"

#include "core/collections/Collections.h"
#include "core/logging/Logger.h"
#include "core/text/StringExtensions.h"
#include "platform/ui/Style.h"

#include <algorithm>
#include <limits>

namespace debugging {

namespace {

constexpr float Left = 70;
constexpr float BarHeight = 40;
constexpr float PanelGap = 5;
constexpr float FramesWidth = 44;

bool IsMenu(const game::IGameModeSwitcher& switcher) {
    return switcher.CurrentGameMode() == game::EGameMode::Menu2D;
}

} // namespace

// The menu and the matches have their own keys and defaults, so a bar chosen in one doesn't
// replace the other's.
DebugPanelsController::DebugPanelsController(platform::Host& host, storage::StoredSettings& settings,
                                             const game::IGameModeSwitcher& switcher,
                                             const core::List<IDebugPanel>& panels,
                                             const core::List<IDebugGizmo>& gizmos)
    : _host(host),
      _settings(settings),
      _keyName(IsMenu(switcher) ? MENU2D_KEY : MAIN_KEY),
      _defaultBar(IsMenu(switcher) ? "Progress,Maps" : "Cheats,Bots,Maps,Weapon"),
      _panels(panels),
      _gizmos(gizmos),
      _screen(&GuiScreen::Create(host)) {
    Load();
    std::vector<IDebugPanel*> hot;
    std::vector<IDebugPanel*> others;
    for (IDebugPanel& panel : _panels) {
        (panel.Type() == EDebugPanelType::Hot ? hot : others).push_back(&panel);
    }
    std::ranges::sort(hot, {}, &IDebugPanel::Name);
    std::ranges::sort(others, {}, &IDebugPanel::Name);
    _columns.push_back(hot);
    // Rounds the column size up so that the other panels fill at most three columns: 10 panels
    // give a size of 10 / 3 + 1 = 4 and columns of 4, 4 and 2. The added 1 also keeps the size
    // above zero when there are fewer than three.
    std::ranges::move(core::ChunkBy(others, others.size() / 3 + 1), std::back_inserter(_columns));
    _screen->SetShown(_isShown);
}

void DebugPanelsController::Dispose() {
    if (_screen) {
        _screen->SetShown(false);
        _screen->Object().Destroy();
    }
    // Removes lasting lines, which would otherwise still be visible in the next scene.
    _host.Lines().Advance(std::numeric_limits<float>::infinity());
}

/// Loads the panels on the bar, in the order in which they are bound.
void DebugPanelsController::Load() {
    const std::string* kept = _settings.Find(_keyName);
    // Commas at both ends make each search match a whole name: in ",Cheats,Bots,Maps,Weapon," the
    // text ",Bots," is found, but ",Bot," isn't. Stored names without a bound panel are skipped,
    // and the next Save drops them.
    const std::string stored = "," + (kept ? *kept : _defaultBar) + ",";
    for (IDebugPanel& panel : _panels) {
        if (stored.find("," + panel.Name() + ",") != stored.npos) {
            _activePanels.push_back(&panel);
        }
    }
}

/// Saves which panels are on the bar. An empty bar isn't saved, so the previous panels return with the next scene.
void DebugPanelsController::Save() {
    std::vector<std::string> names;
    std::ranges::transform(_activePanels, std::back_inserter(names), &IDebugPanel::Name);
    if (!names.empty()) {
        _settings.Set(_keyName, core::Join(names, ","));
        _settings.Save();
    }
}

void DebugPanelsController::Update(float deltaTime) {
    _frames.Add(deltaTime);
    // Must stay ahead of the early return below, or a hidden bar could never be shown again.
    if (_host.Input().WasPressed(platform::Key::F3)) {
        _isShown = !_isShown;
        _screen->SetShown(_isShown);
    }
    if (!_isShown) {
        return;
    }
    for (IDebugPanel* panel : _activePanels) {
        panel->Update(deltaTime);
    }
    // Show can open panels that aren't on the bar, and these need updates too. The count keeps a
    // panel that is both open and on the bar from being updated twice in a frame.
    for (IDebugPanel* panel : {_first, _second}) {
        if (panel && std::ranges::count(_activePanels, panel) == 0) {
            panel->Update(deltaTime);
        }
    }
    // Gizmos are drawn before the layout, so one that is enabled in a panel's OnGui first appears
    // in the next frame.
    for (IDebugGizmo& gizmo : _gizmos) {
        if (gizmo.Enabled) {
            gizmo.OnGizmo();
        }
    }
    _screen->Draw(deltaTime, [this](Gui& gui) { LayOut(gui); });
}

void DebugPanelsController::LayOut(Gui& gui) {
    {
        const Gui::Group bar = gui.Window("Bar", {Left, 0}, {Gui::ScreenWidth - Left, _screen->HeightInUnits()}, true);
        const Gui::Group row = gui.Row();
        if (gui.Button(CloseCaption)) {
            // The button closes panels before it offers the list. With two open, the first press
            // closes the left one and moves the right one over, the second press closes that, and
            // the third opens the list.
            if (_first) {
                CloseFirst();
            } else {
                _isChoosing = !_isChoosing;
            }
        }
        gui.Label(_frames.ToText(), FramesWidth);
        if (_isChoosing) {
            LayOutChoice(gui);
            return;
        }
        LayOutBar(gui);
    }
    // A copy, because a button in the first panel may open or close the second one. The change only shows in the next
    // frame.
    IDebugPanel* const second = _second;
    if (_first) {
        LayOutPanel(gui, *_first, Left);
    }
    if (second) {
        // The 8 is the extra width that LayOutPanel gives each window. The first window ends at
        // Left + PanelWidth + 8, so the second starts PanelGap to the right of it.
        LayOutPanel(gui, *second, Left + PanelWidth + PanelGap + 8);
    }
}

void DebugPanelsController::LayOutBar(Gui& gui) {
    for (IDebugPanel* panel : _activePanels) {
        const bool isOpen = panel == _first || panel == _second;
        // The toggle returns the state after this frame's input, so an unchanged value means that
        // it wasn't pressed.
        if (gui.ButtonToggle(panel->Name(), isOpen) == isOpen) {
            continue;
        }
        if (panel == _second) {
            CloseSecond();
        } else if (panel == _first) {
            CloseFirst();
        } else {
            Open(*panel);
        }
    }
}

void DebugPanelsController::LayOutChoice(Gui& gui) {
    constexpr float Width = 130;
    bool isChanged = false;
    for (const std::vector<IDebugPanel*>& panels : _columns) {
        const Gui::Group column = gui.Column(Width);
        for (IDebugPanel* panel : panels) {
            const auto it = std::ranges::find(_activePanels, panel);
            const bool isActive = it != _activePanels.end();
            if (gui.ButtonToggle(panel->Name(), isActive) == isActive) {
                continue;
            }
            isChanged = true;
            if (isActive) {
                _activePanels.erase(it);
            } else {
                // Goes to the end of the bar for now. In the next scene, Load puts the panels back
                // into the order in which they are bound.
                _activePanels.push_back(panel);
            }
        }
    }
    if (isChanged) {
        Save();
    }
}

void DebugPanelsController::LayOutPanel(Gui& gui, IDebugPanel& panel, float left) {
    const Gui::Group window =
        gui.Window(panel.Name(), {left, BarHeight}, {PanelWidth + 8, _screen->HeightInUnits() - BarHeight});
    const Gui::Group column = gui.Column(PanelWidth);
    // A panel that throws shows its error in its own window, and the rest of the frame goes on.
    // Since OnGui runs every frame, only a message that differs from the last one is logged:
    // failures A, A, B give two entries. A successful frame erases the memory, so the same error
    // is logged again if it returns.
    try {
        panel.OnGui(gui);
        _failures.erase(&panel);
    } catch (const std::exception& error) {
        gui.Label(error.what(), 0, platform::Style::Bad);
        if (std::exchange(_failures[&panel], error.what()) != error.what()) {
            core::Logger::LogError("The panel '{0}' failed", panel.Name());
            core::Logger::LogException(error);
        }
    }
}

void DebugPanelsController::ShowEach(const std::function<void()>& look) {
    // Becomes null if the match ends, e.g. because its recording is over.
    const platform::Handle<GuiScreen> screen = _screen;
    // The handle is tested before `_panels`, because `look` may have ended the match and the
    // controller with it. With five panels, the rounds show 0 and 1, then 2 and 3, then 4 alone.
    for (size_t i = 0; screen && i < _panels.Count(); i += 2) {
        Show(_panels[i]);
        if (i + 1 < _panels.Count()) {
            Open(_panels[i + 1]);
        }
        look();
    }
}

void DebugPanelsController::Show(IDebugPanel& panel) {
    _first = _second = nullptr;
    Open(panel);
}

// Expects a panel that isn't open yet. If both slots are taken, the left panel gives way: with A
// and B open, opening C leaves B on the left and C on the right.
void DebugPanelsController::Open(IDebugPanel& panel) {
    if (!_first) {
        _first = &panel;
        panel.OnOpen();
        return;
    }
    if (_second) {
        _first->OnClose();
        _first = _second;
        _first->OnOpen();
    }
    _second = &panel;
    panel.OnOpen();
}

void DebugPanelsController::CloseFirst() {
    _first->OnClose();
    if (_second) {
        _second->OnClose();
        _second->OnOpen();
    }
    // Moves the right panel to the left slot and empties the right one in one step, so `_second`
    // is never set without `_first`. `_first` must not be null on entry.
    _first = std::exchange(_second, nullptr);
}

void DebugPanelsController::CloseSecond() {
    _second->OnClose();
    _second = nullptr;
}

} // namespace debugging
