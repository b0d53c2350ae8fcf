#pragma once

#include "battle/hud/markers/WorldPositionToScreen.h"
#include "battle/hud/panels/TargetUnderAim.h"
#include "battle/players/LocalPlayer.h"
#include "battle/players/TeamStyles.h"
#include "inventory/ActiveAbilities.h"
#include "match/MatchStatus.h"
#include "platform/ui/Animators.h"
#include "players/character/Character.h"
#include "shell/settings/Settings.h"

namespace battle {

struct CharacterIndicatorSettings {
    float Duration = 0.3f; // seconds that a bar takes to reach a new value
    core::Ease Ease = core::Ease::InSine;
    float DistanceToShowNickname = 15; // metres; more distant players have smaller bars and no name
    platform::Vector2 Bar{84, 7};
    platform::Vector2 SmallBar{40, 5};
};

/// A nameplate above a player's head: the name of a friend, or the health and armour of an enemy.
class CharacterIndicatorView final : public WorldPositionToScreen {
public:
    explicit CharacterIndicatorView(Rectangle& area)
        : WorldPositionToScreen(area, {.VisibilityType = EPointVisibility::NoObstacle, .Height = 2.15f}) {
        _nickname.style.font = _status.style.font = &platform::Font::Bold(); // readable in front of any scenery
    }

    /// Resets the nameplate for a player, with full bars.
    void Init(const LocalisedText& nickname);
    void SetTeam(const TeamUiStyle& style, bool isFriend);
    void SetHealth(float fraction) { _health.Set(fraction, settings); }
    void SetArmor(float fraction) { _armor.Set(fraction, settings); }
    void SetLeader(bool isLeader) { _leadersMark.Object().SetActive(isLeader); }
    void SetStatus(const LocalisedText& status) { _status.Set(status); }

    CharacterIndicatorSettings settings;

private:
    struct Bar {
        Bar(Rectangle& area, const Color& color);

        void Set(float fraction, const CharacterIndicatorSettings& settings);

        Rectangle& background;
        Image& filler;
        platform::ProgressImage& progress;
        float last = 1;
    };

    void OnPlaced() override;

    Text& _nickname = AddHudText(area, Placement::Middle({240, 22}, {0, 8}), Style::Small);
    Bar _health{area, Style::Bad};
    Bar _armor{area, Style::Armour};
    Text& _status =
        AddHudText(area, Placement::Middle({240, 22}, {0, 28}), Style::Small, Align::Middle, Style::FaintTextColor);
    Image& _leadersMark = AddImage(area, Placement::Middle({22, 22}, {0, 48}), Sprite::Symbol("crown"), Style::Accent);
    bool _isFriend = false;
};

/// Shows the names of friends, and the health of the enemy that the player aims at.
class CharacterIndicatorsPanelPresenter final
    : public core::Extends<AHudPanelPresenter<MarkersPanelView, EPanelType::IndicatorPanel>, core::IUpdatable,
                           core::ILateUpdatable, inventory::IAbilityStateChangedListener> {
public:
    CharacterIndicatorsPanelPresenter(shell::CanvasProvider& canvas, WorldPositionToScreenDatabase& markers,
                                      core::EntitiesContext& entities, const ILocalPlayerProvider& localPlayer,
                                      const TargetUnderAim& aim, const ITeamColorStyleProvider& styles,
                                      shell::IGameSettingsProvider& settings, const match::MatchStatus& matchStatus)
        : Extends(canvas),
          _plates(markers, view->panel),
          _entities(entities),
          _localPlayer(localPlayer),
          _aim(aim),
          _styles(styles),
          _settings(settings),
          _matchStatus(matchStatus) {}

    void Update(float deltaTime) override;
    /// Sorts the nameplates so that closer players are on top.
    void LateUpdate(float deltaTime) override;
    void OnAbilityStateChanged(const inventory::AbilityStateChangedSignal& signal) override;

private:
    void AddMissing();
    void Show(CharacterIndicatorView& plate, const players::Character& self) const;

    WorldPositionToScreenPool<CharacterIndicatorView> _plates;
    core::EntitiesContext& _entities;
    const ILocalPlayerProvider& _localPlayer;
    const TargetUnderAim& _aim;
    const ITeamColorStyleProvider& _styles;
    shell::IGameSettingsProvider& _settings;
    const match::MatchStatus& _matchStatus;
    std::vector<CharacterIndicatorView*> _byDistance;
};

} // namespace battle
