/*
 * Draws the overlay of the match. Signals only leave notes: the time since the followed player
 * last hit someone, the recent deaths and the name of that player's killer. OnUpdate ages these
 * notes, switches the key help and labels the targets being locked on; OnDraw combines them with
 * the players' components and adds signs to the draw list. Components are looked up again each
 * time, and a player without a character or a profile gets no panel.
 */
#include "sandbox/Hud.h"

#include "battle/map/Map.h"
#include "core/text/Format.h"
#include "inventory/ActiveAbilities.h"
#include "inventory/ItemsConst.h"
#include "physics/PhysTransform.h"
#include "platform/drawing/DrawList.h"
#include "players/character/Character.h"
#include "weapons/Consumables.h"
#include "weapons/Weapons.h"

#include <algorithm>
#include <cmath>

namespace sandbox {

using platform::Color;

namespace {

constexpr Color White{0.95f, 0.97f, 1};
constexpr Color Shade{0.03f, 0.05f, 0.08f, 0.55f};

/// Light enough to be read on the shade.
Color TextColor(core::EPlayerTeam team) {
    const Color color = battle::TeamColor(team);
    // Lifts each channel from the range 0 to 1 into 0.45 to 1: 0.2 becomes 0.56, and 1 stays 1.
    return {0.45f + 0.55f * color.r, 0.45f + 0.55f * color.g, 0.45f + 0.55f * color.b};
}

} // namespace

Hud::Hud(platform::Host& host, const Viewpoint& viewpoint, core::EntitiesContext& entities,
         players::IPlayerBusSubscriber& bus, const Shots& shots, const weapons::ITargetCaptureController& capture)
    : _host(host), _viewpoint(viewpoint), _entities(entities), _shots(shots), _capture(capture) {
    // _signals holds both subscriptions. Their handlers use this object, so they must end no later
    // than it does.
    bus.Subscribe<players::PlayerDeadSignal>(_signals,
                                             [this](const players::PlayerDeadSignal& signal) { OnDeath(signal); });
    bus.Subscribe<players::PlayerDamageSignal>(_signals, [this](const players::PlayerDamageSignal& signal) {
        // Zero makes DrawCrosshair show the hit colour; damage dealt by others leaves the clock as
        // it is.
        _hitSeconds = signal.Damage.Dealer == _viewpoint.player ? 0 : _hitSeconds;
    });
}

void Hud::OnDeath(const players::PlayerDeadSignal& signal) {
    const auto* killer = _entities.TryGet<players::Profile>(signal.Killer.EntityId);
    const auto* victim = _entities.TryGet<players::Profile>(signal.Player.EntityId);
    // Without the victim's profile there is nothing to show. A missing killer is fine and is named
    // as the arena, with no team.
    if (!victim) {
        return;
    }
    // The newest goes to the front, so DrawDeaths lists it at the top.
    _deaths.push_front({killer ? killer->Nickname : "The arena", victim->Nickname,
                        killer ? killer->PlayerTeam : core::EPlayerTeam::None, victim->PlayerTeam});
    if (signal.Player.EntityId == _viewpoint.player) {
        // Kept apart from the list, whose entries vanish after ShownSeconds, while the wait for
        // the respawn may last longer.
        _ownKiller = _deaths.front().killer;
    }
}

void Hud::OnUpdate(float deltaSeconds) {
    constexpr float ShownSeconds = 6;
    _hitSeconds += deltaSeconds;
    for (Death& death : _deaths) {
        death.seconds += deltaSeconds;
    }
    std::erase_if(_deaths, [](const Death& death) { return death.seconds > ShownSeconds; });
    // Flips only in the frame of the press, since XOR with false changes nothing.
    _showsKeys ^= _host.Input().WasPressed(platform::Key::F2);
    MarkLockedOn();
}

void Hud::MarkLockedOn() const {
    for (const weapons::TargetInfo& target : _capture.GetTargets(_viewpoint.player)) {
        const float progress = _capture.GetCapturingProgress(_viewpoint.player, target.PlayerId);
        const bool isCaptured = target.Status == weapons::ECaptureStatus::Captured;
        // Targets without any progress get no label. A progress of 0.42 reads "42 %".
        if (isCaptured || progress > 0) {
            const core::Vector3& place = _entities.Get<physics::PhysTransform>(target.PlayerId)->Position();
            _host.Lines().AddLabel(place + core::Vector3(0, 2.3f, 0),
                                   isCaptured ? "Locked on" : core::Format("{0:F0} %", 100 * progress),
                                   {1, 0.35f, 0.25f});
        }
    }
}

void Hud::OnDraw(platform::DrawList& list) {
    const auto* character = _entities.TryGet<players::Character>(_viewpoint.player);
    const bool isFree = _viewpoint.view == EView::Free;
    if (character && IsAlive(*character)) {
        DrawCrosshair(list);
    } else if (character && !isFree && !_ownKiller.empty()) { // or it has yet to appear
        std::string wait = core::Format("Killed by {0}.", _ownKiller);
        if (character->IsRespawnActive) {
            // Rounded up, so that 0.2 s left reads 1 and not 0; a negative delay counts as 0.
            wait += core::Format(" Back in {0:F0} s", std::ceil(std::max(character->RespawnDelay, 0.0f)));
        }
        // A sign has an anchor as a share of the picture, an offset from it and a size. This box
        // is 340 wide and starts 170 to the left of its anchor, so it is centred.
        list.signs.push_back({{0.5f, 0.3f}, {-170, -8}, {340, 34}, Shade, ""});
        list.signs.push_back({{0.5f, 0.3f}, {}, {}, White, wait});
    }
    // The free camera belongs to nobody, so the player's own panel is left out. The target's panel
    // on the right and the deaths are drawn in every view.
    if (!isFree) {
        DrawPlayer(list, _viewpoint.player, 0);
    }
    if (!_shots.Target().IsNull()) {
        DrawPlayer(list, _shots.Target(), 1);
    }
    DrawDeaths(list);
    if (_showsKeys) {
        // The size can't be given as a share of the picture, so the strip is simply made wider
        // than the picture.
        constexpr float FullWidth = 1e5f;
        list.signs.push_back({{0, 1}, {0, -28}, {FullWidth, 28}, Shade, ""});
        list.signs.push_back({{0.5f, 1}, {0, -24}, {}, White, Keys()});
    }
}

std::string Hud::Keys() const {
    const auto* player = _entities.TryGet<players::Player>(_viewpoint.player);
    const char* ways = "";
    if (_viewpoint.view == EView::Free) {
        ways = "WASD fly   E up   Q down   Shift faster   ";
    } else if (player && player->Type == players::EPlayerType::Local) {
        ways = "WASD move  Space jump  Shift sprint  F jetpack  1-2 draw  3 throw  4 fists  E take  Click shoot  "
               "Right click aim  R reload  C strike  Q ability  G use  B mode  ";
    }
    return core::Format("{0}V view  F1 physics  F2 hide", ways);
}

void Hud::DrawCrosshair(platform::DrawList& list) const {
    constexpr float Gap = 4;
    constexpr float Length = 6;
    constexpr float HitShownSeconds = 0.15f;
    const Color color = _hitSeconds < HitShownSeconds ? Color{1, 0.35f, 0.25f} : Color{1, 1, 1, 0.9f};
    // The four bars leave a gap in the middle: the left one runs from -10 to -4, the right one
    // from 4 to 10. The shade behind each is one unit larger on every side, hence the offset less
    // 1 and the size plus 2.
    for (const auto& [offset, size] : {std::pair<core::Vector2, core::Vector2>{{-Gap - Length, -1}, {Length, 2}},
                                       {{Gap, -1}, {Length, 2}},
                                       {{-1, -Gap - Length}, {2, Length}},
                                       {{-1, Gap}, {2, Length}}}) {
        list.signs.push_back({{0.5f, 0.5f}, offset - core::Vector2{1, 1}, size + core::Vector2{2, 2}, Shade, ""});
        list.signs.push_back({{0.5f, 0.5f}, offset, size, color, ""});
    }
}

void Hud::DrawPlayer(platform::DrawList& list, core::EntityId id, float side) const {
    constexpr float Width = 230;
    constexpr float Margin = 12;
    constexpr float Line = 20;
    const auto* character = _entities.TryGet<players::Character>(id);
    const auto* profile = _entities.TryGet<players::Profile>(id);
    if (!character || !profile) {
        return;
    }
    const players::CharacterModel& model = character->CurrentModel;
    // Leaves 24 free on either side of the picture: the left panel starts at 24, the right one at
    // -254 and ends at -24.
    const float x = side == 0 ? 2 * Margin : -Width - 2 * Margin;
    // Seven lines for the name, four bars, the weapon and the carried item, and one for each buff:
    // two buffs give 9 * 20 + 12 = 192. A line added below has to be counted here too.
    const float height = (7 + character->Buffs.List.size()) * Line + Margin;
    // Whatever the height, the shade then ends 30 above the bottom, just clear of the strip of
    // keys, which is 28 high.
    float y = -height - 3 * Margin;
    // Text keeps to its anchor's side, so all is measured from the left of the picture or from its right.
    const auto text = [&](std::string words, const Color& color) {
        list.signs.push_back({{side, 1}, {side == 0 ? x : x + Width, y}, {}, color, std::move(words)});
        // Each text moves down one line. A bar ends with a text and so moves down by one line as
        // well, not two.
        y += Line;
    };
    const auto bar = [&](const char* name, float value, float maximum, const Color& color) {
        // The bar stays within its frame while the number is shown as it is: 150 of 100 fills the
        // bar and reads 150. A maximum of 0 gives an empty bar instead of a division by zero.
        const float share = maximum > 0 ? std::clamp(value / maximum, 0.0f, 1.0f) : 0;
        list.signs.push_back({{side, 1}, {x, y}, {Width, Line - 4}, {0, 0, 0, 0.4f}, ""});
        list.signs.push_back({{side, 1}, {x, y}, {Width * share, Line - 4}, color, ""});
        // The space keeps the words off the edge of the bar that they are aligned to.
        text(core::Format(side == 0 ? " {0} {1:F0}" : "{0} {1:F0} ", name, value), White);
    };
    list.signs.push_back({{side, 1}, {x - Margin, y - Margin / 2}, {Width + 2 * Margin, height + Margin}, Shade, ""});
    text(profile->Nickname, TextColor(profile->PlayerTeam));
    bar("Health", character->Health, model.HealthMaximum, {0.20f, 0.60f, 0.30f});
    bar("Armour", character->Armor, model.ArmorMaximum, {0.30f, 0.45f, 0.65f});
    bar("Stamina", character->Stamina, model.StaminaMaximum, {0.65f, 0.50f, 0.15f});
    bar(AbilityOf(id).c_str(), character->AbilityCharge, model.MaxCharge, {0.50f, 0.30f, 0.65f});
    text(InHand(id), White);
    text(Carried(id), White);
    for (const auto& buff : character->Buffs.List) {
        text(buff->Name(), {0.75f, 0.9f, 1});
    }
}

std::string Hud::AbilityOf(core::EntityId id) const {
    using enum inventory::EAbilityState;
    const auto* ability = _entities.TryGet<inventory::ActiveAbility>(id);
    if (!ability) {
        // Serves as the name of the bar, which is drawn even for a player without an ability.
        return "Charge";
    }
    // The Ready state alone adds nothing to the name; "ready" appears once the charge suffices
    // too. Any state besides Ready and Cooldown reads as "on".
    const char* state = ability->State == Ready
                            ? (GetAbilityIsCharged(*_entities.Get<players::Character>(id)) ? " ready" : "")
                        : ability->State == Cooldown ? " cools"
                                                     : " on";
    return ability->Id.ToText() + state;
}

std::string Hud::InHand(core::EntityId id) const {
    const auto* held = _entities.TryGet<weapons::Weapon>(id);
    const inventory::WeaponInstance* weapon = held ? held->WeaponInstance.get() : nullptr;
    if (!weapon) {
        return "Bare hands";
    }
    const std::string name = inventory::ItemsConst::NameOf(weapon->ItemId);
    // Melee weapons and fists have no ammunition to show. Others read like "name 30 + 90", the
    // magazine first and then the store.
    return IsMeleeOrFists(weapon)
               ? name
               : core::Format("{0} {1} + {2}", name, weapon->MagazineAmount, weapon->MagazineStorage);
}

std::string Hud::Carried(core::EntityId id) const {
    const auto* carried = _entities.TryGet<weapons::Consumable>(id);
    if (!carried || carried->ConsumableId.IsNull()) {
        // Even an empty text takes its line in DrawPlayer, so the height reckoned there still
        // holds.
        return "";
    }
    const std::string name = inventory::ItemsConst::NameOf(carried->ConsumableId);
    // The time is shown only during a cooldown in which the item is still available, rounded up,
    // so 2.3 reads 3 s. In all other cases the number of uses is shown.
    return carried->UseState == weapons::EConsumableState::Cooldown && carried->IsAvailable()
               ? core::Format("{0} in {1:F0} s", name, std::ceil(carried->CooldownTimer))
               : core::Format("{0} x {1}", name, carried->CurrentUsesCount);
}

void Hud::DrawDeaths(platform::DrawList& list) const {
    constexpr size_t LongestName = 5;
    float y = 14;
    for (const Death& death : _deaths) {
        std::string victim = death.victim; // filled up, so that all begin beside the word before
        // Taking the larger size means that a name is never cut: one of three letters gets two
        // spaces, and one of eight stays as it is.
        victim.resize(std::max(victim.size(), LongestName), ' ');
        list.signs.push_back({{1, 0}, {-220, y}, {208, 20}, Shade, ""});
        list.signs.push_back({{1, 0}, {-137, y}, {}, TextColor(death.killerTeam), death.killer});
        list.signs.push_back({{1, 0}, {-72, y}, {}, White, "killed"});
        list.signs.push_back({{1, 0}, {-16, y}, {}, TextColor(death.victimTeam), victim});
        // The same as the height of the shade, so the rows join without a gap.
        y += 20;
    }
}

} // namespace sandbox
