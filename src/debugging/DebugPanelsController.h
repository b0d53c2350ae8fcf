#pragma once

#include "core/container/List.h"
#include "core/mediation/Lifecycle.h"
#include "core/mediation/Updatables.h"
#include "debugging/DebugTools.h"
#include "debugging/FrameRate.h"
#include "debugging/gui/GuiScreen.h"
#include "game/modes/GameModeEvents.h"
#include "storage/StoredSettings.h"

#include <map>
#include <string>

namespace debugging {

/// A bar with debug panels and the frame rate, shown over the running game. At most two panels are open, side by side.
/// While none is open, the button on the left opens a list of all panels, in which testers choose those on the bar. F3
/// shows and hides the bar, the panels and all gizmos.
class DebugPanelsController final : public core::Implements<core::IAlwaysUpdatable, core::IDisposable> {
public:
    static constexpr const char* MAIN_KEY = "Debug.PanelsList";
    static constexpr const char* MENU2D_KEY = "Debug.PanelsListMenu2D";
    static constexpr const char* CloseCaption = "☣";

    DebugPanelsController(platform::Host& host, storage::StoredSettings& settings,
                          const game::IGameModeSwitcher& switcher, const core::List<IDebugPanel>& panels,
                          const core::List<IDebugGizmo>& gizmos);

    void Update(float deltaTime) override;
    void Dispose() override;

    /// Opens only this panel, whether it is on the bar or not.
    void Show(IDebugPanel& panel);
    /// Opens all panels, two at a time, and calls `look` for each pair. The match may end during a call.
    void ShowEach(const std::function<void()>& look);

    const GuiScreen& Screen() const { return *_screen; }
    const std::vector<IDebugPanel*>& Bar() const { return _activePanels; }
    const IDebugPanel* First() const { return _first; }
    const IDebugPanel* Second() const { return _second; }

private:
    void Load();
    void Save();
    void LayOut(Gui& gui);
    void LayOutBar(Gui& gui);
    void LayOutChoice(Gui& gui);
    void LayOutPanel(Gui& gui, IDebugPanel& panel, float left);
    void Open(IDebugPanel& panel);
    void CloseFirst();
    void CloseSecond();

    platform::Host& _host;
    storage::StoredSettings& _settings;
    const std::string _keyName;
    const std::string _defaultBar;
    const core::List<IDebugPanel>& _panels;
    const core::List<IDebugGizmo>& _gizmos;
    platform::Handle<GuiScreen> _screen;
    std::vector<IDebugPanel*> _activePanels; // the panels chosen for the debug bar
    // The panels that can be put on the debug bar, in columns: first those of type Hot, then the others.
    std::vector<std::vector<IDebugPanel*>> _columns;
    IDebugPanel* _first = nullptr;
    IDebugPanel* _second = nullptr;
    std::map<const IDebugPanel*, std::string> _failures; // last logged error; removed when the panel works again
    FrameRate _frames;
    bool _isChoosing = false;
    bool _isShown = true;
};

} // namespace debugging
