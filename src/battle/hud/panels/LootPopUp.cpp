#include "battle/hud/panels/LootPopUp.h"

#include "inventory/ItemsConst.h"
#include "physics/PhysTransform.h"
#include "players/character/Character.h"
#include "shell/language/TranslatorExtensions.h"
#include "shell/settings/Keys.h"
#include "weapons/Weapons.h"

namespace battle {

ComparedNumber::ComparedNumber(platform::Parent parent, float top, const platform::LocalisedText& name)
    : row(AddRectangle(parent, name.Key(), Placement::At({1, 1}, {LootPopUpPanelView::NumbersWidth, 26}, {0, -top}))),
      number(AddHudText(row, Placement::Right(60, 0, 36), Style::Body, Align::End)),
      arrowBetter(AddImage(row, Placement::At({1, 0.5f}, {20, 20}, {-10, 0}), Sprite::Symbol("up"), Style::Good)),
      arrowWorse(AddImage(row, Placement::At({1, 0.5f}, {20, 20}, {-10, 0}), Sprite::Symbol("down"), Style::Bad)) {
    AddHudText(row, Placement::Inside(0, 0, 90, 0), Style::Small, Align::Start, Style::FaintTextColor).Set(name);
}

void ComparedNumber::Show(int32_t value, int32_t own) {
    number.Show(value);
    row.Object().SetActive(value != own);
    arrowBetter.Object().SetActive(value > own);
    arrowWorse.Object().SetActive(value < own);
}

LootPopUpPanelPresenter::LootPopUpPanelPresenter(
    shell::CanvasProvider& canvas, core::EntitiesContext& entities, const ILocalPlayerProvider& localPlayer,
    const inventory::IItemLootHelper& loot, const inventory::IItemLootPickUpController& pickUps,
    const weapons::IWeaponPowerCalculator& power, const shell::IWeaponInfoDatabase& infos,
    const shell::IIconsDatabase& icons, const LootClientSettings& settings, UiControls& uiControls,
    PlayerControls& playerControls, platform::Host& host)
    : Extends(canvas),
      _entities(entities),
      _localPlayer(localPlayer),
      _loot(loot),
      _pickUps(pickUps),
      _power(power),
      _infos(infos),
      _icons(icons),
      _settings(settings),
      _uiControls(uiControls),
      _playerControls(playerControls),
      _host(host) {}

void LootPopUpPanelPresenter::Subscribe() {
    _uiControls.OpenLootPopUp.Subscribe(subscribed, [this](core::EntityId loot) {
        const auto* self = _entities.TryGet<players::Character>(_localPlayer.EntityId());
        if (self && IsAlive(*self)) {
            _lootList.Add(loot);
        }
    });
    _uiControls.CloseLootPopUp.Subscribe(subscribed, [this](core::EntityId loot) { _lootList.Remove(loot); });
    const auto request = [this] {
        _requestedLoot = _currentLoot;
        _secondsToRequest = 0;
        SendRequest(0);
        // Players often press the key twice. While they draw the new weapon, that mustn't return the old one.
        const auto* loot = _entities.TryGet<inventory::ItemLoot>(_requestedLoot);
        if (loot && loot->PreviousOwner == _localPlayer.EntityId()) {
            _requestedLoot = {};
        }
    };
    _uiControls.TakeOfferedWeapon.Subscribe(subscribed, request);
    // Aiming hides the panel until another weapon is the closest, or until the held weapon or the pick-up key changes.
    _playerControls.Aim.Subscribe(subscribed, [this] { Hide(); });
    view->take.isSelectable = false; // without a click, because picking up a weapon has a sound of its own
    view->take.OnClick.Subscribe(subscribed, [this, request] {
        constexpr float MinSeconds = 0.1f; // seconds between two intentional clicks
        if (_sinceClick >= MinSeconds) {
            _sinceClick = 0;
            request();
        }
    });
}

void LootPopUpPanelPresenter::OnItemLootDestroying(const inventory::ItemLootDestroyingSignal& signal) {
    _lootList.Remove(signal.LootId);
}

void LootPopUpPanelPresenter::OnPlayerDead(const players::PlayerDeadSignal& signal) {
    if (_localPlayer.IsLocal(signal.Player.EntityId)) {
        _lootList.Dispose();
    }
}

void LootPopUpPanelPresenter::Update(float deltaTime) {
    _sinceClick += deltaTime;
    SendRequest(deltaTime);
    const core::EntityId closest = FindClosest();
    const auto* hands = _entities.TryGet<weapons::Weapon>(_localPlayer.EntityId());
    const auto held = hands ? hands->WeaponInstance : nullptr;
    const std::string key = GetKeyPrefix(shell::KeyAction::PickUpWeapon, _host.Input().Device());
    if (closest.IsNull()) {
        _currentLoot = {};
        Hide();
    } else if (closest != _currentLoot || held != _comparedWith || key != _key) {
        _currentLoot = closest;
        _comparedWith = held;
        _key = key;
        Show(closest, held.get());
    }
}

void LootPopUpPanelPresenter::SendRequest(float deltaTime) {
    constexpr float RepeatSeconds = 0.3f; // a server may still have been busy with the player's last action
    if (!_lootList.Has(_requestedLoot)) {
        _requestedLoot = {};
        return;
    }
    _secondsToRequest -= deltaTime;
    if (_secondsToRequest <= 0 && _pickUps.CanPickUp(_localPlayer.EntityId(), _requestedLoot)) {
        _secondsToRequest = RepeatSeconds;
        _playerControls.LootPickUp(_requestedLoot);
    }
}

core::EntityId LootPopUpPanelPresenter::FindClosest() const {
    const auto* self = _entities.TryGet<physics::PhysTransform>(_localPlayer.EntityId());
    core::EntityId closest;
    float minDistance = 100; // metres; loot farther away is ignored
    for (const core::EntityId loot : _lootList.Values()) {
        const auto* transform = _entities.TryGet<physics::PhysTransform>(loot);
        const float distance = self && transform ? transform->Position().distance(self->Position()) : minDistance;
        if (distance < minDistance) {
            closest = loot;
            minDistance = distance;
        }
    }
    return closest;
}

void LootPopUpPanelPresenter::Show(core::EntityId lootId, const inventory::WeaponInstance* held) {
    constexpr int32_t PowerOfFists = 1;
    const auto* item = _entities.TryGet<inventory::ItemLoot>(lootId);
    const auto* loot = _entities.TryGet<inventory::WeaponLoot>(lootId);
    if (!view || !item || !loot) {
        return;
    }
    view->take.Area().placement = HudStyle::LootPopUp(_host.Input().Device());
    const bool hasWeapon = held && !IsFists(held);
    const int32_t power = _power.GetPower(item->ItemId, loot->UpgradeLevel, loot->Attachments);
    const int32_t own = hasWeapon ? _power.GetPower(held->ItemId, held->UpgradeLevel, held->Attachments) : PowerOfFists;
    const inventory::WeaponItem* weapon = _loot.TryGetWeaponItem(lootId);
    const Color color = weapon ? ColorOf(_settings.PopUpColorByRarity, weapon->Rarity) : Color{0, 0, 0, 1};
    if (const shell::WeaponInfo* info = _infos.Get(item->ItemId)) {
        view->lootIcon.sprite = _icons.Get(info->Icons.OutlinedIcon).Sprite;
    }
    view->lootBackground.tint = Style::Faded(color, 0.45f);
    view->lootName.Set(shell::TranslatorExtensions::GetWeapon(item->ItemId));
    view->lootName.color = Style::Lighter(color, 0.45f);
    // Only weapons of the same type are called stronger or weaker: a pistol isn't better than a sniper rifle just
    // because of its damage per second.
    const bool isOfOneKind = hasWeapon && weapon && weapon->Type == held->Type;
    const int32_t better = isOfOneKind ? power - own : 0;
    view->hint.color = better > 0 ? Style::Good : better < 0 ? Style::Lighter(Style::Bad, 0.3f) : Style::TextColor;
    view->hint.Set({better > 0   ? "Windows/Battle.Loot.Stronger"
                    : better < 0 ? "Windows/Battle.Loot.Weaker"
                                 : "Windows/Battle.Loot.Take",
                    {{"key", _key}}});
    view->weaponPower.Show(power, own);
    view->weaponDamage.Show(
        _power.GetDamage(item->ItemId, loot->UpgradeLevel, loot->Attachments),
        hasWeapon ? _power.GetDamage(held->ItemId, held->UpgradeLevel, held->Attachments)
                  : _power.GetDamage(inventory::ItemsConst::Fist, 0, std::vector<inventory::AttachmentId>()));
    view->take.Object().SetActive(true);
}

} // namespace battle
