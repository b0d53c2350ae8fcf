/*
 * Lays out the panel with the local player's condition and equipment, and declares the presenter
 * that fills it. The view builds its widgets through member initialisers, and the presenter's
 * Update writes the current values into them.
 */
#pragma once

#include "battle/hud/Pieces.h"
#include "battle/players/LocalPlayer.h"
#include "core/entities/EntitiesContext.h"
#include "core/mediation/Updatables.h"
#include "players/character/Character.h"
#include "shell/resources/Icons.h"

namespace battle {

class StatusPanelView final : public shell::APanelView {
public:
    using APanelView::APanelView;

    // Members are initialised in the order of declaration, so `body` must stay above the gauges
    // that use it as their parent, and `hands` above its texts and slots.
    Rectangle& body = AddGround(panel, Placement::At({0, 0}, {306, 84}, {24, 22}));
    // Each gauge row is 34 high: armour covers 6 to 40 and health 44 to 78, which fits the
    // ground's height of 84.
    Gauge health{body, 44, "heart", Style::Good};
    Gauge armour{body, 6, "armour", Style::Armour};

    Rectangle& hands = AddGround(panel, Placement::At({1, 0}, {372, 84}, {-24, 22}));
    Number magazine{AddReadOut(hands, Placement::At({1, 0}, {90, 52}, {-76, 26}), Style::Title, Align::End)};
    Number storage{
        AddReadOut(hands, Placement::At({1, 0}, {60, 34}, {-10, 31}), Style::Body, Align::Start, Style::FaintInk)};
    Text& weapon = AddReadOut(hands, Placement::At({1, 0}, {200, 26}, {-14, 5}), Style::Small, Align::End);
    // The slots are 62 wide and their offsets differ by 72, which leaves a gap of 10 between them.
    Slot ability{hands, 298, "Q"};
    Slot consumable{hands, 226, "G"};
};

/// The local player's own values, and what it has in its hands.
class StatusPanelPresenter final
    : public core::Extends<AHudPanelPresenter<StatusPanelView, EPanelType::BottomPanel>, core::IUpdatable> {
public:
    StatusPanelPresenter(shell::CanvasProvider& canvas, core::EntitiesContext& entities,
                         const ILocalPlayerProvider& localPlayer, const shell::IIconsDatabase& icons)
        : Extends(canvas), _entities(entities), _localPlayer(localPlayer), _icons(icons) {}

    void Update(float deltaTime) override;

private:
    void ShowWeapon(core::EntityId self);
    void ShowAbility(core::EntityId self, const players::Character& character);
    void ShowConsumable(core::EntityId self);

    // The presenter holds references only, so these objects must outlive it.
    core::EntitiesContext& _entities;
    const ILocalPlayerProvider& _localPlayer;
    const shell::IIconsDatabase& _icons;
};

} // namespace battle
