#pragma once

#include "battle/hud/HudStyle.h"
#include "battle/input/Controls.h"
#include "battle/loot/LootClientSettings.h"
#include "battle/players/LocalPlayer.h"
#include "core/entities/EntitiesContext.h"
#include "core/mediation/Updatables.h"
#include "core/tables/Database.h"
#include "inventory/Loot.h"
#include "match/GameplaySignals.h"
#include "platform/host/Host.h"
#include "players/signals/PlayerListeners.h"
#include "shell/resources/Icons.h"
#include "shell/resources/InfoTables.h"
#include "weapons/WeaponPower.h"

namespace battle {

/// A stat of the weapon on the ground, and whether it is higher than the held weapon's.
class ComparedNumber {
public:
    ComparedNumber(platform::Parent parent, float top, const platform::LocalisedText& name);

    void Show(int32_t value, int32_t own);

    Rectangle& row;
    NumberText number;
    Image& arrowBetter;
    Image& arrowWorse;
};

class LootPopUpPanelView final : public shell::APanelView {
public:
    using APanelView::APanelView;

    platform::Button& take = AddTouchArea(panel, HudStyle::LootPopUp(platform::InputDevice::Keys));
    Rectangle& background = AddHudBackground(take, Placement::Fill());
    Image& lootBackground = AddImage(take, Placement::Left(76), Sprite::Round(Style::Corner));
    Image& lootIcon = AddImage(lootBackground, Placement::Fill(9), Sprite::Symbol("rifle"));
    Text& lootName = AddHudText(take, Placement::Inside(90, 8, NumbersWidth, 36), Style::Body, Align::Start);
    Text& hint = AddHudText(take, Placement::Inside(90, 40, NumbersWidth, 8), Style::Small, Align::Start);
    ComparedNumber weaponPower{take, 10, "Windows/Weapon.Power"};
    ComparedNumber weaponDamage{take, 40, "Windows/Weapon.Hit"};

    static constexpr float NumbersWidth = 194;
};

/// Offers the closest weapon on the ground within reach, and shows whether it is better than the held one. If the
/// player asks for it while their hands are busy, e.g. reloading, they get it once their hands are free.
class LootPopUpPanelPresenter final
    : public core::Extends<shell::APanelPresenter<LootPopUpPanelView>, players::IPlayerDeadListener,
                           inventory::IItemLootDestroyingListener, match::IGameOverListener, core::IUpdatable> {
public:
    LootPopUpPanelPresenter(shell::CanvasProvider& canvas, core::EntitiesContext& entities,
                            const ILocalPlayerProvider& localPlayer, const inventory::IItemLootHelper& loot,
                            const inventory::IItemLootPickUpController& pickUps,
                            const weapons::IWeaponPowerCalculator& power, const shell::IWeaponInfoDatabase& infos,
                            const shell::IIconsDatabase& icons, const LootClientSettings& settings,
                            UiControls& uiControls, PlayerControls& playerControls, platform::Host& host);

    void Subscribe() override;
    void Update(float deltaTime) override;
    void OnPlayerDead(const players::PlayerDeadSignal& signal) override;
    void OnItemLootDestroying(const inventory::ItemLootDestroyingSignal& signal) override;
    void OnGameOver(const match::GameOverSignal&) override {
        Unsubscribe(); // nothing can be picked up after the match
        _lootList.Dispose();
    }

private:
    core::EntityId FindClosest() const;
    /// Sends the player's request for a weapon as soon as they can pick it up. Forgets it if they walk away first.
    void SendRequest(float deltaTime);
    void Show(core::EntityId lootId, const inventory::WeaponInstance* held);
    void Hide() { view->take.Object().SetActive(false); }

    core::EntitiesContext& _entities;
    const ILocalPlayerProvider& _localPlayer;
    const inventory::IItemLootHelper& _loot;
    const inventory::IItemLootPickUpController& _pickUps;
    const weapons::IWeaponPowerCalculator& _power;
    const shell::IWeaponInfoDatabase& _infos;
    const shell::IIconsDatabase& _icons;
    const LootClientSettings& _settings;
    UiControls& _uiControls;
    PlayerControls& _playerControls;
    platform::Host& _host;
    core::AHashDatabase<core::EntityId> _lootList; // weapons within reach
    core::EntityId _currentLoot;
    core::EntityId _requestedLoot; // null if the player hasn't asked for any
    float _secondsToRequest = 0;   // until the request is sent again
    float _sinceClick = 1;         // seconds
    // The held weapon that the loot was compared with; null if there was none. A weak pointer would also become null
    // when the weapon is destroyed, as if there had been none.
    std::shared_ptr<const inventory::WeaponInstance> _comparedWith;
    std::string _key; // name of the pick-up key in the hint
};

} // namespace battle
