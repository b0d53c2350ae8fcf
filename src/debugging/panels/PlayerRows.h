#pragma once

#include "battle/players/LocalPlayer.h"
#include "debugging/DebugTools.h"
#include "match/DebugCommands.h"
#include "players/registry/PlayerInfo.h"
#include "players/registry/PlayerServices.h"

// What the panels about players have in common, whether a match runs here or at a server.

namespace debugging {

/// "<-", the selected player, "->": whom panels and drawings are about.
class PlayerSelector final {
public:
    PlayerSelector(core::EntitiesContext& entities, const players::IPlayersInfoDatabase& infos,
                   DebugPlayersController& selection)
        : _entities(entities), _infos(infos), _selection(selection) {}

    /// The players in the order in which they have come.
    std::vector<core::EntityId> Players() const;
    /// Selects by an index that may lie beyond either end.
    void Select(std::ptrdiff_t index);
    /// Whether the player's name was pressed. There must be somebody.
    bool LayOut(Gui& gui);
    /// The player who was laid out last, selected or not; null for nobody.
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

/// The names for a selector; the index of a name is the value.
template <class E>
std::vector<std::string> NamesOf() {
    std::vector<std::string> names;
    boost::mp11::mp_for_each<boost::describe::describe_enumerators<E>>(
        [&](auto value) { names.push_back(value.name); });
    return names;
}

/// Finds a place two steps before the local player's eyes; nothing while there is none.
std::optional<core::Vector3> FindPlaceNear(const battle::ILocalPlayerProvider& localPlayer,
                                           const core::EntitiesContext& entities);

/// What changes the match stands in such a group: where the match is seen again it is faint, and deaf.
Gui::Group Changes(Gui& gui, const players::MatchInfo& match);

/// What testers must know of a server that shall do something; nothing where there is none.
void LayOutServerHint(Gui& gui, const players::MatchInfo& match);

/// Says in a match that is told that such a thing happens only where it is played.
bool IsElsewhere(Gui& gui, const players::MatchInfo& match, std::string_view what);

/// Lays out one of the match's switches, which stands like this.
void LayOutMatchSwitch(Gui& gui, std::string_view caption, match::EMatchSwitch which, bool isOn,
                       match::IDebugCommandHandler& match);

/// Whether the player's limbs are fitted to what it stands on and holds.
void LayOutIK(Gui& gui, const core::EntitiesContext& entities, core::EntityId player);

} // namespace debugging
