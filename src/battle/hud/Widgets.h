#pragma once

#include "platform/ui/Build.h"
#include "shell/windows/WindowBases.h"

// Widgets for HUD panels, in addition to platform/ui/Build.h. They are readable in front of any scenery.

namespace battle {

// Short names keep the layout in views readable
using platform::Align;
using platform::Color;
using platform::Direction;
using platform::Image;
using platform::LocalisedText;
using platform::Placement;
using platform::Plain;
using platform::Rectangle;
using platform::Sprite;
using platform::Stack;
using platform::Text;
using platform::TextOf;
namespace Style = platform::Style;

/// The types of HUD panels. A match has at most one of each; `hud/Panels.cpp` defines when they are visible.
enum class EPanelType {
    CampPanel,
    MainPanel, // scores and objectives of the mode
    AirplanePanel,
    TouchInputPanel,
    WeaponPanel,
    SniperPanel,
    BottomPanel,
    IndicatorPanel,
    DamageIndicatorPanel,
    LowHealthIndicatorPanel,
    RespawnPanel,
    AnnouncementPanel,
    SettingsPanel,
    AbilityPanel,
    ConsumablePanel,
    JumpButtonPanel,
    TopButtonsPanel,
    InteractablePickUpPanel,
    CrosshairPanel,
    CharacterDeathIndicatorsPanel,
    ScreenHighlightPanel,
    TargetCaptureIndicatorsPanel,
    CaptureIndicatorPanel,
    TutorialPanel,
    TutorialHudHints,
    TutorialArrows,
    BattleFinishingPanel,
    CombatLog,
    MiniMap
};
BOOST_DESCRIBE_ENUM(EPanelType, CampPanel, MainPanel, AirplanePanel, TouchInputPanel, WeaponPanel, SniperPanel,
                    BottomPanel, IndicatorPanel, DamageIndicatorPanel, LowHealthIndicatorPanel, RespawnPanel,
                    AnnouncementPanel, SettingsPanel, AbilityPanel, ConsumablePanel, JumpButtonPanel, TopButtonsPanel,
                    InteractablePickUpPanel, CrosshairPanel, CharacterDeathIndicatorsPanel, ScreenHighlightPanel,
                    TargetCaptureIndicatorsPanel, CaptureIndicatorPanel, TutorialPanel, TutorialHudHints,
                    TutorialArrows, BattleFinishingPanel, CombatLog, MiniMap)

class IHudPanelPresenter : public core::Implements<shell::IPanelPresenter> {
public:
    virtual EPanelType Type() const = 0;
    /// Whether the panel contains markers in the world, which are drawn below all text.
    virtual bool HasMarks() const { return false; }
};

class MarkersPanelView;

/// Base class for presenters of HUD panels.
template <class View, EPanelType PanelType>
class AHudPanelPresenter : public core::Extends<shell::APanelPresenter<View, IHudPanelPresenter>> {
public:
    using core::Extends<shell::APanelPresenter<View, IHudPanelPresenter>>::Extends;

    EPanelType Type() const final { return PanelType; }
    bool HasMarks() const final { return std::is_same_v<View, MarkersPanelView>; }
};

/// Adds text with a shadow.
Text& AddHudText(platform::Parent parent, const Placement& placement, float size, Align align = Align::Middle,
                 const Color& color = Style::TextColor);
inline constexpr float BackgroundAlpha = 0.72f;
/// Adds a dark background for content that must be readable at a glance.
Rectangle& AddHudBackground(platform::Parent parent, const Placement& placement);

/// Returns the team's colour, lightened for text.
inline Color TextColorOf(const Color& team) {
    return Style::Lighter(team, 0.58f);
}

/// Text on a dark background of the same size, for messages that appear in front of any scenery.
class TextBanner {
public:
    TextBanner(platform::Parent parent, const Placement& placement, float size);

    void Set(const LocalisedText& text);
    void Place(const Placement& placement) {
        _background.Object().Get<Rectangle>().placement.position = placement.position;
    }

private:
    Stack& _background;
    Text& _text;
};

/// Displays a number and updates the text only when the number changes.
class NumberText {
public:
    explicit NumberText(Text& text) : text(text) {}

    void Show(int32_t value, std::string_view after = {});
    void ShowPercent(int32_t value);

    Text& text;

private:
    std::optional<int32_t> _known;
};

} // namespace battle
