#pragma once

#include "battle/hud/HudStyle.h"
#include "battle/hud/screen/Fader.h"
#include "battle/players/LocalPlayer.h"
#include "battle/players/TeamStyles.h"
#include "inventory/ItemTables.h"
#include "players/signals/PlayerListeners.h"
#include "shell/resources/Icons.h"
#include "shell/resources/InfoTables.h"

namespace battle {

/// A death and its cause.
struct CombatLogData {
    std::string Killer; // empty if no player caused the death
    Color KillerColor;
    std::string Victim;
    Color VictimColor;
    Sprite WeaponSprite;
};

struct CombatLogSettings {
    static constexpr size_t LogsAmount = 5;

    float VisibleTime = 3; // seconds
    float FadeTime = 0.3f;
    Color PlayerColor = HudStyle::Yellow; // for the local player; others have their team's colour
};

/// A line of the log. Its width fits the names.
class CombatLogItemView {
public:
    explicit CombatLogItemView(platform::Parent parent);

    void Init(const CombatLogData& data, const CombatLogSettings& settings);
    void Hide() const { _row.Object().SetActive(false); }
    bool IsVisible() const { return _row.Object().IsSelfActive(); }
    /// Hides the line once it has faded.
    void Update() const;

private:
    Stack& _row;
    Fader& _fader;
    Stack& _background;
    Text& _killer;
    Image& _weapon;
    Text& _victim;
};

class CombatLogPanelView final : public shell::APanelView {
public:
    explicit CombatLogPanelView(Rectangle& panel);

    /// Adds a line below the others. Replaces the oldest line if all are in use.
    void ShowLog(const CombatLogData& data);
    void OnUpdate(float deltaSeconds) override;
    const std::vector<std::unique_ptr<CombatLogItemView>>& Items() const { return _itemViews; }

    CombatLogSettings settings;

private:
    Stack& _container = AddStack(panel, HudStyle::CombatLog, platform::Direction::Down, 2);
    std::vector<std::unique_ptr<CombatLogItemView>> _itemViews; // oldest first
};

/// Shows every death while the panel is visible.
class CombatLogPanelPresenter final
    : public core::Extends<AHudPanelPresenter<CombatLogPanelView, EPanelType::CombatLog>,
                           players::IPlayerDeadListener> {
public:
    CombatLogPanelPresenter(shell::CanvasProvider& canvas, const players::IProfileDatabase& profiles,
                            const ILocalPlayerProvider& localPlayer, const ITeamColorStyleProvider& styles,
                            const shell::IIconsDatabase& icons, const shell::IWeaponInfoDatabase& weapons,
                            const inventory::IItemsDatabase& items)
        : Extends(canvas),
          _profiles(profiles),
          _localPlayer(localPlayer),
          _styles(styles),
          _icons(icons),
          _weapons(weapons),
          _items(items) {}

    void OnPlayerDead(const players::PlayerDeadSignal& signal) override;

private:
    Color ColorOf(const players::Profile& profile) const;
    /// Returns the icon of a weapon or explosive, or a skull for everything else.
    const Sprite& SpriteOf(const inventory::ItemId& item) const;

    const players::IProfileDatabase& _profiles;
    const ILocalPlayerProvider& _localPlayer;
    const ITeamColorStyleProvider& _styles;
    const shell::IIconsDatabase& _icons;
    const shell::IWeaponInfoDatabase& _weapons;
    const inventory::IItemsDatabase& _items;
};

} // namespace battle
