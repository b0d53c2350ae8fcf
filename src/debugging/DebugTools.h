#pragma once

#include "core/container/Implements.h"
#include "core/entities/EntitiesContext.h"

#include <string>
#include <vector>

// What testers can have drawn into the world and told beside it.

namespace debugging {

/// Something that is drawn into the world, anew in every frame.
class IDebugGizmo {
public:
    virtual ~IDebugGizmo() = default;
    virtual std::string Name() const = 0;
    virtual void OnGizmo() = 0;

    bool Enabled = false;
    bool DrawAllPlayers = false; // otherwise for the selected one
};

/// A title, and what stands behind it.
struct DebugRow {
    std::string Title;
    std::string Content;
};

/// Something that is told in rows.
class ADebugPanel {
public:
    virtual ~ADebugPanel() = default;
    virtual std::string Name() const = 0;
    /// What the panel is about, above its rows.
    virtual std::string Title() const = 0;
    virtual std::vector<DebugRow> Rows() const = 0;

    bool IsOpen = false;
};

/// Whom the gizmos are about.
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
