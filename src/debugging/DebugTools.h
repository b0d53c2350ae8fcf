#pragma once

#include "core/container/Implements.h"
#include "core/entities/EntitiesContext.h"
#include "debugging/gui/Gui.h"

#include <string>
#include <vector>

// What testers can have drawn into the world and told beside it.

namespace debugging {

/// A drawing in the world, made anew in every frame.
class IDebugGizmo {
public:
    virtual ~IDebugGizmo() = default;
    /// The name is unique among the gizmos of a scene; the switches are stored under it.
    virtual std::string Name() const = 0;
    virtual void OnGizmo() = 0;

    bool Enabled = false;
    bool DrawAllPlayers = false; // otherwise for the selected one
};

/// The hot ones are offered first.
enum class EDebugPanelType { Normal, Hot };

class IDebugPanel {
public:
    virtual ~IDebugPanel() = default;
    /// The name is unique among the panels of a scene, and without commas.
    virtual std::string Name() const = 0;
    virtual EDebugPanelType Type() const = 0;
    /// Called whenever the panel gets a place of its own.
    virtual void OnOpen() = 0;
    virtual void OnClose() = 0;
    virtual void OnGui(Gui& gui) = 0;
    /// Called in every frame while the panel is on the bar, open or not.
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

/// The player whom the panels and gizmos are about.
class DebugPlayersController {
public:
    /// Null for nobody.
    core::EntityId GetSelectedPlayer() const { return _selected; }
    void SelectPlayer(core::EntityId player) { _selected = player; }

private:
    core::EntityId _selected;
};

/// The component of the selected player, if it has one, or of all players.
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
