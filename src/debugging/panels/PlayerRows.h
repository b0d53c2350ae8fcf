#pragma once

#include "battle/players/LocalPlayer.h"
#include "debugging/DebugTools.h"
#include "match/DebugCommands.h"
#include "players/registry/PlayerInfo.h"
#include "players/registry/PlayerServices.h"

// Controls shared by the panels about players, for both local and online matches.

namespace debugging {

/// A row with "<-", the selected player and "->". Panels and gizmos apply to the selected player.
class PlayerSelector final {
public:
    PlayerSelector(core::EntitiesContext& entities, const players::IPlayersInfoDatabase& infos,
                   DebugPlayersController& selection)
        : _entities(entities), _infos(infos), _selection(selection) {}

    /// Returns the players in the order in which they joined.
    std::vector<core::EntityId> Players() const;
    /// Selects the player with this index. An index just beyond either end wraps around.
    void Select(std::ptrdiff_t index);
    /// Returns whether the player's name was pressed. There must be at least one player.
    bool LayOut(Gui& gui);
    /// Returns the player that was shown last, even if no player is selected, or the null id if none has been shown.
    core::EntityId Current() const { return _current; }
    std::string NameOf(core::EntityId player) const;

private:
    std::string Describe(core::EntityId player) const;

    core::EntitiesContext& _entities;
    const players::IPlayersInfoDatabase& _infos;
    DebugPlayersController& _selection;
    size_t _index = 0;
    core::EntityId _current;
};

/// Returns the names of an enum's values for a selector, in order of declaration. If the values count up from 0, the
/// index of each name is its value.
template <class E>
std::vector<std::string> NamesOf() {
    std::vector<std::string> names;
    boost::mp11::mp_for_each<boost::describe::describe_enumerators<E>>(
        [&](auto value) { names.push_back(value.name); });
    return names;
}

/// Returns a position two metres in front of the local player, or nullopt if there is no local player.
std::optional<core::Vector3> FindPositionNear(const battle::ILocalPlayerProvider& localPlayer,
                                              const core::EntitiesContext& entities);

/// Opens a group for controls that change the match. Replays can't be changed, so the controls are disabled there.
Gui::Group Changes(Gui& gui, const players::MatchInfo& match);

/// Explains in an online match which servers accept debug commands. Shows nothing in other matches.
void LayOutServerHint(Gui& gui, const players::MatchInfo& match);

/// Returns whether the match is replicated. If so, also explains that `what` applies only where the match is simulated.
/// Pass half a sentence, such as "Skins can be changed".
bool ExplainIfReplicated(Gui& gui, const players::MatchInfo& match, std::string_view what);

/// Lays out a toggle for one of the match's switches. `isOn` is its current state.
void LayOutMatchSwitch(Gui& gui, std::string_view caption, match::EMatchSwitch which, bool isOn,
                       match::IDebugCommandHandler& match);

/// Shows whether inverse kinematics is active for the player's body.
void LayOutIK(Gui& gui, const core::EntitiesContext& entities, core::EntityId player);

} // namespace debugging
