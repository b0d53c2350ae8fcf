/*
 * Turns signals about aim, damage and deaths into what stands around the middle of the screen and
 * in the list of deaths. The handlers mostly just take notes: an id, a clock set back to zero, a
 * new entry at the front of a list. Update then ages these notes and sets the widgets from them,
 * so most changes show with the next Update, and the clocks stand still while there is no view.
 * The name of a victim is an exception, as its handler writes it straight into the view.
 */
#include "battle/hud/FightPanel.h"

#include "core/math/QuaternionUtility.h"
#include "core/text/Format.h"
#include "physics/PhysTransform.h"
#include "players/character/Character.h"
#include "weapons/Weapons.h"

#include <cmath>
#include <numbers>

namespace battle {

namespace {

constexpr float DeathShownSeconds = 6;
constexpr float HitShownSeconds = 0.25f;
constexpr float KillShownSeconds = 0.8f;
// Outlasts the mark of the kill by a second: the mark has faded after 0.8 s, the name stays for
// 1.8 s.
constexpr float KillNamedSeconds = 1.8f;
constexpr float MarkSeconds = 1.4f;

} // namespace

// The arrow hangs 170 units above a pivot without a size. Turning the pivot therefore carries the
// arrow around the middle in a circle and keeps it pointing outwards.
DamageMark::DamageMark(platform::Parent parent) : _pivot(AddRectangle(parent, "Damage", Placement::Middle({0, 0}))) {
    AddImage(_pivot, Placement::Middle({110, 64}, {0, 170}), Sprite::Symbol("up"), Style::Bad).Area().hasShadow = true;
    _pivot.Object().SetActive(false);
}

// Keeps the place from which the blow came, and does not follow whoever dealt it. The mark becomes
// visible with the next Update; one that is still in use simply starts over.
void DamageMark::Begin(const core::Vector3& source) {
    _source = source;
    _secondsLeft = MarkSeconds;
}

void DamageMark::Update(const platform::SceneObject& camera, float deltaSeconds) {
    // Held at zero, which hides the mark and makes it a first choice for the next blow. It fades
    // evenly: with 0.7 of 1.4 seconds left, alpha is 0.5.
    _secondsLeft = std::max(_secondsLeft - deltaSeconds, 0.0f);
    _pivot.Object().SetActive(_secondsLeft > 0);
    _pivot.alpha = _secondsLeft / MarkSeconds;
    const btVector3 way = _source - camera.Position();
    const btVector3 forward = camera.Forward();
    // The difference of two headings on the ground, each measured from +z towards +x; height plays
    // no part. If the camera looks along +z and the source lies at +x, this is 90 - 0 = 90
    // degrees, and the turn by -90 puts the arrow on the right. It is worked out anew at each
    // Update, so the arrow stays true while the player turns.
    const float angle = std::atan2(way.x(), way.z()) - std::atan2(forward.x(), forward.z());
    _pivot.Object().SetLocalRotation(core::QuaternionUtility::RotationYawPitchRollDeg(
        {0, 0, -angle * 180 / std::numbers::pi_v<float>})); // clockwise as seen from above
}

// The header declares _row and _ground before the parts that are put into them, and members are
// built in that order. The parts are added as killer, weapon, victim, which is how the row reads.
DeathRow::DeathRow(platform::Parent parent)
    : _row(AddStack(parent, Placement::Middle({0, 28}), Direction::Right)),
      _ground(AddStack(_row, Placement::Middle({0, 28}), Direction::Right, 10, 4)),
      _killer(AddLabel(_ground, "", TextOf(Style::Body))),
      _weapon(AddImage(_ground, Placement::Middle({34, 24}), Sprite::Symbol("skull"))),
      _victim(AddLabel(_ground, "", TextOf(Style::Body))) {
    _row.alignment = 1;
    _ground.Object().Add<platform::Plate>(Style::Faded(Style::Panel, 0.5f));
    _killer.Area().hasShadow = _victim.Area().hasShadow = _weapon.Area().hasShadow = true;
}

// Sets every part anew, since a row does not belong to one death: each new death moves the older
// ones a row down.
void DeathRow::Show(const Event& event) {
    _row.Object().SetActive(true);
    _killer.Set(event.killer);
    _killer.color = event.killerInk;
    _weapon.sprite = event.weapon;
    _victim.Set(event.victim);
    _victim.color = event.victimInk;
}

FightPanelView::FightPanelView(Rectangle& panel) : APanelView(panel) {
    constexpr float Gap = 7;
    constexpr float Length = 9;
    for (const platform::Vector2 way : {platform::Vector2{1, 0}, {-1, 0}, {0, 1}, {0, -1}}) {
        const platform::Vector2 size = way.x != 0 ? platform::Vector2{Length, 2} : platform::Vector2{2, Length};
        // The middle of an arm: 7 + 9 / 2 = 11.5 units out, so that the arm reaches from 7 to 16
        // and leaves the centre free for the dot.
        const platform::Vector2 place = way * (Gap + Length / 2);
        // Added before the arm itself, so that it lies beneath it, and 2 units larger each way,
        // which leaves a rim of 1 unit.
        AddImage(cross, Placement::Middle(size + platform::Vector2{2, 2}, place), Sprite::Plain(), Style::TextShadow);
        AddImage(cross, Placement::Middle(size, place), Sprite::Plain());
    }
}

void FightPanelPresenter::Update(float deltaTime) {
    if (!view) {
        return;
    }
    const auto* self = _entities.TryGet<players::Character>(_localPlayer.EntityId());
    // A player without a character counts as dead.
    const bool isAlive = self && IsAlive(*self);
    // Must come before ShowAimedAt, which learns from the dot whether the player is alive.
    ShowAim(isAlive, deltaTime);
    ShowAimedAt();
    ShowDeaths(deltaTime);
    MarkLockedOn();
    for (DamageMark& mark : view->damageMarks) {
        mark.Update(_camera.Get().Object(), deltaTime);
    }
}

void FightPanelPresenter::ShowAim(bool isAlive, float deltaTime) {
    const auto* weapon = _entities.TryGet<weapons::Weapon>(_localPlayer.EntityId());
    view->cross.Object().SetActive(isAlive && !(weapon && weapon->WasAiming)); // sights have their own
    view->dot.Object().SetActive(isAlive);
    view->strike.Set(isAlive && _canStrike ? "Windows/Battle.Strike" : "");
    _hitSeconds += deltaTime;
    _killSeconds += deltaTime;
    // Both shares fall evenly from 1 to 0: 0.4 s after a kill, this one is 1 - 0.4 / 0.8 = 0.5.
    // While it is above zero it decides colour and size, so a hit during that time does not change
    // the look of the kill.
    const float killShare = std::max(1 - _killSeconds / KillShownSeconds, 0.0f);
    const float hitShare = std::max(1 - _hitSeconds / HitShownSeconds, 0.0f);
    view->hit.Object().SetActive(killShare > 0 || hitShare > 0);
    view->hit.shades = killShare > 0 ? Style::Faded(Style::Bad, killShare) : Style::Faded(Style::Ink, hitShare);
    constexpr float LeapSeconds = 0.15f; // in which the mark of a kill closes on its place
    // Starts at 2.3, is 1.8 after 0.075 s, and stays at 1.3 from 0.15 s on, so the mark of a kill
    // remains larger than that of a hit.
    const float leap = 1.3f + std::max(1 - _killSeconds / LeapSeconds, 0.0f);
    const float size = killShare > 0 ? leap : 1;
    view->hit.Object().SetLocalScale({size, size, 1});
    if (_killSeconds > KillNamedSeconds || !isAlive) {
        view->killed.Set("");
    }
}

void FightPanelPresenter::ShowAimedAt() {
    // Looked up at each call, because only the id is kept. If it is empty, or its entity has no
    // character or no profile, nothing is shown.
    const auto* character = _entities.TryGet<players::Character>(_aimedAt);
    const auto* profile = _entities.TryGet<players::Profile>(_aimedAt);
    const bool isShown = view->dot.Object().IsSelfActive() && character && profile && IsAlive(*character);
    view->aimedName.Object().SetActive(isShown);
    // The parent is switched, not the bar alone, so that whatever holds the bar goes with it.
    view->aimedHealth.Object().Parent()->SetActive(isShown);
    if (isShown) {
        const Color color = _styles.GetPlayerColor(_aimedAt);
        view->aimedName.Set(Plain(profile->Nickname));
        view->aimedName.color = InkOf(color);
        view->aimedHealth.shades = color;
        view->aimedHealth.fill.amount = GetHealthPercent(*character);
    }
}

void FightPanelPresenter::ShowDeaths(float deltaTime) {
    for (Death& death : _deaths) {
        death.seconds += deltaTime;
    }
    // New deaths enter at the front, so the list runs from young to old and the last ones expire
    // first. It may hold more than there are rows; those beyond the fifth stay hidden for good,
    // since they expire no later than the ones before them.
    std::erase_if(_deaths, [](const Death& death) { return death.seconds > DeathShownSeconds; });
    for (size_t i = 0; i < view->deathRows.size(); ++i) {
        if (i < _deaths.size()) {
            view->deathRows[i].Show(_deaths[i].event);
        } else {
            view->deathRows[i].Hide();
        }
    }
}

void FightPanelPresenter::MarkLockedOn() const {
    for (const weapons::TargetInfo& target : _capture.GetTargets(_localPlayer.EntityId())) {
        const float progress = _capture.GetCapturingProgress(_localPlayer.EntityId(), target.PlayerId);
        const bool isCaptured = target.Status == weapons::ECaptureStatus::Captured;
        const auto* transform = _entities.TryGet<physics::PhysTransform>(target.PlayerId);
        // A target that is neither captured nor in progress gets no label. Progress is a share, so
        // 0.37 reads as 37 %.
        if (transform && (isCaptured || progress > 0)) {
            _host.Lines().AddLabel(transform->Position() + btVector3(0, 2.3f, 0),
                                   isCaptured ? Words("Windows/Battle.LockedOn").ToText()
                                              : core::Format("{0:F0} %", 100 * progress),
                                   Style::Bad);
        }
    }
}

void FightPanelPresenter::OnPlayerDead(const players::PlayerDeadSignal& signal) {
    if (!view) {
        return;
    }
    if (_localPlayer.IsLocal(signal.Player.EntityId)) {
        _aimedAt = {}; // the dead aim at nobody, and nobody says so
        std::ranges::for_each(view->damageMarks, &DamageMark::End);
    }
    // Killing oneself is no kill to celebrate, though killer and victim are then both local.
    const bool isOwnKill =
        _localPlayer.IsLocal(signal.Killer.EntityId) && !_localPlayer.IsLocal(signal.Player.EntityId);
    if (isOwnKill) {
        // Set before the victim's profile is looked up, so the mark appears even if there is no
        // name to show.
        _killSeconds = 0;
    }
    const auto* killer = _entities.TryGet<players::Profile>(signal.Killer.EntityId);
    const auto* victim = _entities.TryGet<players::Profile>(signal.Player.EntityId);
    if (!victim) {
        return;
    }
    if (isOwnKill) {
        view->killed.Set(Words("Windows/Battle.Killed", {{"victim", victim->Nickname}}));
    }
    const std::string& weapon = signal.Damage.DamageItemId.TargetItemId.ToText();
    // Faint without a profile, the accent for the local player, otherwise the player's colour made
    // fit for text.
    const auto inkOf = [&](core::EntityId player, const players::Profile* profile) {
        return !profile                       ? Style::FaintInk
               : _localPlayer.IsLocal(player) ? Style::Accent
                                              : InkOf(_styles.GetPlayerColor(player));
    };
    const Color killerInk = inkOf(signal.Killer.EntityId, killer);
    const bool isOwnDoing = signal.Killer.EntityId == signal.Player.EntityId;
    // Whoever caused their own death leaves the killer's place empty, so the row shows only weapon
    // and victim. A killer without a profile is named as the arena. A weapon without an icon of
    // its own gets the skull.
    _deaths.insert(_deaths.begin(),
                   Death{{.killer = isOwnDoing ? Words()
                                    : killer   ? Plain(killer->Nickname)
                                               : Words("Windows/Battle.Arena"),
                          .victim = Plain(victim->Nickname),
                          .killerInk = killerInk,
                          .victimInk = inkOf(signal.Player.EntityId, victim),
                          .weapon = _icons.Get(_icons.Has(weapon) ? weapon : "CombatLogSkull").Sprite}});
}

void FightPanelPresenter::OnDamageApplied(const players::PlayerDamageSignal& signal) {
    const core::EntityId dealer = signal.Damage.Dealer;
    // Needs no view, unlike the marks below; damage to oneself counts neither as a hit nor as a
    // blow from somewhere.
    if (_localPlayer.IsLocal(dealer) && dealer != signal.TargetId) {
        _hitSeconds = 0;
    }
    const auto* from = _entities.TryGet<physics::PhysTransform>(dealer);
    if (view && from && _localPlayer.IsLocal(signal.TargetId) && dealer != signal.TargetId) {
        // Picks the mark with the least time left: one that has run out if there is any, otherwise
        // the one nearest its end. A fifth blow in quick succession thus replaces the oldest mark.
        std::ranges::min_element(view->damageMarks, {}, &DamageMark::SecondsLeft)->Begin(from->Position());
    }
}

void FightPanelPresenter::OnDamageableUnderRay(core::EntityId playerId, core::EntityId damageableId, float) {
    if (_localPlayer.IsLocal(playerId)) {
        _aimedAt = damageableId;
    }
}

// Forgets the present target whichever one the second id names, so the exit from one target has to
// arrive before the entry into the next.
void FightPanelPresenter::OnDamageableExitRay(core::EntityId playerId, core::EntityId) {
    if (_localPlayer.IsLocal(playerId)) {
        _aimedAt = {};
    }
}

} // namespace battle
