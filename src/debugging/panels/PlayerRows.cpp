/*
 * Tracks which player the debug panels act on, and provides small controls that they share.
 * PlayerSelector reads the players from the entity store anew each time and keeps its own index
 * and player, while the selection itself lives in the shared DebugPlayersController. LayOut first
 * brings its own state into line with that selection, then lays out the row; the arrows go through
 * Select, which updates both.
 */
#include "debugging/panels/PlayerRows.h"

#include "battle/players/BodyView.h"
#include "battle/players/animation/BodyIK.h"
#include "core/math/QuaternionUtility.h"
#include "physics/PhysTransform.h"

namespace debugging {

using core::EntityId;
using players::Player;

std::vector<EntityId> PlayerSelector::Players() const {
    std::vector<EntityId> players;
    for (const Player& player : _entities.Values<Player>()) {
        players.push_back(player.EntityId);
    }
    // The store reuses the slots of players who have left, so it doesn't return players in the order in which they
    // joined.
    std::ranges::sort(players, {}, &EntityId::Value);
    return players;
}

// Any negative index means the last player, and an index past the end wraps by the remainder: with
// 3 players, -1 gives 2 and 3 gives 0. Without players, nothing changes.
void PlayerSelector::Select(std::ptrdiff_t index) {
    const std::vector<EntityId> players = Players();
    const std::ptrdiff_t count = std::ssize(players);
    if (count > 0) {
        _index = static_cast<size_t>((index < 0 ? count - 1 : index) % count);
        _current = players[_index];
        _selection.SelectPlayer(_current);
    }
}

std::string PlayerSelector::NameOf(EntityId player) const {
    return _infos.Get(_entities.Get<Player>(player)->Id).Name;
}

std::string PlayerSelector::Describe(EntityId player) const {
    return core::Format("{0} ({1}{2})", NameOf(player), _entities.Get<Player>(player)->Id.Value, player);
}

bool PlayerSelector::LayOut(Gui& gui) {
    constexpr float Arrow = 20;
    const std::vector<EntityId> players = Players();
    // The selection stays with its player when others leave. If the selected player has left, whoever is now at the
    // same index is selected.
    if (const auto selected = std::ranges::find(players, _selection.GetSelectedPlayer()); selected != players.end()) {
        _index = static_cast<size_t>(selected - players.begin());
    } else {
        // If the last of 3 players was selected and leaves, min(2, 1) gives index 1. An empty list
        // would make `size() - 1` wrap to a huge number, hence the need for at least one player. A
        // null selection stays null: the player is shown but not selected.
        _index = std::min(_index, players.size() - 1);
        if (!_selection.GetSelectedPlayer().IsNull()) {
            _selection.SelectPlayer(players[_index]);
        }
    }
    _current = players[_index];
    // Signed, so that "<-" on the first player passes -1 to Select.
    const auto index = static_cast<std::ptrdiff_t>(_index);
    const Gui::Group row = gui.Row();
    if (gui.Button("<-", Arrow)) {
        Select(index - 1);
    }
    const bool isPressed = gui.Button(core::Format("{0}/{1} {2}", index + 1, players.size(), Describe(_current)));
    if (gui.Button("->", Arrow)) {
        Select(index + 1);
    }
    return isPressed;
}

std::optional<core::Vector3> FindPositionNear(const battle::ILocalPlayerProvider& localPlayer,
                                              const core::EntitiesContext& entities) {
    const auto* own = entities.TryGet<physics::PhysTransform>(localPlayer.EntityId());
    if (!own) {
        return {};
    }
    // The offset is turned with the player: from (5, 0, 5) without rotation, the result is (5, 0,
    // 7).
    return own->Position() + core::QuaternionUtility::Rotate(own->Rotation(), {0, 0, 2});
}

Gui::Group Changes(Gui& gui, const players::MatchInfo& match) {
    return gui.Disabled(match.GameplayType == game::EGameplayType::Replay);
}

void LayOutServerHint(Gui& gui, const players::MatchInfo& match) {
    if (match.GameplayType == game::EGameplayType::Network) {
        gui.Text("Only works on servers started with --debug.", PanelWidth, platform::Style::FaintTextColor);
    }
}

bool ExplainIfReplicated(Gui& gui, const players::MatchInfo& match, std::string_view what) {
    if (match.IsReplicated) {
        gui.Text(core::Format("{0} only where the match is simulated; this one is replicated.", what), PanelWidth,
                 platform::Style::FaintTextColor);
    }
    return match.IsReplicated;
}

void LayOutMatchSwitch(Gui& gui, std::string_view caption, match::EMatchSwitch which, bool isOn,
                       match::IDebugCommandHandler& match) {
    // The toggle stores nothing itself. It sends a command only when pressed, and shows the new
    // state once the caller passes it in.
    if (gui.Toggle(caption, isOn) != isOn) {
        match.Do(match::SwitchCommand{which, !isOn});
    }
}

void LayOutIK(Gui& gui, const core::EntitiesContext& entities, EntityId player) {
    if (const auto* body = entities.TryGet<battle::BodyView>(player); body && body->TpsCharacterIK) {
        gui.Value("IK Active", core::ToText(body->TpsCharacterIK->IsIKActive()));
    }
}

} // namespace debugging
