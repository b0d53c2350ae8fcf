#pragma once

#include "battle/announcements/AnnouncementDispatcher.h"
#include "battle/hud/HudStyle.h"
#include "core/runtime/Tween.h"

#include <deque>

namespace battle {

Color ColorOf(EDisplayColor color);

struct AnnouncementPanelAnimationSettings {
    float ShowAnimationDuration = 0.25f; // seconds
    float HideAnimationDuration = 0.15f;
    core::Ease ShowAnimationEase = core::Ease::OutBounce;
    core::Ease HideAnimationEase = core::Ease::Linear;
};

/// Text on a dark background that grows into view and shrinks out of it.
class AnnouncementLine {
public:
    struct Content {
        LocalisedText text;
        std::string icon; // empty for none
        Color color;
        bool hasMoved = false; // whether the text was already visible in another line
    };

    AnnouncementLine(platform::Parent parent, float top, float textSize);

    /// Replaces the text, even while the old one fades out. Text from another line appears without animation.
    void Show(const Content& content);
    void Hide();
    void Clear();
    bool IsGrowing() const { return _state == State::Growing; }
    void Update(float deltaSeconds, const AnnouncementPanelAnimationSettings& settings);

private:
    enum class State { Empty, Growing, Shown, Fading };

    void Enter(State state, float scale);
    void Scale(float scale) const;

    Stack& _background;
    Image& _edge;
    Image& _icon;
    Text& _text;
    State _state = State::Empty;
    float _seconds = 0;        // since this state began
    float _fullScale = 1;      // scale when fully visible; long lines are smaller, to leave room for the map
    float _fadeStartScale = 1; // fraction of _fullScale when fading began; below 1 if the line was still growing
};

/// Three lines of announcements. The first one is larger, because announcements about the match appear there. New
/// messages grow into view one at a time, in order of arrival.
class AnnouncementPanelView final : public shell::APanelView {
public:
    using APanelView::APanelView;

    void UpdateText(size_t line, AnnouncementLine::Content content);
    void Clear();
    void OnUpdate(float deltaSeconds) override;

    AnnouncementPanelAnimationSettings animationSettings;
    std::array<AnnouncementLine, IAnnouncementDispatcher::MaxAnnouncements> lines{
        AnnouncementLine(panel, HudStyle::HeadlineTop, Style::Heading),
        AnnouncementLine(panel, HudStyle::AchievementsTop[0], Style::Body),
        AnnouncementLine(panel, HudStyle::AchievementsTop[1], Style::Body)};

private:
    bool IsGrowing() const;

    std::deque<std::pair<size_t, AnnouncementLine::Content>> _waiting;
};

/// Shows announcements and plays their sounds.
class AnnouncementPanelPresenter final
    : public core::Extends<AHudPanelPresenter<AnnouncementPanelView, EPanelType::AnnouncementPanel>> {
public:
    AnnouncementPanelPresenter(shell::CanvasProvider& canvas, IAnnouncementDispatcher& announcements,
                               shell::ISoundController& sounds)
        : Extends(canvas), _announcements(announcements), _sounds(sounds) {}

    void Subscribe() override;

private:
    void UpdateAnnouncementInfo(const AnnouncementInfo& info);

    IAnnouncementDispatcher& _announcements;
    shell::ISoundController& _sounds;
};

} // namespace battle
