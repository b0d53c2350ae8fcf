/*
 * Turns announcement updates into coloured lines that grow into view, stay, and shrink away. The
 * presenter replays the current announcements, then passes on each update; the view shows the text
 * at once or queues it while another line grows. Each line runs a small state machine (Empty,
 * Growing, Shown, Fading) that the view's OnUpdate advances. Text that only moved between lines
 * skips the queue, the animation and the sound.
 */
#include "battle/hud/panels/AnnouncementPanel.h"

#include "platform/ui/Canvas.h"

#include <algorithm>

namespace battle {

Color ColorOf(EDisplayColor color) {
    switch (color) {
    case EDisplayColor::Red:
        return {1, 0.18f, 0};
    case EDisplayColor::Yellow:
        return {1, 0.84f, 0};
    case EDisplayColor::Blue:
        return {0, 0.70f, 1};
    default:
        return {1, 1, 1};
    }
}

// The stack is created first because the edge, icon and text become its children. The line starts
// out cleared, so it stays inactive until Show.
AnnouncementLine::AnnouncementLine(platform::Parent parent, float top, float textSize)
    : _background(AddStack(parent, Placement::At({0.5f, 1}, {0, textSize * 1.3f}, {0, -top}), Direction::Right, 10, 5)),
      _edge(AddImage(_background, Placement::Middle({4, 0}), Sprite::Round(2))),
      _icon(AddImage(_background, Placement::Middle({textSize, textSize}), Sprite::Symbol("info"))),
      _text(AddLabel(_background, "", TextOf(textSize, Align::Middle))) {
    _background.Object().Add<platform::Plate>(Style::Faded(Style::Panel, 0.9f));
    Clear();
}

void AnnouncementLine::Show(const Content& content) {
    _text.Set(content.text);
    _text.color = content.color;
    _edge.tint = _icon.tint = content.color;
    _icon.Object().SetActive(!content.icon.empty());
    if (!content.icon.empty()) {
        _icon.sprite = Sprite::Symbol(content.icon);
    }
    // Scale 0 keeps the line invisible during the measurement and is also where growth starts.
    Enter(State::Growing, 0); // only active objects can be measured
    constexpr float Unlimited = 1e5f;
    constexpr float MaxWidth =
        platform::Canvas::ReferenceSize.x - 2 * (HudStyle::MapSize.x + 44); // leaves room for the map
    // Shrinks lines that are too wide and never enlarges short ones: text twice as wide as
    // MaxWidth gets 0.5. The inner maximum prevents a division by zero.
    _fullScale = std::min(1.0f, MaxWidth / std::max(_background.Object().Get<Rectangle>().Measure(Unlimited).x, 1.0f));
    if (content.hasMoved) {
        Enter(State::Shown, 1);
    }
}

// Does nothing in the other states: an empty line would reappear, and a fading one would start its
// fade again.
void AnnouncementLine::Hide() {
    if (_state == State::Growing || _state == State::Shown) {
        // Dividing by _fullScale turns the object's scale back into a fraction. With _fullScale
        // 0.5 and a current scale of 0.3, fading starts at 0.6, so the size doesn't jump.
        _fadeStartScale = _background.Object().LocalScale().x() / _fullScale;
        Enter(State::Fading, _fadeStartScale);
    }
}

void AnnouncementLine::Clear() {
    _text.Set({});
    Enter(State::Empty, 0);
}

// Restarts the clock of the state. The scale is a fraction of _fullScale, not the object's final
// scale.
void AnnouncementLine::Enter(State state, float scale) {
    _state = state;
    _seconds = 0;
    Scale(scale);
    _background.Object().SetActive(state != State::Empty);
}

void AnnouncementLine::Scale(float scale) const {
    _background.Object().SetLocalScale({scale * _fullScale, scale * _fullScale, 1});
}

void AnnouncementLine::Update(float deltaSeconds, const AnnouncementPanelAnimationSettings& settings) {
    if (_state != State::Growing && _state != State::Fading) {
        return;
    }
    _seconds += deltaSeconds;
    const bool isGrowing = _state == State::Growing;
    const float duration = isGrowing ? settings.ShowAnimationDuration : settings.HideAnimationDuration;
    // Checking this before the division also covers a duration of 0, which ends the animation at
    // once.
    if (_seconds >= duration) {
        return isGrowing ? Enter(State::Shown, 1) : Clear();
    }
    const float part = _seconds / duration;
    // Fading multiplies by the starting fraction: from 0.6, a third of the way through a linear
    // fade, the scale is 0.4.
    const float scale = isGrowing ? Eased(settings.ShowAnimationEase, part)
                                  : _fadeStartScale * (1 - Eased(settings.HideAnimationEase, part));
    Scale(scale);
}

void AnnouncementPanelView::UpdateText(size_t line, AnnouncementLine::Content content) {
    if (line != 0) { // only the first line has the announcement's colour
        content.color = HudStyle::White;
    }
    // A newer update replaces one that still waits for the same line, so outdated text never
    // appears and each line waits at most once.
    std::erase_if(_waiting, [line](const auto& waiting) { return waiting.first == line; });
    if (content.text.IsEmpty()) {
        lines[line].Hide();
        return;
    }
    lines[line].Clear(); // the old text may have moved to another line, and must not be visible twice
    // Also waits if nothing is growing but others are queued, which keeps the order of arrival.
    // The line itself was just cleared, so its own growth can't hold it up.
    if (!content.hasMoved && (IsGrowing() || !_waiting.empty())) {
        _waiting.emplace_back(line, content);
    } else {
        lines[line].Show(content);
    }
}

bool AnnouncementPanelView::IsGrowing() const {
    return std::ranges::any_of(lines, &AnnouncementLine::IsGrowing);
}

void AnnouncementPanelView::Clear() {
    _waiting.clear();
    std::ranges::for_each(lines, &AnnouncementLine::Clear);
}

void AnnouncementPanelView::OnUpdate(float deltaSeconds) {
    // Lines advance before the queue is checked, so the next message can start in the same frame
    // in which the previous one finishes growing.
    for (AnnouncementLine& line : lines) {
        line.Update(deltaSeconds, animationSettings);
    }
    if (!_waiting.empty() && !IsGrowing()) {
        lines[_waiting.front().first].Show(_waiting.front().second);
        _waiting.pop_front();
    }
}

void AnnouncementPanelPresenter::Subscribe() {
    view->Clear();
    for (const AnnouncementInfo& info : _announcements.CurrentAnnouncementInfos()) {
        UpdateAnnouncementInfo(info);
    }
    _announcements.OnAnnouncementInfoUpdate.Subscribe(
        subscribed, [this](const AnnouncementInfo& info) { UpdateAnnouncementInfo(info); });
}

void AnnouncementPanelPresenter::UpdateAnnouncementInfo(const AnnouncementInfo& info) {
    // Used as an index without a check, so it must be below the number of lines.
    const auto line = static_cast<size_t>(info.IndexPosition);
    if (!info.Announcement) {
        return view->UpdateText(line, {});
    }
    const AnnouncementDefinition& definition = *info.Announcement->Definition;
    if (!info.IsRepeated) {
        _sounds.Play(definition.AudioClipEntry);
    }
    view->UpdateText(
        line, {info.Announcement->Text, definition.IconSprite, ColorOf(definition.DisplayColor), info.IsRepeated});
}

} // namespace battle
