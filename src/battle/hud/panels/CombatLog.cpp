#include "battle/hud/panels/CombatLog.h"

namespace battle {

constexpr float Height = 24; // small enough for five lines to end above the headline

CombatLogItemView::CombatLogItemView(platform::Parent parent)
    : _row(AddStack(parent, Placement::Middle({0, Height}), platform::Direction::Right)),
      _fader(_row.Object().Add<Fader>()),
      _background(AddStack(_row, Placement::Middle({0, Height}), platform::Direction::Right, 10, 4)),
      _killer(AddLabel(_background, "", TextOf(Style::Body))),
      _weapon(AddImage(_background, Placement::Middle({34, 24}), Sprite::Symbol("skull"))),
      _victim(AddLabel(_background, "", TextOf(Style::Body))) {
    _row.alignment = 1;
    _background.Object().Add<platform::Plate>(Style::Faded(Style::Panel, 0.5f));
    _killer.Area().hasShadow = _victim.Area().hasShadow = true;
    _weapon.Area().hasShadow = true;
    Hide();
}

void CombatLogItemView::Init(const CombatLogData& data, const CombatLogSettings& settings) {
    _killer.Object().SetActive(!data.Killer.empty());
    _killer.Set(Plain(data.Killer));
    _killer.color = data.KillerColor;
    _weapon.sprite = data.WeaponSprite;
    _victim.Set(Plain(data.Victim));
    _victim.color = data.VictimColor;
    _row.Object().SetSiblingIndex(CombatLogSettings::LogsAmount); // moves it below the others
    _row.Object().SetActive(true);
    _fader.Flash(settings.FadeTime, settings.VisibleTime);
}

void CombatLogItemView::Update() const {
    if (IsVisible() && !_fader.IsFading()) {
        Hide();
    }
}

CombatLogPanelView::CombatLogPanelView(Rectangle& panel) : APanelView(panel) {
    for (size_t i = 0; i < CombatLogSettings::LogsAmount; ++i) {
        _itemViews.push_back(std::make_unique<CombatLogItemView>(_container));
    }
}

void CombatLogPanelView::ShowLog(const CombatLogData& data) {
    const auto free = std::ranges::find_if(_itemViews, [](const auto& item) { return !item->IsVisible(); });
    const auto line = free == _itemViews.end() ? _itemViews.begin() : free;
    std::rotate(line, line + 1, _itemViews.end());
    _itemViews.back()->Init(data, settings);
}

void CombatLogPanelView::OnUpdate(float) {
    for (const auto& item : _itemViews) {
        item->Update();
    }
}

void CombatLogPanelPresenter::OnPlayerDead(const players::PlayerDeadSignal& signal) {
    const players::Profile* killer = _profiles.TryGet(signal.Killer.EntityId);
    const players::Profile* victim = _profiles.TryGet(signal.Player.EntityId);
    if (view && view->IsRunning() && victim) {
        view->ShowLog({.Killer = killer ? killer->Nickname : "",
                       .KillerColor = killer ? ColorOf(*killer) : Color(),
                       .Victim = victim->Nickname,
                       .VictimColor = ColorOf(*victim),
                       .WeaponSprite = SpriteOf(signal.Damage.DamageItemId.TargetItemId)});
    }
}

Color CombatLogPanelPresenter::ColorOf(const players::Profile& profile) const {
    return _localPlayer.IsLocal(profile.EntityId) ? view->settings.PlayerColor
                                                  : TextColorOf(_styles.GetTeamColor(profile.PlayerTeam));
}

const Sprite& CombatLogPanelPresenter::SpriteOf(const inventory::ItemId& id) const {
    using enum inventory::EItemType;
    const inventory::Item* item = _items.TryGet(id);
    const shell::WeaponInfo* weapon = item && item->Type == Weapon ? _weapons.Get(id) : nullptr;
    return _icons
        .Get(weapon                            ? weapon->Icons.WhiteIcon
             : item && item->Type == Explosive ? id.ToText()
                                               : "CombatLogSkull")
        .Sprite;
}

} // namespace battle
