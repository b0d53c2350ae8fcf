#pragma once

#include "core/container/Implements.h"
#include "core/entities/EntitiesContext.h"
#include "debugging/gui/Gui.h"

#include <string>
#include <vector>

// Interfaces of the testers' tools: gizmos in the world, and panels on the screen.

namespace debugging {

/// A debug drawing in the world, redrawn every frame.
class IDebugGizmo {
public:
    virtual ~IDebugGizmo() = default;
    /// Returns a name that is unique among the gizmos of a scene. The gizmo's switches are stored under it.
    virtual std::string Name() const = 0;
    virtual void OnGizmo() = 0;

    bool Enabled = false;
    bool DrawAllPlayers = false; // if false, draws only the selected player
};

/// Hot panels come first when testers choose the panels on the bar.
enum class EDebugPanelType { Normal, Hot };

class IDebugPanel {
public:
    virtual ~IDebugPanel() = default;
    /// Returns a name without commas that is unique among the panels of a scene.
    virtual std::string Name() const = 0;
    virtual EDebugPanelType Type() const = 0;
    /// Called when the panel opens, and again when it replaces the panel to its left.
    virtual void OnOpen() = 0;
    virtual void OnClose() = 0;
    virtual void OnGui(Gui& gui) = 0;
    /// Called every frame while the panel is open or on the bar, unless F3 has hidden the bar.
    virtual void Update(float deltaTime) = 0;
};

inline constexpr float PanelWidth = 315;

class ADebugPanel : public core::Implements<IDebugPanel> {
public:
    EDebugPanelType Type() const override { return EDebugPanelType::Normal; }
    void OnOpen() override {}
    void OnClose() final {}
    void Update(float /*deltaTime*/) override {}
};

/// Holds the selected player, to whom panels and gizmos apply.
class DebugPlayersController {
public:
    /// Returns the null id if no player is selected.
    core::EntityId GetSelectedPlayer() const { return _selected; }
    void SelectPlayer(core::EntityId player) { _selected = player; }

private:
    core::EntityId _selected;
};

/// Returns the components of all players if `getAll` is true, or otherwise only the selected player's, if there is one.
template <class T>
std::vector<T*> GetDebugEntities(const DebugPlayersController& players, core::EntitiesContext& entities, bool getAll) {
    std::vector<T*> found;
    if (getAll) {
        for (T& component : entities.Values<T>()) {
            found.push_back(&component);
        }
    } else if (T* component = entities.TryGet<T>(players.GetSelectedPlayer())) {
        found.push_back(component);
    }
    return found;
}

} // namespace debugging
