#pragma once

#include "platform/ui/Build.h"
#include "shell/windows/WindowBases.h"

// What the panels of a match are made of, besides the pieces of platform/ui/Build.h. All of it is read over the world.

namespace battle {

// Short names, so that a view reads as its layout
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

/// The kinds of panels. A match has one of each at most; what is in sight when stands in `hud/Panels.cpp`.
enum class EPanelType {
    CampPanel,
    MainPanel, // how the mode stands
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
    /// Whether the panel holds marks of the world, which give way to all that is read.
    virtual bool HasMarks() const { return false; }
};

class MarkersPanelView;

/// The base of the logic of a match's panels.
template <class View, EPanelType PanelType>
class AHudPanelPresenter : public core::Extends<shell::APanelPresenter<View, IHudPanelPresenter>> {
public:
    using core::Extends<shell::APanelPresenter<View, IHudPanelPresenter>>::Extends;

    EPanelType Type() const final { return PanelType; }
    bool HasMarks() const final { return std::is_same_v<View, MarkersPanelView>; }
};

/// A text with a shadow.
Text& AddHudText(platform::Parent parent, const Placement& place, float size, Align align = Align::Middle,
                 const Color& color = Style::TextColor);
inline constexpr float BackgroundAlpha = 0.72f;
/// A dark ground for what must be read at a glance.
Rectangle& AddHudBackground(platform::Parent parent, const Placement& place);

/// The team's colour, light enough for words.
inline Color TextColorOf(const Color& team) {
    return Style::Lighter(team, 0.58f);
}

/// A line of words on a dark ground, as long as these: for what comes and goes over walls of any colour.
class TextBanner {
public:
    TextBanner(platform::Parent parent, const Placement& place, float size);

    void Set(const LocalisedText& text);
    void Place(const Placement& place) { _ground.Object().Get<Rectangle>().place.position = place.position; }

private:
    Stack& _ground;
    Text& _text;
};

/// Writes a number, but only when it has changed.
class NumberText {
public:
    explicit NumberText(Text& text) : text(text) {}

    void Show(int32_t value, std::string_view after = {});

    Text& text;

private:
    std::optional<int32_t> _known;
};

} // namespace battle
