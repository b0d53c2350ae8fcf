#include "battle/hud/panels/RespawnPanel.h"

#include "physics/PhysTransform.h"
#include "shell/language/TranslatorExtensions.h"

#include <cmath>

namespace battle {

void RespawnPanelController::Activate(EPanelsFsmState gameplayPhase) {
    _gameplayPhase = gameplayPhase;
    if (!_isDead) {
        _panels.Switch(gameplayPhase);
    }
}

void RespawnPanelController::OnPlayerDead(const players::PlayerDeadSignal& signal) {
    if (_gameplayPhase && _localPlayer.IsLocal(signal.Player.EntityId)) {
        _isDead = true;
        _panels.Switch(EPanelsFsmState::Respawn);
    }
}

void RespawnPanelController::OnPlayerEnable(const players::PlayerEnableSignal& signal) {
    if (_gameplayPhase && _localPlayer.IsLocal(signal.Player.EntityId)) {
        _isDead = false;
        _panels.Switch(*_gameplayPhase);
    }
}

void RespawnPanelView::Animate(const DeathCameraSettings& settings) {
    const FlashAnimationSettings& times = settings._flashAnimationSettings;
    wound.fader.Flash(times.FadeTime, times.ColorTime + times.WaitTime);
    _settings = settings;
    _seconds = 0;
    OnUpdate(0);
}

void RespawnPanelView::OnUpdate(float deltaSeconds) {
    constexpr float CurtainHeight = 200;
    _seconds += deltaSeconds;
    const float moving = _seconds - _settings.SwitchCameraToKillerTime();
    const float share = std::clamp(moving / std::max(_settings._curtainMoveTime, 0.01f), 0.0f, 1.0f);
    topCurtain.Area().placement.size.y = bottomCurtain.Area().placement.size.y = share * CurtainHeight;
    timer.Object().SetActive(share == 1);
}

void RespawnPanelPresenter::Subscribe() {
    if (!std::exchange(_isAnimated, true)) {
        view->Animate(_settings);
    }
}

void RespawnPanelPresenter::ShowSpectatedPlayer() {
    const core::EntityId seen = _camera.Followed();
    const auto* other = _entities.TryGet<players::Profile>(seen);
    if (!view || !other || std::exchange(_spectated, seen) == seen) {
        return;
    }
    const auto* killer = _localPlayer.IsLocal(_killer) ? nullptr : _entities.TryGet<players::Profile>(_killer);
    view->spectated.Set(killer ? LocalisedText("HUD.RespawnPanel.KillerFell",
                                               {{"killerName", killer->Nickname}, {"playerName", other->Nickname}})
                               : LocalisedText("HUD.RespawnPanel.Seen", {{"playerName", other->Nickname}}));
}

bool RespawnPanelPresenter::WillRespawn(const players::Character& self) const {
    const bool endsBeforeRespawn = _matchStatus.SecondsLeft >= 0 && _matchStatus.SecondsLeft < self.RespawnDelay;
    return self.IsRespawnActive && !endsBeforeRespawn;
}

void RespawnPanelPresenter::Update(float) {
    ShowSpectatedPlayer();
    const auto* self = _entities.TryGet<players::Character>(_localPlayer.EntityId());
    if (!view || !self) {
        return;
    }
    const bool willRespawn = WillRespawn(*self);
    const int32_t seconds = willRespawn ? std::max(static_cast<int32_t>(std::ceil(self->RespawnDelay)), 0) : NoRespawn;
    if (std::exchange(_secondsShown, seconds) != seconds) {
        view->timer.Set(willRespawn ? LocalisedText("HUD.RespawnPanel.Timer", {{"timerTick", seconds}}) : _endReason);
    }
}

void RespawnPanelPresenter::ShowEndReason(const Announcement& announcement) {
    if (announcement.Definition->ControllerKind == EAnnouncementControllerKind::GameOver) {
        _endReason = announcement.Text;
        _secondsShown = NoRespawn;
        if (view) {
            view->timer.Set(_endReason);
        }
    }
}

void RespawnPanelPresenter::OnPlayerEnable(const players::PlayerEnableSignal& signal) {
    _isAnimated = _isAnimated && !_localPlayer.IsLocal(signal.Player.EntityId);
}

void RespawnPanelPresenter::OnPlayerDead(const players::PlayerDeadSignal& signal) {
    if (!view || !_localPlayer.IsLocal(signal.Player.EntityId)) {
        return;
    }
    const auto* killer = _entities.TryGet<players::Profile>(signal.Killer.EntityId);
    const bool isKilledByPlayer = killer && signal.IsKill();
    view->killerName.Set(signal.IsSelfInflicted() ? "HUD.RespawnPanel.OwnDoing"
                         : isKilledByPlayer
                             ? LocalisedText("HUD.RespawnPanel.KillerName", {{"killerName", killer->Nickname}})
                             : "HUD.RespawnPanel.KilledByEnvironment");
    view->killerName.color =
        isKilledByPlayer ? TextColorOf(_styles.GetPlayerColor(signal.Killer.EntityId)) : Style::TextColor;
    view->cause.Set(CauseOf(signal));
    view->spectated.Set({});
    // The weapon or explosive that killed the player.
    const inventory::ItemInstanceId& weapon = signal.Damage.DamageItemId;
    const bool hasIcon = !weapon.TargetItemId.IsNull() && !weapon.IsNone() && !signal.Damage.IsQuickAttack;
    view->weapon.sprite = hasIcon ? _icons.Get(weapon.TargetItemId.ToText()).Sprite : Sprite::Symbol("skull");
    _killer = _spectated = signal.Killer.EntityId;
}

LocalisedText RespawnPanelPresenter::CauseOf(const players::PlayerDeadSignal& signal) const {
    const players::DamageEntry& damage = signal.Damage;
    if (damage.DamageItemId.TargetItemId.IsNull()) {
        return {};
    }
    const bool isHeadShot =
        damage.Limb == physics::EBodyLimb::Head && damage.DamageType == inventory::EDamageType::Ballistic;
    const LocalisedText weapon = damage.IsQuickAttack
                                     ? "HUD.RespawnPanel.Cause.Strike"
                                     : shell::TranslatorExtensions::GetWeapon(damage.DamageItemId.TargetItemId);
    LocalisedText distance;
    LocalisedText health;
    const auto* killer = _entities.TryGet<players::Character>(signal.Killer.EntityId);
    const auto* from = _entities.TryGet<physics::PhysTransform>(signal.Killer.EntityId);
    const auto* to = _entities.TryGet<physics::PhysTransform>(signal.Player.EntityId);
    if (killer && from && to && from != to) {
        distance = {"HUD.RespawnPanel.Cause.Distance",
                    {{"metres", std::lround(from->Position().distance(to->Position()))}}};
        if (IsAlive(*killer)) {
            health = {"HUD.RespawnPanel.Cause.Health",
                      {{"health", static_cast<int32_t>(std::ceil(std::max(killer->Health, 0.0f)))}}};
        }
    }
    return {"HUD.RespawnPanel.Cause",
            {{"weapon", weapon},
             {"head", isHeadShot ? "HUD.RespawnPanel.Cause.Head" : ""},
             {"distance", distance},
             {"health", health}}};
}

} // namespace battle
