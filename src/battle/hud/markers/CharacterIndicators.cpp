/*
 * Keeps a nameplate above every other living player and decides what it displays. Update removes
 * the plates of dead or departed players, adds missing ones and passes the current team, health
 * and armour to each wanted plate. OnPlaced then picks the parts and sizes by distance, and
 * LateUpdate orders the visible plates by depth. Ability names arrive separately, through signals.
 */
#include "battle/hud/markers/CharacterIndicators.h"

#include "shell/language/TranslatorExtensions.h"

#include <cmath>

namespace battle {

// The filler is a child of the background with a margin of 1, so hiding or resizing the background
// affects the whole bar.
CharacterIndicatorView::Bar::Bar(Rectangle& area, const Color& color)
    : background(AddImage(area, {}, Sprite::Round(3), Style::TextShadow).Area()),
      filler(AddImage(background, Placement::Fill(1), Sprite::Round(2), color)),
      progress(filler.Object().Add<platform::ProgressImage>(0.0f)) {}

void CharacterIndicatorView::Bar::Set(float fraction, const CharacterIndicatorSettings& settings) {
    constexpr float MinChange = 0.001f;
    // `last` is the value most recently sent to the bar, not the previous input. Slow changes
    // therefore add up until they exceed the threshold, and an unchanged value doesn't restart the
    // animation.
    if (std::abs(fraction - last) > MinChange) {
        last = fraction;
        if (background.Object().IsActive()) {
            progress.Animate(fraction, settings.Duration, settings.Ease);
        } else {
            progress.SetProgress(fraction); // the old value was hidden, so there is nothing to animate
        }
    }
}

void CharacterIndicatorView::Init(const LocalisedText& nickname) {
    _nickname.Set(nickname);
    _status.Set("");
    _leadersMark.Object().SetActive(false);
    // Plates are pooled, so the bars may still have another player's values. `last` and the
    // progress must be reset together, or Set would compare against a value that isn't displayed.
    for (Bar* bar : {&_health, &_armor}) {
        bar->last = 1;
        bar->progress.SetProgress(1);
    }
}

void CharacterIndicatorView::SetTeam(const TeamUiStyle& style, bool isFriend) {
    _isFriend = isFriend;
    _nickname.color = TextColorOf(style.Color);
    _health.filler.tint = style.Color;
    // Teams without a background colour of their own get the shadow colour, which also clears the
    // colour of an earlier team.
    _health.background.Object().Get<Image>().tint = style.HpBarBackColor.value_or(Style::TextShadow);
}

void CharacterIndicatorView::OnPlaced() {
    const bool isNear = Distance() < settings.DistanceToShowNickname;
    const platform::Vector2 size = isNear ? settings.Bar : settings.SmallBar;
    _nickname.Object().SetActive(_isFriend && isNear);
    _health.background.Object().SetActive(!_isFriend);
    _health.background.placement = Placement::Middle(size);
    // Tests the target value instead of the animated one, so the bar disappears as soon as the
    // armour is gone.
    _armor.background.Object().SetActive(!_isFriend && _armor.last > 0);
    // Sits one unit above the health bar: the large bar is 7 high, which gives an offset of 8.
    _armor.background.placement = Placement::Middle(size, {0, size.y + 1});
}

void CharacterIndicatorsPanelPresenter::Update(float) {
    const auto* self = _entities.TryGet<players::Character>(_localPlayer.EntityId());
    if (!view || !self) {
        return;
    }
    // Dead players lose their plate here, and AddMissing creates a fresh one with full bars after
    // the respawn.
    _plates.ReturnIf([&](const CharacterIndicatorView& plate) {
        const auto* character = _entities.TryGet<players::Character>(plate.TargetId);
        return !character || IsDead(*character);
    });
    AddMissing();
    for (CharacterIndicatorView* plate : _plates.Active()) {
        Show(*plate, *self);
    }
}

void CharacterIndicatorsPanelPresenter::AddMissing() {
    for (auto [id, character] : _entities.All<players::Character>()) {
        const auto* profile = _entities.TryGet<players::Profile>(id);
        // The check for an existing plate prevents duplicates, since this runs on every update. A
        // character without a profile is skipped until it has one, because the plate needs the
        // nickname.
        if (profile && IsAlive(character) && !_localPlayer.IsLocal(id) && !_plates.Find(id)) {
            _plates.Add(id).Init(Plain(profile->Nickname));
        }
    }
}

void CharacterIndicatorsPanelPresenter::Show(CharacterIndicatorView& plate, const players::Character& self) const {
    const core::EntityId id = plate.TargetId;
    const auto& character = *_entities.Get<players::Character>(id);
    const bool isFriend = IsFriend(self, character);
    const shell::GameSettingsData& chosen = _settings.Data();
    // Friends depend on their setting alone. Enemies need their own setting and must also be the
    // target under the local player's aim.
    plate.IsWanted =
        isFriend ? chosen.ShowCharacterIndicatorsTeammates : chosen.ShowCharacterIndicatorsEnemies && id == _aim.Id();
    // An unwanted plate keeps its old values; they are brought up to date when it is wanted again.
    if (plate.IsWanted) {
        plate.SetTeam(_styles.GetPlayerStyle(id), isFriend);
        plate.SetHealth(GetHealthPercent(character));
        plate.SetArmor(GetArmorPercent(character));
        plate.SetLeader(_matchStatus.Leader().Id == id);
    }
}

void CharacterIndicatorsPanelPresenter::LateUpdate(float) {
    _byDistance.clear();
    std::ranges::copy_if(_plates.Active(), std::back_inserter(_byDistance), &CharacterIndicatorView::IsVisible);
    // Farthest first, because later siblings are drawn on top. Players at 5, 30 and 10 metres are
    // ordered 30, 10, 5, so the nearest gets the highest index.
    std::ranges::sort(_byDistance, std::ranges::greater(), &CharacterIndicatorView::Distance);
    for (size_t i = 0; i < _byDistance.size(); ++i) {
        // Writes the index only if it differs, so a stable order changes nothing in the hierarchy.
        if (_byDistance[i]->Object().SiblingIndex() != i) {
            _byDistance[i]->Object().SetSiblingIndex(i);
        }
    }
}

void CharacterIndicatorsPanelPresenter::OnAbilityStateChanged(const inventory::AbilityStateChangedSignal& signal) {
    // Players without a plate, such as the local player, are ignored.
    if (CharacterIndicatorView* plate = _plates.Find(signal.OwnerId)) {
        // Only shows the name of the active ability. Sprinting and flying are obvious.
        const auto* ability = _entities.TryGet<inventory::ActiveAbility>(signal.OwnerId);
        // The signal must match the ability that the owner has now. In all other cases the status
        // is set to an empty text, which removes the name when the ability ends.
        const bool isOn =
            signal.State == inventory::EAbilityState::Active && ability && ability->Id == signal.AbilityId;
        plate->SetStatus(isOn ? shell::TranslatorExtensions::GetAbility(signal.AbilityId) : LocalisedText());
    }
}

} // namespace battle
