/*
 * Shows the navigation of bots as lines and labels, drawn anew on each update while switched on.
 * OnUpdate handles the key and then runs three passes that only read: the edges of the mesh, the
 * rest of each path, and the running actions. The passes share no results, so their order doesn't
 * matter.
 */
#include "debugging/view/Ways.h"

#include "bots/AiComponent.h"
#include "bots/navigation/PathFollowing.h"
#include "physics/PhysTransform.h"
#include "trees/Tree.h"

namespace debugging {

namespace {

const core::Vector3 AboveGround(0, 0.06f, 0); // or the floor would hide it

} // namespace

void Ways::OnUpdate(float) {
    // The exclusive or flips the flag only on the frame of the key press, and leaves it alone on
    // others.
    _isShown ^= _host.Input().WasPressed(platform::Key::F3);
    if (_isShown) {
        DrawMesh();
        DrawPaths();
        NameActions();
    }
}

void Ways::DrawMesh() const {
    using enum bots::NavMesh::EEdge;
    const bots::NavMesh* mesh = _map.Find();
    // Without a mesh only the edges are left out; paths and actions are still drawn.
    if (!mesh) {
        return;
    }
    for (const bots::NavMesh::Edge& edge : mesh->Edges()) {
        const platform::Color color = edge.Kind == Border ? platform::Color{0.1f, 0.5f, 1}
                                      : edge.Kind == Link ? platform::Color{1, 0.3f, 1}
                                                          : platform::Color{0.1f, 0.5f, 1, 0.3f};
        _host.Lines().AddLine(edge.From + AboveGround, edge.To + AboveGround, color);
    }
}

void Ways::DrawPaths() const {
    const platform::Color color{1, 0.85f, 0.1f};
    for (auto [id, path] : _entities.All<bots::PathFollowingComponent>()) {
        core::Vector3 from = _entities.Get<physics::PhysTransform>(id)->Position();
        // Starts at the current waypoint, leaving out those already passed. With four points and
        // CurrentWaypoint 2, the lines run from the bot to point 2 and on to point 3. A finished
        // path draws nothing.
        for (size_t i = path.CurrentWaypoint; i < path.CurrentPath.size(); ++i) {
            _host.Lines().AddLine(from + AboveGround, path.CurrentPath[i] + AboveGround, color);
            from = path.CurrentPath[i];
        }
    }
}

void Ways::NameActions() const {
    for (const bots::AiComponent& bot : _entities.Values<bots::AiComponent>()) {
        std::string names;
        for (const trees::Tree::Place& place : bot.BehaviourTree->Places()) {
            // Nodes that contain others can be running too, so the cast keeps only actions.
            // Several may run at once, hence the commas.
            if (place.Node->Status() == trees::EStatus::Running && dynamic_cast<trees::AAction*>(place.Node)) {
                names.append(names.empty() ? "" : ", ").append(place.Name);
            }
        }
        _host.Lines().AddLabel(bot.Transform->Position() + core::Vector3(0, 2.4f, 0), names, {1, 0.85f, 0.1f});
    }
}

} // namespace debugging
