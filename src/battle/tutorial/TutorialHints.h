#pragma once

#include "battle/hud/panels/BottomPanel.h"
#include "battle/hud/panels/TouchPanels.h"
#include "battle/players/LocalPlayer.h"
#include "battle/tutorial/Steps.h"
#include "weapons/Weapons.h"

namespace battle {

/// The action that a hint demonstrates.
enum class EGesture { LookAround, Movement, Strike, SwitchWeapon };
BOOST_DESCRIBE_ENUM(EGesture, LookAround, Movement, Strike, SwitchWeapon)

/// Animated pictures of the player's input device, which demonstrate what to do.
class TutorialHudHintsPanelView final : public shell::APanelView {
public:
    explicit TutorialHudHintsPanelView(Rectangle& panel);

    /// Shows the hint for a gesture, or hides all hints if it is nullopt.
    void Show(std::optional<EGesture> gesture, platform::InputDevice device);

private:
    struct Picture {
        EGesture gesture;
        platform::InputDevice device;
        Rectangle& area;
    };

    std::vector<Picture> _pictures;
};

/// Starts the tutorial when the match becomes visible. Then demonstrates how to look around, move, attack and switch
/// weapons, when a step requires it.
class TutorialHudHintsPanelPresenter final
    : public core::Extends<AHudPanelPresenter<TutorialHudHintsPanelView, EPanelType::TutorialHudHints>,
                           core::IUpdatable, ITutorialStepChangeListener> {
public:
    TutorialHudHintsPanelPresenter(shell::CanvasProvider& canvas, platform::Host& host, const PlayerControls& controls,
                                   ITutorialSystem& tutorial, TouchInputPanelPresenter& touch,
                                   BottomPanelPresenter& bottom, const weapons::IPlayerWeaponHelper& weapons,
                                   const ILocalPlayerProvider& localPlayer)
        : Extends(canvas),
          _host(host),
          _controls(controls),
          _tutorial(tutorial),
          _touch(touch),
          _bottom(bottom),
          _weapons(weapons),
          _localPlayer(localPlayer) {}

    void Subscribe() override;
    void Update(float deltaTime) override;
    void OnStepChanged(const TutorialStepChangeSignal& signal) override;

private:
    /// Whether the player has to shoot but has drawn the blade again, e.g. by turning the mouse wheel too far.
    bool NeedsPistol() const;

    platform::Host& _host;
    const PlayerControls& _controls;
    ITutorialSystem& _tutorial;
    TouchInputPanelPresenter& _touch;
    BottomPanelPresenter& _bottom;
    const weapons::IPlayerWeaponHelper& _weapons;
    const ILocalPlayerProvider& _localPlayer;
    std::optional<EGesture> _gesture; // for the current step
};

} // namespace battle
